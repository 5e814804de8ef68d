using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;
using Engine;

namespace Kit;

/// <summary>Short motions of any control, on the frame loop. Each ends by itself, and a new one takes over from the one before.</summary>
public static class Motion
{
    const double PopSeconds = .26;
    const double PopSize = 1.15;
    const double PopPeak = .6;
    const double ShakeSeconds = .3;
    const double ShakeSwings = 3;
    const double QuakeSwings = 4;
    const int Jolts = 4;
    const double SwellSeconds = .14;
    const double CountSeconds = .6;

    static readonly AttachedProperty<int> MovesProperty = AvaloniaProperty.RegisterAttached<Control, int>("Moves", typeof(Motion));
    static readonly AttachedProperty<int> CountsProperty = AvaloniaProperty.RegisterAttached<Control, int>("Counts", typeof(Motion));
    static readonly Easing Out = new CubicEaseOut();

    /// <summary>A reward or badge appears: from nothing to a little too large, and back.</summary>
    public static Task Pop(this Control control) => Move(control, PopSeconds, part =>
        Scale(part < PopPeak ? PopSize * Out.Ease(part / PopPeak) : double.Lerp(PopSize, 1, (part - PopPeak) / (1 - PopPeak))));

    /// <summary>Grows for a moment, as a pot does for each coin.</summary>
    public static Task Swell(this Control control, double size = 1.06) =>
        Move(control, SwellSeconds, part => Scale(1 + (size - 1) * Math.Sin(part * Math.PI)));

    /// <summary>Says no, or feels a blow.</summary>
    public static Task Shake(this Control control, double reach = 6) =>
        Move(control, ShakeSeconds, part => Matrix.CreateTranslation(Swing(part, ShakeSwings) * reach, 0));

    /// <summary>Feels a blast: it shakes up and down as well, to another beat.</summary>
    public static Task Quake(this Control control, double reach) => Move(control, ShakeSeconds, part =>
        Matrix.CreateTranslation(Swing(part, ShakeSwings) * reach, Swing(part, QuakeSwings) * reach));

    /// <summary>The shake of something large, in a few leaps: gliding would have all of it drawn anew in every frame.</summary>
    public static Task Jolt(this Control control, double reach) => Move(control, ShakeSeconds, part =>
    {
        int jolt = (int)(part * Jolts);
        return Matrix.CreateTranslation((jolt % 2 == 0 ? 1 : -1) * Math.Ceiling(reach * (Jolts - jolt) / Jolts), 0);
    });

    /// <summary>Counts an amount up or down; the last number shown is exactly <paramref name="to"/>.</summary>
    public static Task Count(this Control control, long from, long to, Action<long> show, double seconds = CountSeconds) =>
        Tween(control, CountsProperty, seconds, part => show(part < 1 ? from + (long)((to - from) * Out.Ease(part)) : to));

    internal static Task Tween(double seconds, Action<double> show)
    {
        var done = new TaskCompletionSource();
        var frames = Frames.OfRun;
        frames.Run(async () =>
        {
            await frames.Tween(seconds, part => Log.Guard(() => show(part)));
            done.SetResult();
        });
        return done.Task;
    }

    static Task Tween(Control control, AttachedProperty<int> turns, double seconds, Action<double> show)
    {
        int turn = control.GetValue(turns) + 1;
        control.SetValue(turns, turn);
        return Tween(seconds, part =>
        {
            if (control.GetValue(turns) == turn)
                show(part);
        });
    }

    static Task Move(Control control, double seconds, Func<double, Matrix> pose)
    {
        var transform = new MatrixTransform();
        control.RenderTransform = transform;
        return Tween(control, MovesProperty, seconds, part => transform.Matrix = part < 1 ? pose(part) : Matrix.Identity);
    }

    static double Swing(double part, double swings) => Math.Sin(part * Math.Tau * swings) * (1 - part);

    static Matrix Scale(double size) => Matrix.CreateScale(size, size);
}
