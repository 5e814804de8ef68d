namespace Server;

/// <summary>The points that loyal players win with a place, and lose by leaving a game.</summary>
public sealed class GamePoints
{
    readonly GameServer _server;

    public GamePoints(GameServer server)
    {
        _server = server;
        server.Boards.Settled += OnSettled;
    }

    void OnSettled(Board board, Player player, int? place)
    {
        if (!_server.Feature<CashProgramme>().IsLoyal(player.Account))
            return;
        if (place is null)
            TakeForLeaving(board, player.Account);
        else
            PayForPlace(board, player, place.Value);
    }

    void TakeForLeaving(Board board, Account account)
    {
        int loss = board.Terms.IsPrivate ? Tables.PointsLostByLeavingPrivate : Tables.PointsLostByLeaving;
        _server.Wallets.Book(account, Reasons.GameLeft, take: [Reward.Points(Math.Min(loss, account.Points))]);
    }

    /// <summary>Friends could hand each other wins, so a private board counts only for a VIP member.</summary>
    void PayForPlace(Board board, Player player, int place)
    {
        bool isCounted = !board.Terms.IsPrivate || player.Account.IsMember(_server.Now);
        if (!isCounted || player.SecondsPlayed < Tables.ShortestGameForPoints)
            return;

        int points = Tables.GamePoints(board.Players.Count, board.Terms.IsTeam).ElementAtOrDefault(place);
        _server.Wallets.Book(player.Account, Reasons.GamePoints, give: [Reward.Points(points)]);
        player.PointsWon = (place, points);
    }
}
