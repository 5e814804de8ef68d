using System.Diagnostics;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Scenes;

/// <summary>The list of scenes. The chosen one opens in a window of its own and plays on from there, against its server.</summary>
public sealed class Picker : Window
{
    const double Gap = 12;
    const double LongestFrame = .1;

    readonly StackPanel _keys = new() { Spacing = 6 };
    readonly TextBox _search = new() { PlaceholderText = "Find a scene" };
    readonly ToggleButton _arabic = new() { Classes = { "row" }, Content = "Arabic" };
    readonly ToggleButton _holdsStill = new() { Classes = { "row" }, Content = "Hold still" };
    readonly Stopwatch _sinceFrame = new();
    string? _chosen;
    Testgame? _game;

    public Picker()
    {
        (Title, Width, Height) = ("Scenes", 420, Layers.PageHeight);

        // Nothing here may move by the frame loop, not even a wall or the caret of a Field: the loop comes and goes with the scene.
        Background = Fill.Solid("#2A1070");
        Content = Card();
        _keys.Children.AddRange(Gallery.Names.Select(KeyFor));
        _search.TextChanged += (_, _) => ShowNames();
        _arabic.IsCheckedChanged += (_, _) => Open(_chosen);
        Closed += (_, _) => Open(null);
    }

    protected override Type StyleKeyOverride => typeof(Window);

    Slab Card()
    {
        var head = new StackPanel { Spacing = 8, Margin = new(0, 0, 0, Gap), Children = { _search, _arabic, _holdsStill } };
        DockPanel.SetDock(head, Dock.Top);
        var content = new DockPanel { Children = { head, new ScrollViewer { Content = _keys } } };
        return new() { Tone = Tone.Cream, CornerRadius = new(28), Lip = 7, Margin = new(Gap), Padding = new(Gap), Child = content };
    }

    void ShowNames()
    {
        foreach (var key in _keys.Children)
            key.IsVisible = key.Name!.Contains(_search.Text ?? "", StringComparison.OrdinalIgnoreCase);
    }

    Kit.Key KeyFor(string scene)
    {
        var key = new Kit.Key { Name = scene, Content = scene, Classes = { "small" }, Tone = Tone.Card, Margin = new(4, 0, Gap, 0) };
        key.Click += (_, _) => Open(scene);
        return key;
    }

    void Open(string? scene)
    {
        _chosen = scene;
        foreach (var key in _keys.Children.OfType<Kit.Key>())
            key.Tone = key.Name == scene ? Tone.Gold : Tone.Card;
        var before = _game;
        _game = null;
        Tell(() => before?.Dispose());
        if (scene is not null)
            Tell(() => Show(Gallery.Open(scene, _arabic.IsChecked == true ? Language.arabic : Language.english)));
    }

    void Show(Testgame game)
    {
        _game = game;
        Log.Output = Console.Error;
        game.Window.Title = _chosen;
        game.Window.Show();
        game.Window.Position = Position + new PixelVector((int)((Width + Gap) * DesktopScaling), 0);
        game.Window.drive(() => PlayOn(game));
    }

    /// <summary>The scene's clock follows the real one, however long a frame takes.</summary>
    void PlayOn(Testgame game)
    {
        double seconds = Math.Clamp(_sinceFrame.Elapsed.TotalSeconds, .001, LongestFrame);
        _sinceFrame.Restart();
        if (game != _game || _holdsStill.IsChecked == true)
            return;
        game.FrameSeconds = seconds;
        game.Pass(seconds);
    }

    /// <summary>A game that is being prepared keeps the log to itself, so a fault is printed here.</summary>
    static void Tell(Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Console.Error.WriteLine(fault);
        }
    }
}
