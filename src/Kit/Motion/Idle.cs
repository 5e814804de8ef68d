using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>The small life of things that wait.</summary>
public enum IdleMotion
{
    None,

    /// <summary>A lamp on its chain. It comes to rest, so that a page left open costs nothing.</summary>
    Swing,

    /// <summary>A chest that can be opened: a short rattle, then a long rest.</summary>
    Rattle,

    /// <summary>A hand that points, a hint arrow.</summary>
    Bob,

    /// <summary>A ring round someone who talks.</summary>
    Breathe,
}

/// <summary>Endless motion. It draws nothing while its control is hidden, behind a tray, or out of the window.</summary>
public static class Idle
{
    public static readonly AttachedProperty<IdleMotion> MotionProperty =
        AvaloniaProperty.RegisterAttached<Control, IdleMotion>("Motion", typeof(Idle));

    public static readonly AttachedProperty<bool> IsPausedProperty =
        AvaloniaProperty.RegisterAttached<Control, bool>("IsPaused", typeof(Idle), inherits: true);

    /// <summary>Slow motion needs few pictures, and without a graphics card each one costs.</summary>
    const double PicturesPerSecond = 30;

    const double SwingPicturesPerSecond = 10;
    const double SwingSeconds = 24;

    static readonly AttachedProperty<bool> IsMovedProperty = AvaloniaProperty.RegisterAttached<Control, bool>("IsMoved", typeof(Idle));

    static Idle() => MotionProperty.Changed.AddClassHandler<Control>((control, _) => Move(control));

    public static IdleMotion GetMotion(Control control) => control.GetValue(MotionProperty);

    public static void SetMotion(Control control, IdleMotion motion) => control.SetValue(MotionProperty, motion);

    public static bool GetIsPaused(Control control) => control.GetValue(IsPausedProperty);

    /// <summary>Stills the control and all that is in it.</summary>
    public static void SetIsPaused(Control control, bool isPaused) => control.SetValue(IsPausedProperty, isPaused);

    /// <summary>Calls <paramref name="step"/> with the seconds gone by, for as long as the control can be seen.</summary>
    public static void WhileSeen(Control control, Action<double> step)
    {
        int stay = 0;
        void Begin()
        {
            int own = ++stay;
            double gone = 0;
            Frames.Each(seconds =>
            {
                gone += seconds;
                if (own != stay || gone < 1 / (PicturesPerSecond + 1))
                    return own == stay;

                if (control.IsEffectivelyVisible && !GetIsPaused(control))
                    step(gone);
                gone = 0;
                return true;
            });
        }

        control.AttachedToVisualTree += (_, _) => Begin();
        control.DetachedFromVisualTree += (_, _) => stay++;
        if (control.IsAttachedToVisualTree())
            Begin();
    }

    static void Move(Control control)
    {
        if (control.GetValue(IsMovedProperty))
            return;

        control.SetValue(IsMovedProperty, true);
        var transform = new MatrixTransform();
        double gone = 0;
        WhileSeen(control, seconds =>
        {
            transform.Matrix = PoseOf(GetMotion(control), gone += seconds);
            if (!transform.Matrix.IsIdentity)
                control.RenderTransform = transform;
        });
    }

    static Matrix PoseOf(IdleMotion motion, double seconds) => motion switch
    {
        IdleMotion.Swing when seconds < SwingSeconds => Swing(Math.Floor(seconds * SwingPicturesPerSecond) / SwingPicturesPerSecond),
        IdleMotion.Rattle when seconds % 6 > 5.5 => Turn(5 * Wave(seconds, .5 / 3)),
        IdleMotion.Bob => Matrix.CreateTranslation(0, 6 + 6 * Wave(seconds, .9)),
        IdleMotion.Breathe => Matrix.CreateScale(Vector.One * (1 + .04 * Wave(seconds, 1.2))),
        _ => Matrix.Identity,
    };

    static Matrix Swing(double seconds) => Turn(2 * Wave(seconds, 8) * Math.Min(1, 2 * (1 - seconds / SwingSeconds)));

    static double Wave(double seconds, double period) => Math.Sin(seconds / period * Math.Tau);

    static Matrix Turn(double degrees) => Matrix.CreateRotation(double.DegreesToRadians(degrees));
}
