/*
 * Plays a slot machine whose result is settled before it moves. The rows fill the reel at
 * construction, decide draws currentAd, and play then turns that index into a distance for the
 * reel, so decide must come first. The running numbers are for show and have no part in the prize.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Game;

/// <summary>The slot machine: the lever dips, the reel runs, and the won row drops onto the middle line.</summary>
sealed class SpinMachineManager : Chancegame
{
    const double secondsUntilRun = .5;
    const double secondsToRun = 2;
    const double secondsToDropBack = .18;
    const double secondsBetweenNumbers = .1;
    const int leastRowsToRun = 20;
    const double overshoot = .2;
    const int leastNumber = 100;
    const int mostNumber = 999;

    /// <summary>Nearly even, and slower only for the last rows.</summary>
    static readonly Easing running = new SplineEasing(.2, .2, .75, .95);

    readonly IReadOnlyList<Rewarditem> rows;
    readonly Reel reel = new() { Text = "? ? ?" };
    int currentAd;

    public SpinMachineManager(IReadOnlyList<Rewarditem> rows)
    {
        this.rows = rows;
        reel.Show([.. rows.Select(prizeOf)]);
    }

    public override AdName purpose => AdName.GameendvariantD;

    public override string action => "Spin";

    public override Control toy => reel;

    public override IReadOnlyList<Rewarditem> decide()
    {
        currentAd = Device.Chance.Next(0, rows.Count);
        return [rows[currentAd]];
    }

    public override async Task play(Component owner)
    {
        reel.PullLever();
        Sounds.sounds.playToySound(Clip.Whoosh);
        await owner.Seconds(secondsUntilRun);

        // Whole laps are added until at least 20 rows pass: with 6 rows and currentAd 2, 3 laps
        // give goal 20; with currentAd 1, 4 laps give 25. Either way the remainder by 6 is the won
        // row.
        int laps = (int)Math.Ceiling((double)(leastRowsToRun - currentAd) / rows.Count);
        double goal = laps * rows.Count + currentAd;
        var numbers = owner.Run(() => owner.every(secondsBetweenNumbers, startMachineRewardGrantedAnimation));
        Routine.AtEnd(numbers.Stop);
        await owner.Tween(secondsToRun, part => reel.Position = (goal + overshoot) * part, running);
        // Stopped before the prize is written, or a late number could replace it; AtEnd above
        // serves a play that ends sooner.
        numbers.Stop();

        Sounds.sounds.playToySound(Clip.Drop);
        reel.Text = Shortduration.fits(rows[currentAd]) ? prizeOf(rows[currentAd]).Text : $"{rows[currentAd].quantity}";
        await owner.Tween(secondsToDropBack, part => reel.Position = goal + overshoot * (1 - part), new CubicEaseOut());
        await owner.Seconds(secondsToRead);
    }

    void startMachineRewardGrantedAnimation()
    {
        reel.Text = $"{Device.Chance.Next(leastNumber, mostNumber + 1)}";
        Sounds.sounds.playToySound(Clip.Tap);
    }
}
