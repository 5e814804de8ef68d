/*
 * Lets the player pick a prize by stopping a moving needle. While rewardIndex is null, idle sweeps
 * the needle; stopSlider fixes the field under it, and from then on the needle, the key's word and
 * the prize all follow that index. Decide has no value to read before stopSlider has run.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The meter: its needle runs to and fro and stops dead at the press, before the ad. A second try finds it still there.</summary>
sealed class VariantCslider : Chancegame
{
    const double speed = .7;
    const double top = .99;

    readonly IReadOnlyList<Rewarditem> rows;
    readonly Meter meter = new() { Margin = new(0, 30, 0, 0) };
    int? rewardIndex;

    public VariantCslider(IReadOnlyList<Rewarditem> rows)
    {
        this.rows = rows;
        meter.Show(rows.Select(prizeOf));
        meter.Value = 0;
    }

    public override AdName purpose => AdName.GameendvariantC;

    public override string action => rewardIndex is null ? "Stop" : "Claim";

    public override Control toy => meter;

    public override async Task idle(Component owner)
    {
        // One sweep takes .99 / .7, about 1.4 seconds. The loop looks at rewardIndex only between
        // sweeps, so a sweep already under way runs out while moveTo ignores it.
        for (bool revers = false; rewardIndex is null; revers = !revers)
            await owner.Tween(top / speed, part => moveTo(top * (revers ? 1 - part : part)));
    }

    public void stopSlider()
    {
        if (rewardIndex is not null)
            return;

        rewardIndex = meter.Field;
        meter.Cheer();
        Sounds.sounds.playStarSound();
    }

    public override IReadOnlyList<Rewarditem> decide() => [rows[rewardIndex!.Value]];

    public override async Task play(Component owner)
    {
        meter.Cheer();
        await owner.Seconds(secondsToRead);
    }

    void moveTo(double value)
    {
        if (rewardIndex is not null)
            return;

        int before = meter.Field;
        meter.Value = value;
        if (meter.Field != before)
            Sounds.sounds.playpawnmoveSound(meter.Field - 1);
    }
}
