/*
 * Holds the server's figures on referrals as immutable records and derives the worth of invites
 * from them. Referralrewards replaces its state with the result of taking when an answer comes,
 * and with that of changeallRewardsToCollected after a payment. Because a change always makes a
 * new object, the views can notice it by comparing references; altering a state in place would
 * leave them stale.
 */
namespace Game;

/// <summary>One player who came by the own link.</summary>
public sealed record RefferralsData(string _id, string username, string? fbname, bool hasRewardCollected)
{
    /// <summary>
    /// A flag that is present but not true counts as uncollected. A missing id becomes empty, which
    /// InviteCard shows as "A friend".
    /// </summary>
    public static RefferralsData read(Payload entry) => new(
        entry["user"]["_id"].Text ?? "", entry["user"]["username"].Name ?? "", entry["user"]["FB"]["name"].Name,
        entry.Need("hasRewardCollected").Flag == true);
}

/// <summary>What the server has said of the player's invitations.</summary>
public sealed record Referralstate
{
    public IReadOnlyList<RefferralsData> referalslist { get; init; } = [];

    /// <summary>What the first invite earns, and what each invited friend gets.</summary>
    public int minDiamonds { get; init; }

    /// <summary>
    /// The cap on a single invite in calculateDiamonds, however many came before it.
    /// </summary>
    public int maxDiamonds { get; init; }

    /// <summary>What each invite earns a loyal player, and what that is worth.</summary>
    public int minNPs { get; init; }

    public string locValue { get; init; } = "";

    public long totalDiamondsEarninng { get; init; }

    public long totalNuzoPointsEarninng { get; init; }

    /// <summary>How many referrals have been collected.</summary>
    public int earnedDiamondStartValue { get; init; }

    public int refferalCount { get; init; }

    public string referralRulesMessage { get; init; } = "";

    /// <summary>
    /// Counted from the list at each read, so it falls to 0 once all referrals are marked as
    /// collected.
    /// </summary>
    public int totalRewardToCollect => referalslist.Count(referral => !referral.hasRewardCollected);

    /// <summary>
    /// The count of uncollected referrals is also the index of the first one still to come, so this
    /// text names the same gems as the first empty card in ReferralView.
    /// </summary>
    public string inviteText => Withdrawmanager.instance.isLoyal
        ? Words.of("1 INVITE = {0} NP(~{1}) & {2} GEMS", minNPs, locValue, calculateDiamonds(totalRewardToCollect))
        : Words.of("1 INVITE = {0} GEMS", calculateDiamonds(totalRewardToCollect));

    public string friendWillGetText => Withdrawmanager.instance.isLoyal
        ? Words.of("Your Friend will get {0} Nuzo Points & {1} GEMS", minNPs, minDiamonds)
        : Words.of("Your Friend will get {0} GEMS", minDiamonds);

    public List<RefferralsData> filterunclaimedRefferals() => [.. referalslist.Where(referral => !referral.hasRewardCollected)];

    /// <param name="usernumber">From 0, among the referrals that are not collected and those still to come.</param>
    public long calculateDiamonds(int usernumber) => Math.Min((long)usernumber + minDiamonds + earnedDiamondStartValue, maxDiamonds);

    /// <summary>An answer that lacks a needed key changes nothing.</summary>
    public Referralstate taking(Payload answer)
    {
        var earnings = Rewarditem.listOf(answer.Need("referralEarnings"));
        // Gives null when the answer has no entry of that kind, and the former total then stays.
        // If a kind comes twice, the last entry counts.
        long? earned(string kind) => earnings.FindLast(item => item.name == kind)?.quantity;
        return new()
        {
            referalslist = [.. answer.Need("referrals").Items.Select(RefferralsData.read)],
            minDiamonds = answer.NeedInt("minDiamonds"),
            maxDiamonds = answer.NeedInt("maxDiamonds"),
            minNPs = answer["minNP"].Int ?? minNPs,
            locValue = answer["locValue"].Text ?? locValue,
            totalDiamondsEarninng = earned(Rewarditem.diamonds) ?? totalDiamondsEarninng,
            totalNuzoPointsEarninng = earned(Rewarditem.nuzoPoints) ?? totalNuzoPointsEarninng,
            earnedDiamondStartValue = answer.NeedInt("claimedReferralCount"),
            refferalCount = answer.NeedInt("referralCount"),
            referralRulesMessage = answer["minRefGames"].OnlyText ?? "",
        };
    }

    /// <summary>
    /// The right-hand sides read the old state, so totalRewardToCollect still counts the referrals
    /// whose flags are being set. With 2 collected and 3 waiting, the start value becomes 5. The
    /// next invite keeps its worth: index 3 on top of 2 before, index 0 on top of 5 after.
    /// </summary>
    public Referralstate changeallRewardsToCollected(IReadOnlyList<Rewarditem> paid)
    {
        long sumOf(string kind) => paid.Where(item => item.name == kind).Sum(item => (long)item.quantity);
        return this with
        {
            referalslist = [.. referalslist.Select(referral => referral with { hasRewardCollected = true })],
            earnedDiamondStartValue = earnedDiamondStartValue + totalRewardToCollect,
            totalDiamondsEarninng = totalDiamondsEarninng + sumOf(Rewarditem.diamonds),
            totalNuzoPointsEarninng = totalNuzoPointsEarninng + sumOf(Rewarditem.nuzoPoints),
        };
    }
}
