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
        pot.Source = Art.Picture(bet > 0 ? "pot" : "pot-empty");
        prizeCaption.IsVisible = bet > 0;
        rewardAmountText.IsVisible = bet > 0;
        noBetText.IsVisible = bet == 0;
        prize.IsVisible = isAffordable;
        notEngoughCoinsPanel.IsVisible = !isAffordable;
    }
}
