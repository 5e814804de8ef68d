using Avalonia.Controls;

namespace Game;

/// <summary>The page of the cash programme: the points on a stage, and below them the way in, or what a loyal player can do.</summary>
public sealed partial class DashboardView : UserControl
{
    public DashboardView()
    {
        InitializeComponent();
        waysToEarn.showTiles(Cashstage.waysToEarn());
    }

    public void showLoyalty(bool isLoyal, long cost)
    {
        howtoEarn.IsVisible = !isLoyal;
        JoinProgramContainer.IsVisible = !isLoyal;
        howtoEarnCircularButton.IsVisible = isLoyal;
        withdrawlHistoryAndEarningsContaiener.IsVisible = isLoyal;
        afterJoiningConatainer.IsVisible = isLoyal;
        loyalityProgrammeCostText.Text = $"{cost}";
        loyalityProgrammeCostText.IsVisible = cost != 0;
        joinKey.say(cost != 0 ? "Join" : "Free Join");
    }

    public void setBankName(string bank)
    {
        accountConnectedText.say(Lettering.TextProperty, () => Words.of(bank == "" ? "Account not connected" : "Account connected"));
        bankNameText.say(bank == "" ? "No Bank Selected" : bank);
    }
}
