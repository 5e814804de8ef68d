namespace Server.Tests;

public sealed partial class CrowdTests
{
    /// <summary>No week ends while the crowd plays, so all its games count for the running lists.</summary>
    void CheckRanks(ScriptedPlayer person)
    {
        var server = _world.Server;
        var rankings = server.Feature<Rankings>();
        long AmountIn(RankList list) => list.AmountOf(person.Id, list.Current);
        long Booked(string kind, string reason) => server.Ledger.Sum(person.Account, kind, reason, rankings.Experts.Current);

        Require(AmountIn(rankings.Experts) == Booked(Reward.XpName, Reasons.Play), "the expert list has other XP");
        Require(AmountIn(rankings.Billionaires) == Booked(Reward.CoinsName, Reasons.Prize), "the billionaire list has other coins");
    }
}
