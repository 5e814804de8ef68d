/*
 * Spins a wheel along a path computed in advance. Decide builds the Wheelspin and reads the
 * winning row from its sector. Play needs that spin and follows it, from the wind-up through the
 * run to the settling.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Game;

/// <summary>The wheel: a push of chance strength, and the field under the pointer wins.</summary>
sealed class Spinwheel : Chancegame
{
    const double windUpDegrees = 12;
    const double secondsToWindUp = .35;
    const double secondsToSettle = .35;

    /// <summary>At full speed the spokes would be one buzz.</summary>
    const double secondsBetweenTicks = .06;

    readonly IReadOnlyList<Rewarditem> rows;
    readonly Wheel wheel = new() { Margin = new(0, 10, 0, 0) };
    readonly double atRest;
    Wheelspin? spin;
    Countdown tickPause;

    public Spinwheel(IReadOnlyList<Rewarditem> rows)
    {
        this.rows = rows;
        wheel.Show(rows.Select(prizeOf));
        atRest = wheel.Angle;
    }

    public override AdName purpose => AdName.GameendvariantB;

    public override string action => "Spin";

    public override Control toy => wheel;

    public override IReadOnlyList<Rewarditem> decide()
    {
        // The path starts 12 degrees back, where the wind-up in play leaves the wheel, so the run
        // begins without a jump.
        spin = Wheelspin.tapToSpin(atRest - windUpDegrees, Device.Chance);
        return [rows[spin.sector]];
    }

    public override async Task play(Component owner)
    {
        var way = spin!;
        await owner.Tween(secondsToWindUp, part => wheel.Angle = atRest - windUpDegrees * part, new SineEaseOut());
        Sounds.sounds.playToySound(Clip.Whoosh);
        await owner.Tween(way.seconds, part => turnTo(way.angleAt(part)));
        // Stop and rest lie in the same field, so this nudge cannot change the prize.
        await owner.Tween(secondsToSettle, part => wheel.Angle = double.Lerp(way.stop, way.rest, part), new SineEaseInOut());
    }

    void turnTo(double angle)
    {
        int before = wheel.Field;
        wheel.Angle = angle;
        // A tick needs both a new field and a pause that has run out, so fast turning gives at
        // most about 16 a second.
        if (wheel.Field == before || tickPause.IsRunning)
            return;

        tickPause = Countdown.Of(secondsBetweenTicks);
        Sounds.sounds.playToySound(Clip.Tap);
    }
}
