using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;

namespace Engine;

/// <summary>Runs a step before each frame of a window, until that closes.</summary>
public sealed class FrameDriver(TopLevel window, Action step)
{
    /// <summary>A screen reader clicks without pointer or key.</summary>
    static readonly RoutedEvent[] Input =
    [
        InputElement.PointerPressedEvent, InputElement.PointerReleasedEvent, InputElement.PointerMovedEvent,
        InputElement.PointerWheelChangedEvent, InputElement.KeyDownEvent, InputElement.TextInputEvent, Button.ClickEvent,
    ];

    readonly DispatcherTimer _endOfRest = new(DispatcherPriority.Render);
    Rest? _rest;

    public void Start() => window.RequestAnimationFrame(OnFrame);

    /// <summary>From now on no frames are asked for while that loop has time for a <see cref="Rest"/>.</summary>
    public void RestWith(GameLoop loop)
    {
        void OnInput(object? sender, RoutedEventArgs e) => loop.NoteInput();

        _rest = loop.Rest;
        _rest.Broken += () => window.Dispatcher.Post(Wake, DispatcherPriority.Render);
        _endOfRest.Tick += (_, _) => Wake();
        window.SizeChanged += OnInput;
        foreach (var input in Input)
            window.AddHandler(input, (EventHandler<RoutedEventArgs>)OnInput, input.RoutingStrategies, handledEventsToo: true);
        loop.NoteInput();
    }

    void OnFrame(TimeSpan _)
    {
        step();
        if (window.PlatformImpl is null)
            return;

        var pause = _rest?.Take(isSeen: window is not Window { WindowState: WindowState.Minimized }) ?? TimeSpan.Zero;
        if (pause == TimeSpan.Zero)
        {
            window.RequestAnimationFrame(OnFrame);
            return;
        }

        _endOfRest.Interval = pause;
        _endOfRest.Start();
    }

    /// <summary>A rest may be broken just as it ends: only the first of the two brings a frame.</summary>
    void Wake()
    {
        if (!_endOfRest.IsEnabled)
            return;

        _endOfRest.Stop();
        OnFrame(default);
    }
}
