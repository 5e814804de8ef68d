namespace Server.Tests;

/// <summary>What a person has at one moment. The coins include the bet that lies on a board.</summary>
sealed record Holdings(long Coins, long Gems, int Games, int Level, DateTimeOffset NextMystery, Board? Stake)
{
    /// <summary>The person came by a link, and has yet to finish a game.</summary>
    public bool AwaitsReferralGift { get; init; }

    public static Holdings Of(ServerWorld world, ScriptedPlayer person)
    {
        var account = person.Account;
        var stake = world.Server.Boards.StakeOf(account);
        long coins = account.Coins + (stake?.Terms.Bet ?? 0);
        return new(coins, account.Diamonds, account.Stats.GamesPlayed, account.Level, account.NextMystery, stake)
        {
            AwaitsReferralGift = world.Server.Database.Number("SELECT 1 FROM referrals WHERE account = ?1 AND stage = 0", account.Id) == 1,
        };
    }

    /// <summary>The coins and gems that came or went since then and no counted game, new level or mystery box accounts for.</summary>
    public (long Coins, long Gems) UnexplainedSince(Holdings before, string id)
    {
        Assert.InRange(Games - before.Games, 0, 1);
        var rewards = Enumerable.Range(before.Level + 1, Level - before.Level).SelectMany(Levels.Rewards).ToList();
        if (NextMystery != before.NextMystery)
        {
            var box = PlayerAt((Stake ?? before.Stake)!, id).Extras.Mystery!;
            rewards.Add(NextMystery == default ? box.Times(-1) : box);
        }

        if (before.AwaitsReferralGift && !AwaitsReferralGift && Games > before.Games)
            rewards.AddRange(Tables.ReferredFirstGame);
        long Rewarded(string name) => rewards.Where(reward => reward.Name == name).Sum(reward => reward.Quantity);
        long won = Games == before.Games ? 0 : Prize(before.Stake!, id) - before.Stake!.Terms.Bet;
        return (Coins - before.Coins - won - Rewarded(Reward.CoinsName), Gems - before.Gems - Rewarded(Reward.DiamondsName));
    }

    static Player PlayerAt(Board board, string id) => board.Players.Single(player => player.Account.Id == id);

    static long Prize(Board board, string id)
    {
        var player = PlayerAt(board, id);
        if (board.HasLeft(player))
            return 0;
        int sharers = board.Terms.IsTeam ? 2 : 1;
        int place = board.Places.ToList().IndexOf(player.Seat);
        Assert.True(place >= 0, "A game was counted before its place was decided.");
        int stakes = board.Players.Count(other => !other.HasWithdrawn);
        int percent = Tables.PrizeShares(stakes, board.Terms.IsTeam).ElementAtOrDefault(place / sharers);
        return (long)board.Terms.Bet * stakes * percent / 100 / sharers;
    }
}
