/*
 * Copies three figures from the purse into their texts, once on attachment and then through Idle
 * while the strip is seen.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The own purses on a page that covers the top bar. They follow the balance by themselves.</summary>
public sealed partial class PursestripView : UserControl
{
    (long coins, long gems, long points)? shown;

    public PursestripView()
    {
        InitializeComponent();
        userPoints.IsVisible = Withdrawmanager.instance.isLoyal;
        AttachedToVisualTree += (_, _) => refresh();
        Idle.FollowWhileSeen(this, refresh);
    }

    void refresh()
    {
        // Asking is not neutral: purse.shown also notes what it returns as the figure last seen.
        long coins = purse.shown(Rewarditem.coins);
        long gems = purse.shown(Rewarditem.diamonds);
        long points = purse.shown(Rewarditem.nuzoPoints);
        // Before the first refresh the field is null and equals no figures, so even three zeros
        // get written.
        if (shown == (coins, gems, points))
            return;

        shown = (coins, gems, points);
        userCoins.Text = Matchmaking.getBetAmuntInKM(coins);
        userGems.Text = Matchmaking.getBetAmuntInKM(gems);
        userPoints.Text = Matchmaking.getBetAmuntInKM(points);
    }
}
