/*
 * Draws one die as a clickable key and moves it between rest, tumbling and a shown value. Calls to
 * roll and show both pass through become, which stops the running motion and sets value and
 * isRolling before picture and name are drawn from them. Tumbling and landing share the one
 * routine in motion, so a new state cuts off the old movement. Rays and sparks run as routines of
 * their own on the same clock and outlast such a change.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Shapes;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>A seat's die in its well: at rest, tumbling, or with a value on top.</summary>
public sealed class DieKey : Key
{
    public const double sixEffectSeconds = 1.3;

    const double wellSize = 70;
    const double dieSize = 66;
    const double rollSeconds = .4;
    const double rollingSize = 1.35;
    /// <summary>
    /// 19.8 units at the top of the hop.
    /// </summary>
    const double hopHeight = .3 * dieSize;
    const double landingSeconds = .12;
    const double landingSize = 1.12;
    const double sparkSeconds = .6;
    const double raysSize = 190;

    readonly Component clock;
    readonly MatrixTransform pose = new();
    readonly Image picture = new() { Width = dieSize, Height = dieSize };
    readonly Image undoSign = new() { Width = 40, IsVisible = false, Source = Art.Picture("undo") };
    /// <summary>
    /// A point without size in the middle of the well. As a child it comes after well and light but
    /// before picture, so effects cover the well and stay under the die.
    /// </summary>
    readonly Canvas behind = new() { Width = 0, Height = 0, IsHitTestVisible = false };
    readonly Border light = new() { CornerRadius = new(19), BorderThickness = new(3), BorderBrush = Inks.White, Margin = new(-3) };
    readonly Polygon arrow = new()
    {
        Points = [new(0, 0), new(24, 0), new(12, 14)],
        Fill = Palette.Of(Tone.Gold).Face,
        Stroke = Inks.White,
        StrokeThickness = 3,
        StrokeJoin = PenLineJoin.Round,
    };

    readonly Decorator arrowPlace = new() { HorizontalAlignment = HorizontalAlignment.Center, IsHitTestVisible = false };
    Routine? motion;
    /// <summary>
    /// Set the first time the die may be rolled and not cleared again, so the spoken name stays the
    /// same between turns.
    /// </summary>
    bool isOwn;

    internal DieKey(Component clock)
    {
        this.clock = clock;
        Classes.Add("bare");
        FlowDirection = FlowDirection.LeftToRight;
        picture.RenderTransform = pose;
        // The inner decorator carries the idle motion, the outer one the half turn from pointFrom,
        // so neither replaces the other.
        arrowPlace.Child = new Decorator { Child = arrow, [Idle.MotionProperty] = IdleMotion.Bob };
        var well = new Border { Classes = { "well", "night" }, [Sharp.IsCachedProperty] = true };
        Content = new Panel { Width = wellSize, Height = wellSize, Children = { well, light, behind, picture, undoSign, arrowPlace } };
        hint = false;
        // A control starts enabled, so this passes the setter's guard, hides the light and gives
        // the key its first name.
        canRoll = false;
        showPicture();
    }

    /// <summary>
    /// Raised for a value from 1 up, after value and picture are set; a return to rest doesn't
    /// raise it.
    /// </summary>
    internal event Action? valueShown;

    /// <summary>What lies on top; 0 at rest and while it tumbles.</summary>
    public int value { get; private set; }

    public bool isRolling { get; private set; }

    public DieArt art { get; private set; }

    /// <summary>The name of its pictures in the catalogue.</summary>
    public string? skin
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            art = DieArt.Of(value);
            showPicture();
        }
    }

    public bool hasSixEffect => art.Skin is not null;

    /// <summary>The player holds a free six.</summary>
    public bool restsOnSix
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            showPicture();
        }
    }

    /// <summary>
    /// Kept in IsEnabled itself, so the key takes presses exactly while its light is on.
    /// </summary>
    public bool canRoll
    {
        get => IsEnabled;
        set
        {
            if (IsEnabled == value)
                return;
            IsEnabled = value;
            light.IsVisible = value;
            showName();
        }
    }

    /// <summary>An arrow says that this die is the next to be rolled.</summary>
    public bool hint
    {
        get => arrowPlace.IsVisible;
        set => arrowPlace.IsVisible = value;
    }

    /// <summary>Tumbles until it is told what to show.</summary>
    public void roll(double speed = 1)
    {
        if (isRolling)
            return;
        // Must come before the routine, whose loop runs only while isRolling is true.
        become(0, rolls: true);
        motion = clock.Run(async () =>
        {
            while (isRolling)
                await clock.Tween(rollSeconds / speed, tumble);
        });
    }

    public void show(int rolled)
    {
        // Read before become clears isRolling, for only a die that was tumbling lands and
        // sparkles.
        bool lands = isRolling;
        // A repeated value raises no second event. A tumbling die has value 0 too, yet show(0)
        // must still get through to stop it.
        if (!lands && value == rolled)
            return;
        become(rolled, rolls: false);
        if (rolled == 0)
            return;
        valueShown?.Invoke();
        if (lands)
            motion = clock.Run(async () => await clock.Tween(landingSeconds, part => place(double.Lerp(landingSize, 1, part), 0)));
        if (lands && rolled == 6)
            sparkle();
    }

    public void rest() => show(0);

    /// <summary>Rays turn behind the die.</summary>
    public Wait sixEffect()
    {
        var turn = new MatrixTransform();
        var rays = new Rays { Classes = { "warm" }, Width = raysSize, Height = raysSize, RenderTransform = turn };
        // Half the size as a negative margin on all sides centres the rays on the canvas point.
        rays.Margin = new Thickness(-raysSize / 2);
        return showBehind(rays, sixEffectSeconds, part =>
        {
            // Grows to full size by about a ninth of the time, holds, and shrinks likewise at the
            // end; the .01 keeps the scale above zero.
            double size = Math.Min(1, 3 * Math.Sin(part * Math.PI)) + .01;
            turn.Matrix = Matrix.CreateScale(size, size) * Matrix.CreateRotation(part);
        });
    }

    /// <summary>The value is being thrown away.</summary>
    public void undoEffect(bool isShown)
    {
        // Tested before IsVisible is set, so the sign pops only when it appears, not on repeated
        // calls.
        if (isShown && !undoSign.IsVisible)
            clock.Run(undoSign.Pop);
        undoSign.IsVisible = isShown;
    }

    internal void press() => OnClick();

    /// <summary>The arrow comes from the side of the board.</summary>
    internal void pointFrom(bool below)
    {
        // The arrow is drawn pointing down, so below the die it is turned to point up; the
        // negative margin moves it out past the well's edge.
        arrowPlace.VerticalAlignment = below ? VerticalAlignment.Bottom : VerticalAlignment.Top;
        arrowPlace.Margin = new Thickness(0, -26);
        arrowPlace.RenderTransform = below ? new RotateTransform(180) : null;
    }

    void sparkle()
    {
        var sparks = new Burst(Tone.Card, wellSize * .9) { Width = 1, Height = 1 };
        showBehind(sparks, sparkSeconds, part => sparks.Part = part);
    }

    Wait showBehind(Control effect, double seconds, Action<double> show)
    {
        var shown = clock.Run(async () =>
        {
            behind.Children.Add(effect);
            await clock.Tween(seconds, show);
            behind.Children.Remove(effect);
        });
        // Ends only once the effect has been removed again.
        return clock.Until(() => !shown.IsRunning);
    }

    void become(int rolled, bool rolls)
    {
        motion?.Stop();
        value = rolled;
        isRolling = rolls;
        place(1, 0);
        showPicture();
        showName();
    }

    void tumble(double part)
    {
        picture.Source = Art.Picture(art.Rolling((int)(part * DieArt.RollingPictures)));
        // The height is 0 at both ends of a round, so rounds join without a jump.
        place(rollingSize, hopHeight * Math.Sin(part * Math.PI));
    }

    /// <summary>
    /// Scaling comes first, so the height isn't enlarged with the die: 19.8 stays 19.8 at size
    /// 1.35.
    /// </summary>
    void place(double size, double height) => pose.Matrix = Matrix.CreateScale(size, size) * Matrix.CreateTranslation(0, -height);

    void showPicture() => picture.Source = Art.Picture(value > 0 ? art.Face(value) : restsOnSix ? art.Face(6) : art.AtRest);

    /// <summary>
    /// The player's own die keeps the name of what it does: a screen reader says each new name of the key that was pressed last, and
    /// the value is told anyway.
    /// </summary>
    void showName()
    {
        isOwn |= canRoll;
        if (isOwn)
            this.sayName("Roll the dice");
        else if (value > 0)
            this.sayName("Dice: {0}", value);
        else
            this.sayName("Dice");
    }
}
