using Server;

namespace Game.Tests;

/// <summary>An account as it was before its first game, and what it must be afterwards.</summary>
sealed class Stake(Testgame game, Account before)
{
    readonly string _id = before.Id;
    readonly long _coinsBefore = before.Coins;
    readonly int _levelBefore = before.Level;

    /// <summary>Another object after each start of the server.</summary>
    public Account Account => game.World.Server.Accounts.Find(_id)!;

    public long LevelCoins => Enumerable.Range(_levelBefore + 1, Account.Level - _levelBefore)
        .SelectMany(Levels.Rewards).Where(reward => reward.Name == Server.Reward.CoinsName).Sum(reward => (long)reward.Quantity);

    /// <summary>By the bet, the place and the levels reached.</summary>
    public long CoinsDue(Server.Board board)
    {
        var (count, terms) = (board.Players.Count, board.Terms);
        int seat = board.Players.Single(player => player.Account.Id == _id).Seat;
        Assert.Contains(seat, board.Places);
        int place = board.Places.ToList().IndexOf(seat) / (terms.IsTeam ? 2 : 1);
        long share = Tables.PrizeShares(count, terms.IsTeam).ElementAtOrDefault(place);
        return _coinsBefore - terms.Bet + share * terms.Bet * count / (terms.IsTeam ? 200 : 100) + LevelCoins;
    }

    public void Check(Server.Board board) => Assert.Equal((CoinsDue(board), 1), (Account.Coins, Account.Stats.GamesPlayed));
}
