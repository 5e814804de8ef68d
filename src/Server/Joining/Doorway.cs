using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>
/// One request to sit down at a board, and the checks that every kind shares. Clients repeat such a request until they hear an
/// answer, so a request for the board at which the player already sits is answered again and changes nothing.
/// </summary>
/// <param name="errorEvent">The event that refuses this kind of request.</param>
/// <param name="showsMessage">Whether a client shows the text of that event. If not, the reason goes on its error panel.</param>
public sealed class Doorway(BoardHall hall, Session session, Payload request, string errorEvent, bool showsMessage)
{
    public const string AlreadyInGame = "Already In Game";
    public const string NotEnoughCoins = "Not Enough Coins";
    public const string NotOffered = "This game is not offered";
    public const string WrongCode = "No game has this code";
    public const string TooManyCodes = "Too many wrong codes. Try again in a minute";
    public const string NoSeatLeft = "This game is full";
    public const string AlreadyStarted = "This game has already started";

    public Extras Extras => Extras.Read(request);

    /// <summary>The board whose code was typed.</summary>
    public Board? Named => hall.WithCode(request["code"].Int);

    public static JsonObject SeatOf(Player player) => new() { ["locationId"] = player.Seat };

    public static JsonObject Created(Board board, Player host) =>
        new() { ["locationId"] = host.Seat, ["code"] = board.Code, ["boardId"] = board.Id };

    /// <summary>The mode and the bet of the request; null, and refused, unless both are on offer.</summary>
    public BoardTerms? ReadTerms(IEnumerable<int> bets, int seatCount)
    {
        bool isTable = seatCount is >= 2 and <= Seats.Count;
        if (isTable && Modes.Parse(request["modeType"].Text) is { } mode && request["betAmount"].Int is { } bet && bets.Contains(bet))
            return new(mode, bet, seatCount);
        Refuse(NotOffered);
        return null;
    }

    /// <summary>Whether the player may sit down and sits nowhere yet. If not, they have had their answer.</summary>
    /// <param name="isAskedFor">Whether the board at which they sit is the one that this request asks for.</param>
    /// <param name="answerAgain">The answer to such a repeat while that board waits.</param>
    public bool IsFree(Func<Board, bool> isAskedFor, Action<Board, Player> answerAgain) =>
        HasNoSeat(isAskedFor, answerAgain) && Check(hall.MaySitDown(session.Account), Allowance.TooManyTries);

    /// <summary>Whether the code names a board of the kind asked for. After too many wrong ones, a right one is refused alike.</summary>
    public bool HasRightCode([NotNullWhen(true)] Board? named, Func<Board, bool> isOfKind)
    {
        bool isRight = named is not null && isOfKind(named);
        return Check(hall.MayTryCode(session, isRight), TooManyCodes) && Check(isRight, WrongCode);
    }

    public bool CanPay(BoardTerms terms) => Check(session.Account.Coins >= terms.Bet, NotEnoughCoins);

    /// <summary>Whether the board waits, has a seat that is free or has a stand-in on it, and is not too dear.</summary>
    public bool MayEnter(Board board) =>
        Check(board.IsWaiting, AlreadyStarted)
        && Check(board.HasRoom, NoSeatLeft)
        && CanPay(board.Terms);

    public bool Check(bool holds, string refusal)
    {
        if (!holds)
            Refuse(refusal);
        return holds;
    }

    public void Refuse(string message)
    {
        session.Send(errorEvent, new() { ["message"] = message });
        if (!showsMessage)
            session.ShowError(message, refusal: errorEvent);
    }

    bool HasNoSeat(Func<Board, bool> isAskedFor, Action<Board, Player> answerAgain)
    {
        // In maintenance the sender has been sent away, and would not stay for a game that takes their bet.
        if (hall.StakeOf(session.Account) is not { } board)
            return !hall.IsShut;
        var player = board.PlayerOf(session.Account)!;
        if (isAskedFor(board) && board.IsWaiting)
            answerAgain(board, player);
        else if (isAskedFor(board))
            RepeatStart(board, player);
        else if (board is { IsWaiting: true, Terms.IsSearch: true })
            PublicBoards.Withdraw(board, player);
        else
            SendBack(board);
        return hall.StakeOf(session.Account) is null;
    }

    void SendBack(Board board)
    {
        session.Send(errorEvent, new() { ["message"] = AlreadyInGame });
        hall.LeadBack(session, board);
    }

    void RepeatStart(Board board, Player player)
    {
        if (!board.IsUntouched || board.Terms.IsPrivate)
        {
            hall.LeadBack(session, board);
            return;
        }

        if (board.Terms.IsSearch)
            session.Send("boardJoined", SeatOf(player));
        session.Send("gameStarted", board.Started(session));
    }
}
