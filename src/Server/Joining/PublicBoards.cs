/*
 * Seats whoever asks for a public game on a searching board with equal terms, or on a new one. The
 * first player's arrival plans a wait; when it runs out, residents take the empty seats and the
 * game starts, unless people have filled the board sooner. A search ends early when Main reports
 * its session gone or signed in.
 */
using Wire;

namespace Server;

/// <summary>
/// Matchmaking: people who want the same game share a board, and residents take the seats that stay empty. A search lasts only
/// as long as its connection, for a client can't be led back into one.
/// </summary>
sealed class PublicBoards
{
    readonly GameServer _server;
    readonly BoardHall _hall;

    public PublicBoards(GameServer server)
    {
        _server = server;
        _hall = server.Boards;
        server.Main.On("joinPublicBoard", Join);
        server.Main.Gone += EndSearch;
        server.Main.SignedIn += EndSearch;
        server.ForEach(_hall.All.Where(IsSearching), board => board.Close());
    }

    public static void Withdraw(Board board, Player player)
    {
        board.Unseat(player);
        if (board.People.Count == 0)
            board.Close();
    }

    static bool IsSearching(Board board) => board is { IsWaiting: true, Terms.IsSearch: true };

    static void FillAndStart(Board board)
    {
        board.FillWithResidents();
        board.Start();
    }

    void Join(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "joinPublicBoardError", showsMessage: false);
        if (door.ReadTerms(Tables.Bets, request["playerType"].Int ?? 0) is not { } terms)
            return;
        void AnswerAgain(Board board, Player player) => session.Send("multipleBoardsJoinRequested", Doorway.SeatOf(player));
        // Whoever searches for the same terms again gets the seat already held as the answer, and
        // CanPay isn't asked.
        if (!door.IsFree(board => board.Terms == terms, AnswerAgain) || !door.CanPay(terms))
            return;

        var board = _hall.All.FirstOrDefault(board => IsSearching(board) && board.Terms == terms) ?? _hall.Open(terms);
        session.Send("boardJoined", Doorway.SeatOf(board.Seat(session.Account, door.Extras)));
        // Only the first player plans the wait. If that is 4.5 seconds and a second player comes
        // after 3, both wait the remaining 1.5.
        if (board.IsFull)
            board.Start();
        else if (board.Players.Count == 1)
            board.Plan(WaitForPeople.Seconds(_server, board), () => FillAndStart(board));
    }

    void EndSearch(Session session)
    {
        // A started board fails IsSearching, so its player keeps the seat when the line is lost.
        if (_hall.Of(session.Account) is { } board && IsSearching(board))
            Withdraw(board, board.PlayerOf(session.Account)!);
    }
}
