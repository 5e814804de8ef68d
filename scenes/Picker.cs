using Avalonia.Controls;
using Avalonia.Threading;

namespace Scenes;

/// <summary>The list of scenes. The chosen one opens in a window of its own and plays on from there, against its server.</summary>
public sealed class Picker : Window
{
    readonly ListBox _list = new() { ItemsSource = Gallery.Names.ToList() };
    readonly CheckBox _arabic = new() { Content = "Arabic", Margin = new(12) };
    Testgame? _game;

    public Picker()
    {
        (Title, Width, Height) = ("Scenes", 340, 800);
        DockPanel.SetDock(_arabic, Dock.Top);
        Content = new DockPanel { Children = { _arabic, _list } };
        _list.SelectionChanged += (_, _) => OpenChosen();
        _arabic.IsCheckedChanged += (_, _) => OpenChosen();
        Closed += (_, _) => _game?.Dispose();
        DispatcherTimer.Run(PlayOn, TimeSpan.FromSeconds(1.0 / 60));
    }

    protected override Type StyleKeyOverride => typeof(Window);

    void OpenChosen() => Log.Guard(() =>
    {
        if (_list.SelectedItem is not string scene)
            return;
        var before = _game;
        _game = null;
        before?.Dispose();
        _game = Gallery.Open(scene, _arabic.IsChecked == true ? Language.arabic : Language.english);
        _game.FrameSeconds = 1.0 / 60;
        _game.Window.Show();
        Log.Output = Console.Error;
    });

    bool PlayOn()
    {
        if (_game is { Window.IsVisible: true })
            _game.Pass(_game.FrameSeconds);
        return true;
    }
}
