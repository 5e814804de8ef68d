using Avalonia.Controls;

namespace Game;

/// <summary>The page of the cash programme: the points on a stage, and below them the way in, or what a member can do.</summary>
public sealed partial class DashboardView : UserControl
{
    public DashboardView()
    {
        InitializeComponent();
        waysToEarn.showTiles(Cashstage.waysToEarn());
    }

    public void showMembership(bool isMember, long cost)
    {
        howtoEarn.IsVisible = !isMember;
        JoinProgramContainer.IsVisible = !isMember;
        howtoEarnCircularButton.IsVisible = isMember;
        withdrawlHistoryAndEarningsContaiener.IsVisible = isMember;
        afterJoiningConatainer.IsVisible = isMember;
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
