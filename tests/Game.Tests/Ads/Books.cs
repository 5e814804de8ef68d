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

    /// <summary>What is booked, and a mystery box that the next game pays.</summary>
    public static long Owns(this Testgame game, string kind) =>
        game.World.Server.Ledger.Sum(game.Account, kind) + (State.extras.free.mystery is { } box && box.name == kind ? box.quantity : 0);

    public static void AssertPurseIsLedger(this Testgame game)
    {
        foreach (string kind in (string[])[Rewarditem.coins, Rewarditem.diamonds, Rewarditem.nuzoPoints])
            Assert.Equal((kind, game.Owns(kind)), (kind, State.ownPurse.shown(kind)));
    }
}
