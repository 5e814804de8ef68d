using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.VisualTree;
using Engine;

namespace Kit;

/// <summary>The small life of things that wait. Those that call for a tap stand still while nobody attends.</summary>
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

    /// <summary>The same breath for a key that waits for its tap.</summary>
    Beckon,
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
    const double RattleEvery = 6;
    const double RattleSeconds = .5;

    static readonly AttachedProperty<bool> IsMovedProperty = AvaloniaProperty.RegisterAttached<Control, bool>("IsMoved", typeof(Idle));

    static Idle() => MotionProperty.Changed.AddClassHandler<Control>((control, _) => Move(control));

    public static IdleMotion GetMotion(Control control) => control.GetValue(MotionProperty);

    public static void SetMotion(Control control, IdleMotion motion) => control.SetValue(MotionProperty, motion);

    public static bool GetIsPaused(Control control) => control.GetValue(IsPausedProperty);

    /// <summary>Stills the control and all that is in it.</summary>
    public static void SetIsPaused(Control control, bool isPaused) => control.SetValue(IsPausedProperty, isPaused);

    /// <summary>For what follows a state and doesn't move: it is looked at a few times a second, while the control can be seen.</summary>
    public static void FollowWhileSeen(Control control, Action look) => WhileSeen(control, _ =>
    {
        look();
        return false;
    });

    /// <summary>Calls <paramref name="step"/> with the seconds gone by, for as long as the control can be seen.</summary>
    /// <param name="step">Says whether it is in motion. If nothing is, the frame loop rests.</param>
    public static void WhileSeen(Control control, Func<double, bool> step)
    {
        int stay = 0;
        void Begin()
        {
            int own = ++stay;
            double gone = 0;
            bool isMoving = false;
            Frames.Each(seconds =>
            {
                if (own != stay)
                    return false;

                gone += seconds;
                if (gone >= 1 / (PicturesPerSecond + 1))
                {
                    isMoving = control.IsEffectivelyVisible && !GetIsPaused(control) && step(gone);
                    gone = 0;
                }

                if (isMoving)
                    GameLoop.Current.Rest.EndWithin(1 / PicturesPerSecond - gone);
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
            var motion = GetMotion(control);
            if (GameLoop.IsUnattended && StandsStillUnattended(motion, transform.Matrix))
                return false;

            gone += seconds;
            transform.Matrix = PoseOf(motion, gone);
            if (!transform.Matrix.IsIdentity)
                control.RenderTransform = transform;
            return IsMoving(motion, gone);
        });
    }

    /// <summary>A rattle is brought to its end, so that no chest is left standing askew.</summary>
    static bool StandsStillUnattended(IdleMotion motion, Matrix pose) =>
        motion is IdleMotion.Bob or IdleMotion.Beckon || (motion is IdleMotion.Rattle && pose.IsIdentity);

    static bool IsMoving(IdleMotion motion, double seconds) => motion switch
    {
        IdleMotion.None => false,
        IdleMotion.Swing => seconds < SwingSeconds,
        IdleMotion.Rattle => seconds % RattleEvery > RattleEvery - RattleSeconds - Rest.LongestSeconds,
        _ => true,
    };

    static Matrix PoseOf(IdleMotion motion, double seconds) => motion switch
    {
        IdleMotion.Swing when seconds < SwingSeconds => Swing(Math.Floor(seconds * SwingPicturesPerSecond) / SwingPicturesPerSecond),
        IdleMotion.Rattle when seconds % RattleEvery > RattleEvery - RattleSeconds => Turn(5 * Wave(seconds, RattleSeconds / 3)),
        IdleMotion.Bob => Matrix.CreateTranslation(0, 6 + 6 * Wave(seconds, .9)),
        IdleMotion.Breathe or IdleMotion.Beckon => Matrix.CreateScale(Vector.One * (1 + .04 * Wave(seconds, 1.2))),
        _ => Matrix.Identity,
    };

    static Matrix Swing(double seconds) => Turn(2 * Wave(seconds, 8) * Math.Min(1, 2 * (1 - seconds / SwingSeconds)));

    static double Wave(double seconds, double period) => Math.Sin(seconds / period * Math.Tau);

    static Matrix Turn(double degrees) => Matrix.CreateRotation(double.DegreesToRadians(degrees));
}
