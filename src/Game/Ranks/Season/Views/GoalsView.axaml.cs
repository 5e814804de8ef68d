/*
 * Shows the player's progress towards the two goals as numbers and gauges, and hides itself in a
 * season without goals. The gauges move on from where they stand, so empty must run first if they
 * are to fill from zero, as SeasonView.reset has it.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>Two gauges that fill towards the event's goals.</summary>
public sealed partial class GoalsView : UserControl
{
    /// <summary>A gauge fills in so many steps.</summary>
    const double steps = 1000;

    public GoalsView() => InitializeComponent();

    public void empty()
    {
        runsGauge.Value = 0;
        extrasGauge.Value = 0;
    }

    public void show(Season season, Rmadanranksmanager lists)
    {
        IsVisible = season.hasGoals;
        earnExps.say("EARN {0} RUNS", season.totalXpToEarnInRamadanRanks);
        spendDiamonds.say("EARN {0} EXTRAS", season.totalDiamondToEarnInRamadanRanks);
        runsGained.Text = $"{lists.userRamadanXps}";
        extrasGained.Text = $"{lists.userRamadanDiamonds}";
        setFillAmount(runsGauge, lists.userRamadanXps, season.totalXpToEarnInRamadanRanks);
        setFillAmount(extrasGauge, lists.userRamadanDiamonds, season.totalDiamondToEarnInRamadanRanks);
    }

    static void setFillAmount(ProgressBar gauge, int gained, int goal)
    {
        // The order of the tests keeps a goal of 0 out of the division: nothing gained gives 0,
        // anything gained gives 1. 50 of 200 gives .25.
        double fill = gained <= 0 ? 0 : gained >= goal ? 1 : (double)gained / goal;
        // Count works in whole numbers, so the share is scaled: from 0 to .25 it runs from 0 to
        // 250, and each step is divided by 1000 again.
        _ = gauge.Count((long)(gauge.Value * steps), (long)(fill * steps), step => gauge.Value = step / steps);
    }
}
