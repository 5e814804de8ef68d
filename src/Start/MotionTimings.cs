/*
 * Each frame it decides which one motion is under way and prints its name, its number and the time
 * at which that frame was drawn. Event handlers note scrolling, tab changes and the wheel between
 * frames; Update reads these notes, compares them with the frame before, and then resets them.
 */
using System.Diagnostics;
using Avalonia.Controls;
using Engine;
using Game;
using Kit;

namespace Start;

/// <summary>Tells the bench when each picture of a scrolling list, a sliding page or the turning wheel was drawn.</summary>
sealed class MotionTimings : Component
{
    Wheel? _wheel;
    double _angle;
    bool _hasScrolled;
    Countdown _tabSlides;
    string? _motion;
    int _number;

    /// <summary>By the clock of <see cref="ChatTimings"/>.</summary>
    internal static double Milliseconds => Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    protected override void Started()
    {
        Control.LoadedEvent.AddClassHandler<Wheel>((wheel, _) => Watch(wheel));
        Client.window.AddHandler(ScrollViewer.ScrollChangedEvent, (_, scroll) => _hasScrolled |= scroll.OffsetDelta.Y != 0);
        Signals.tabShown.Listen(this, _ => _tabSlides = Countdown.Of(Main.slideSeconds));
    }

    /// <summary>Pictures that follow each other bear the same number.</summary>
    protected override void Update(float seconds)
    {
        string? motion = Motion();
        // Stillness counts as a change too: a slide, a pause and a scroll print "slide 1" and then
        // "scroll 3".
        if (motion != _motion)
            _number++;
        _motion = motion;
        _angle = _wheel?.Angle ?? 0;
        _hasScrolled = false;
        if (motion is not null)
            SayWhenDrawn($"{motion} {_number}");
    }

    /// <summary>
    /// The clock is read inside the callback, so the time is that of the drawn picture and not of
    /// the Update that asked for it.
    /// </summary>
    static void SayWhenDrawn(string picture) =>
        Timings.WhenDrawn(() => Console.WriteLine(FormattableString.Invariant($"{picture} {Milliseconds:0.0}")));

    static bool IsSliding(Control child) => child is Layers.Sheet { Level: Level.Room, View.RenderTransform: not null };

    /// <summary>
    /// Starting from the wheel's present angle keeps its first frame from passing for a turn.
    /// </summary>
    void Watch(Wheel wheel)
    {
        _wheel = wheel;
        _angle = wheel.Angle;
    }

    /// <summary>
    /// One name per frame: a slide hides a turning wheel, and both hide scrolling.
    /// </summary>
    string? Motion()
    {
        if (_tabSlides.IsRunning || Client.window.layers.Children.Any(IsSliding))
            return "slide";
        if (_wheel is not null && _wheel.Angle != _angle)
            return "wheel";
        return _hasScrolled ? "scroll" : null;
    }
}
