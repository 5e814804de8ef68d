/*
 * Runs a gift through two phases, told apart by whether stage is set. Created puts the picture at
 * the sender's face, and Update moves it on each frame until throwGift finds the way used up. Then
 * arrive swaps the picture for a Giftstage, whose time Update advances until the effect is over
 * and the component destroys itself.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>One thrown gift: it flies straight from face to face, plays its effect there, and removes itself.</summary>
public sealed class Throwgifts(Giftkind kind, SeatPanel sender, SeatPanel reciever, Canvas layer) : Component
{
    /// <summary>Distances of the flight are counted in tenths of the page's height.</summary>
    const double unit = Layers.PageHeight / 10;

    const double speed = 3 * unit;
    const double longThrow = 6 * unit;
    const double soundDistance = .2 * unit;
    const double size = 64;
    const double turnsASecond = 1.25;
    /// <summary>
    /// Higher than pulsePeak because the easing only creeps towards its aim; with equal values the
    /// swelling might never turn round.
    /// </summary>
    const double pulseAim = 1.4;
    const double pulsePeak = 1.3;
    const double blastReach = .2 * unit;

    readonly Image gift = new() { Source = kind.picture, Width = size, Height = size };
    readonly MatrixTransform pose = new();
    Giftstage? stage;
    Point at;
    double flown, speedFactor, scale = 1;
    bool startScaling = kind.tag == "chapal";
    bool soundPlayed;

    public Giftkind giftkind => kind;

    public bool hasArrived => stage is not null;

    protected override void Created()
    {
        initilizePositions();
        layer.Children.Add(gift);
        Device.Announcer.Say($"{sender.name}: {kind.name()} {Words.of("to {0}", reciever.name)}");
        Sounds.sounds.playGiftSound(kind.flightSound);
    }

    protected override void Update(float seconds)
    {
        KeepMoving();
        if (stage is null)
            throwGift(seconds);
        else if (stage.time + seconds < kind.seconds)
            stage.time += seconds;
        else
            Destroy();
    }

    /// <summary>
    /// Just one of the two is on the layer at a time: the picture in flight, the stage after
    /// arrival.
    /// </summary>
    protected override void Destroyed() => layer.Children.Remove(stage ?? (Control)gift);

    void initilizePositions()
    {
        at = sender.faceMiddle;
        gift.RenderTransform = pose;
        // Short throws pulse faster. The slipper takes about .28 s to swell to its peak at 5 and
        // about .7 s at 2.
        speedFactor = Point.Distance(at, reciever.faceMiddle) >= longThrow ? 2 : 5;
        showFlight();
    }

    void throwGift(double seconds)
    {
        double way = Point.Distance(at, reciever.faceMiddle);
        double left = way - speed * seconds;
        // At 3 units a second, .2 units are about .07 s ahead of the impact.
        if (kind.soundsEarly && left <= soundDistance)
            playImpactSound();
        // This also catches a distance of 0, so the division by way below can't fail.
        if (left <= 0)
        {
            arrive();
            return;
        }

        // Moves by the share of the way covered: with 100 to go and a step of 30, left is 70 and
        // the share is .3. The target is read anew in each frame.
        at += (reciever.faceMiddle - at) * (1 - left / way);
        flown += seconds;
        scaleChapal(seconds);
        showFlight();
    }

    /// <summary>It swells as if it came close, and shrinks back.</summary>
    void scaleChapal(double seconds)
    {
        scale = double.Lerp(scale, startScaling ? pulseAim : 1, Math.Min(1, seconds * speedFactor));
        // Once the peak is reached this stays false, so there is a single pulse. For other gifts
        // it is false from the start, and the scale stays 1.
        startScaling &= scale < pulsePeak;
    }

    /// <summary>What doesn't spin rocks, and looks where it is going.</summary>
    void showFlight()
    {
        double angle = kind.spins ? flown * turnsASecond * Math.Tau : .18 * Math.Sin(flown * 2 * Math.Tau);
        double facing = reciever.isRight ? -1 : 1;
        // Half the size is taken off so that the picture's middle, not its corner, lies on the
        // path.
        pose.Matrix = Matrix.CreateScale(scale * facing, scale) * Matrix.CreateRotation(angle)
            * Matrix.CreateTranslation(at.X - size / 2, at.Y - size / 2);
    }

    void arrive()
    {
        layer.Children.Remove(gift);
        layer.Children.Add(stage = new Giftstage(kind, reciever));
        playImpactSound();
        if (kind.tag == "bomb")
            Run(() => reciever.Quake(blastReach));
    }

    void playImpactSound()
    {
        // Called on approach and again on arrival; soundPlayed keeps an early sound from being
        // repeated.
        if (kind.impactSound is { } sound && !soundPlayed)
            Sounds.sounds.playGiftSound(sound);
        soundPlayed = true;
    }
}
