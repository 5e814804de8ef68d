using Avalonia.Controls;

namespace Game;

/// <summary>
/// Follows the window's place. A window that is being maximised may tell its new size before its new state,
/// so a place counts only once it has lasted a moment.
/// </summary>
sealed class Windowwatch(Window window, Windowplace kept) : Component
{
    const double secondsToSettle = .5;

    Routine? settling;

    public void start()
    {
        GameLoop.AddForRun(this);
        window.PositionChanged += (_, _) => keepSoon();
        window.SizeChanged += (_, _) => keepSoon();
        window.Closing += (_, _) => keep();
    }

    void keepSoon()
    {
        settling?.Stop();
        if (IsAlive)
            settling = After(secondsToSettle, keep);
    }

    void keep()
    {
        if (!IsAlive || window.WindowState == WindowState.Minimized)
            return;
        kept = window.WindowState == WindowState.Normal ? new(window.Position, window.ClientSize) : kept with { state = window.WindowState };
        kept.write();
    }
}
