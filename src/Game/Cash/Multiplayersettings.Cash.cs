namespace Game;

// What the two snapshots say of the cash programme.
public sealed partial class Multiplayersettings
{
    public Cashprogramme cashProgramme = new();

    public void takeCashProgrammeOfProfile(Payload profile)
    {
        var stats = profile["stats"];
        cashProgramme.isLoyal = stats["withDraw"].Flag ?? cashProgramme.isLoyal;
        cashProgramme.nuzoProgramJoined = stats["nuzoProgramJoined"].Flag ?? cashProgramme.nuzoProgramJoined;
        if (stats["withDraw"].Flag != true || profile["dailyRewardNuzoCash"].ListOf(Nuzocashdailyreward.read) is not { } days)
            return;
        cashProgramme.nuzocashdailyrewards = days;
        freeRewards.showdailyRewardsIfExist();
    }
}

/// <summary>The programme in which members earn points.</summary>
public sealed class Cashprogramme
{
    /// <summary>It is offered. The rules only ever switch it on.</summary>
    public bool isWithdrawEnabled;

    /// <summary>The player is a member now; has been one.</summary>
    public bool isLoyal, nuzoProgramJoined;

    public int totalCostToJoinWithdrawPrograme, totalPlayTimeRequiredForNp;

    /// <summary>The points that a member loses by leaving a public game, and a private one.</summary>
    public int losingNP, losingNPPrivate;

    public List<Nuzocashdailyreward> nuzocashdailyrewards = [];

    public void takeRules(Payload rules)
    {
        if (!rules.Has("cashWithDraw"))
            return;
        losingNP = rules["gameLeaveNuzoPoints"].Int ?? losingNP;
        losingNPPrivate = rules["gameLeaveNuzoPointsPrivate"].Int ?? losingNPPrivate;
        isWithdrawEnabled |= rules["cashWithDraw"].Flag == true;
        totalCostToJoinWithdrawPrograme = rules["cashWithDrawMembershipCost"].Int ?? totalCostToJoinWithdrawPrograme;
        totalPlayTimeRequiredForNp = rules["gameLeaveTimeNuzo"].Int ?? totalPlayTimeRequiredForNp;
    }
}

public sealed record Nuzocashdailyreward(bool hasCollected, List<Rewarditem> rewards)
{
    public static Nuzocashdailyreward? read(Payload day) =>
        day["reward"].ListOf(Rewarditem.read) is { } items ? new(day["hasCollected"].Flag == true, items) : null;
}
