namespace Game.Tests;

static class Books
{
    /// <summary>What the server has booked for this reason, in its order.</summary>
    public static List<Rewarditem> Paid(this Testgame game, string reason) =>
    [
        .. game.World.Server.Ledger.RowsOf(game.Account)
            .Where(row => row.Reason == reason)
            .Select(row => new Rewarditem(row.Change.Name, (int)row.Change.Quantity)),
    ];

    public static void AssertPurseIsLedger(this Testgame game)
    {
        foreach (string kind in (string[])[Rewarditem.coins, Rewarditem.diamonds, Rewarditem.nuzoPoints])
            Assert.Equal((kind, game.World.Server.Ledger.Sum(game.Account, kind)), (kind, State.ownPurse.shown(kind)));
    }
}
