using Avalonia.Controls;

namespace Game;

/// <summary>A bet between minus and plus, and below it what it can win, or that the purse is too light for it.</summary>
public sealed partial class BetView : UserControl
{
    public BetView() => InitializeComponent();

    public void show(long bet, long reward, bool isAffordable)
    {
        betCurrencyText.Text = Matchmaking.getBetAmuntInKM(bet);
        betCurrencyText.Classes.Set("short", !isAffordable);
        rewardAmountText.Text = Matchmaking.getBetAmuntInKM(reward);
        prize.IsVisible = isAffordable;
        notEngoughCoinsPanel.IsVisible = !isAffordable;
    }
}
