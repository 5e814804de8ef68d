using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>One screen of the desktop.</summary>
/// <param name="area">What the task bar leaves of it.</param>
public sealed record Monitorarea(PixelRect area, double scaling = 1, bool isPrimary = false);

/// <summary>Where the window stands, kept from one start to the next.</summary>
/// <param name="corner">None until the window has stood somewhere.</param>
/// <param name="size">Also of a window that fills the screen the size to which it goes back.</param>
/// <param name="state">Never minimised.</param>
public sealed record Windowplace(PixelPoint? corner, Size size, WindowState state = WindowState.Normal)
{
    /// <summary>Of the screen's height, what a title bar leaves.</summary>
    const double mostOfTheScreen = .94;

    const string stateKey = "windowMaximised";
    const double pageShape = Layers.PageWidth / Layers.PageHeight;

    static Preferences stored => Device.Preferences;

    /// <summary>Puts the window where it stood last, and remembers where it stands when it closes.</summary>
    public static void restore(Window window, IReadOnlyList<Monitorarea> monitors)
    {
        var place = read().fittedTo(monitors);
        window.Width = place.size.Width;
        window.Height = place.size.Height;
        if (place.corner is { } corner)
            window.Position = corner;
        window.WindowState = place.state;
        new Windowwatch(window, place).start();
    }

    /// <summary>A minimised window comes back as large as it was.</summary>
    public static void comeBack(Window window)
    {
        if (window.WindowState == WindowState.Minimized)
            window.WindowState = read().state;
        window.Activate();
    }

    /// <summary>Whole on the screen that shows most of it. If none does, in the middle of the primary or else the first.</summary>
    public Windowplace fittedTo(IReadOnlyList<Monitorarea> monitors)
    {
        var known = monitors.Where(monitor => pixelsOn(monitor) > 0).MaxBy(pixelsOn);
        if ((known ?? monitors.OrderByDescending(monitor => monitor.isPrimary).FirstOrDefault()) is not var (area, scaling, _))
            return this;

        double shrink = Math.Min(1, area.Height / scaling * mostOfTheScreen / size.Height);
        var fitted = new Size(Math.Round(Math.Min(size.Width * shrink, area.Width / scaling)), Math.Round(size.Height * shrink));
        int freeWidth = Math.Max(0, area.Width - (int)(fitted.Width * scaling));
        int freeHeight = Math.Max(0, area.Height - (int)(fitted.Height * scaling));
        var wanted = known is null ? new PixelPoint(area.X + freeWidth / 2, area.Y + freeHeight / 2) : corner!.Value;
        int x = Math.Clamp(wanted.X, area.X, area.X + freeWidth);
        int y = Math.Clamp(wanted.Y, area.Y, area.Y + freeHeight);
        return new(new PixelPoint(x, y), fitted, state);
    }

    internal void write()
    {
        stored.SetReal("windowWidth", size.Width);
        stored.SetReal("windowHeight", size.Height);
        stored.SetInt(stateKey, (int)state);
        if (corner is not { } at)
            return;
        stored.SetInt("windowX", at.X);
        stored.SetInt("windowY", at.Y);
    }

    static Windowplace read()
    {
        double height = lengthOf("windowHeight", Layers.PageHeight);
        PixelPoint? corner = stored.Has("windowX") ? new(stored.GetInt("windowX"), stored.GetInt("windowY")) : null;
        var state = (WindowState)stored.GetInt(stateKey) switch
        {
            WindowState.Normal => WindowState.Normal,
            WindowState.FullScreen => WindowState.FullScreen,

            // Earlier versions kept a 1 for it.
            _ => WindowState.Maximized,
        };
        return new(corner, new Size(lengthOf("windowWidth", height * pageShape), height), state);
    }

    static double lengthOf(string key, double otherwise) =>
        stored.GetReal(key) is >= 1 and <= short.MaxValue and var kept ? kept : otherwise;

    long pixelsOn(Monitorarea monitor)
    {
        if (corner is not { } at)
            return 0;
        var shown = monitor.area.Intersect(new PixelRect(at, PixelSize.FromSize(size, monitor.scaling)));
        return (long)shown.Width * shown.Height;
    }
}
