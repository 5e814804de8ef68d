namespace Server;

/// <summary>How long a board waits for people before residents sit down. Nobody waits for people who can't come.</summary>
static class WaitForPeople
{
    /// <summary>With the versus panel and the board's opening this still leads to the first roll within eight seconds.</summary>
    const double SecondsForPeople = 4.5;

    const double SecondsAlone = 1.5;

    public static double Seconds(GameServer server, Board board) =>
        Others(server, board).Any(account => server.Boards.StakeOf(account) is not { IsStarted: true }) ? SecondsForPeople : SecondsAlone;

    /// <summary>Somebody of this board is online, and nobody else on the whole server.</summary>
    public static bool IsAlone(GameServer server, Board board) => server.Main.Sessions.Count > 0 && !Others(server, board).Any();

    static IEnumerable<Account> Others(GameServer server, Board board) =>
        server.Main.Sessions.Select(session => session.Account).Where(account => board.PlayerOf(account) is null);
}
