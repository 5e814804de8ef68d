/*
 * Draws one state of the player's referrals, which the caller passes in whole; null shows only the
 * loader. Each call sets the visibilities anew, and with figures at hand it fills the texts and
 * lets generateRewards build the row. It keeps no state of its own, so the owner must call again
 * when the figures change.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>Invite and earn: the promise, the link, and the row of invites that fills up.</summary>
public sealed partial class ReferralView : UserControl
{
    const int nextInvites = 4;

    public ReferralView() => InitializeComponent();

    /// <param name="data">Null while it is awaited.</param>
    public void checkForReferralContainers(Referralstate? data)
    {
        bool hasInvited = data is { refferalCount: > 0 } or { referalslist.Count: > 0 };
        referralLoader.IsVisible = data is null;
        earningCntainer.IsVisible = hasInvited;
        cartoonContainer.IsVisible = data is not null && !hasInvited;
        collectKey.IsEnabled = data?.totalRewardToCollect > 0;
        invites.Children.Clear();
        if (data is null)
            return;

        oneInvite.Text = data.inviteText;
        friendGets.Text = data.friendWillGetText;
        rules.Text = Words.of(data.referralRulesMessage);
        totalInvites.Text = $"{data.refferalCount}";
        totalGems.Text = Matchmaking.getBetAmuntInKM(data.totalDiamondsEarninng);
        totalPoints.Text = Matchmaking.getBetAmuntInKM(data.totalNuzoPointsEarninng);
        NpearningCntainer.IsVisible = Withdrawmanager.instance.isLoyal;
        generateRewards(data);
    }

    /// <summary>
    /// The cards left over after the uncollected friends get a null friend. With minDiamonds 5,
    /// earnedDiamondStartValue 2, maxDiamonds 10 and two uncollected friends, the six cards show 7,
    /// 8, 9, 10, 10 and 10 gems, the first two with a friend.
    /// </summary>
    void generateRewards(Referralstate data)
    {
        var referalslistunclaimed = data.filterunclaimedRefferals();
        int? points = Withdrawmanager.instance.isLoyal ? data.minNPs : null;
        for (int number = 0; number < referalslistunclaimed.Count + nextInvites; number++)
            invites.Children.Add(new InviteCard(referalslistunclaimed.ElementAtOrDefault(number), data.calculateDiamonds(number), points));
    }
}
