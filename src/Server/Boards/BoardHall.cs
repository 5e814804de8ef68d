using System.Text.Json.Nodes;

namespace Server;

/// <summary>All open boards, and who sits at which.</summary>
public sealed partial class BoardHall
{
    const int IdLength = 8;
    const int FirstCode = 100_000;
    const int CodesEnd = 1_000_000;

    readonly GameServer _server;
    readonly List<Board> _boards;
    readonly Dictionary<Account, Board> _boardOf = [];

    /// <summary>By address, since one who guesses codes can have many accounts.</summary>
    readonly Allowance _wrongCodes;

    /// <summary>By account. Below it nobody is kept out because of somebody else at their address.</summary>
    readonly Allowance _ownWrongCodes;

    /// <summary>By account. Nobody looks for a game and leaves it again that often.</summary>
    readonly Allowance _seatings;

    /// <summary>By account and by address. A few searches that are given up as their game begins are a slow line.</summary>
    readonly Allowance _withdrawals;

    internal BoardHall(GameServer server)
    {
        _server = server;
        _wrongCodes = new(server.Time, times: 20, seconds: 60);
        _ownWrongCodes = new(server.Time, times: 3, seconds: 3600);
        _seatings = new(server.Time, times: 20, seconds: 20);
        _withdrawals = new(server.Time, times: 5, seconds: 3600);
        _boards = Board.LoadAll(server, this);
        foreach (var board in _boards)
        {
            foreach (var player in board.Players.Where(player => player is { IsPerson: true, IsSettled: false }))
                _boardOf[player.Account] = board;
        }

        Listen();
    }

    public event Action<Board>? Started;

    /// <summary>A pawn has been seen to land on another: who moved it, and whose pawn goes home.</summary>
    public event Action<Board, Player, Player>? Captured;

    /// <summary>After "userLeft", before or after the start. A board that has no person left closes right after this.</summary>
    public event Action<Board, Player>? Left;

    /// <summary>A person who sits at a board has signed in again.</summary>
    public event Action<Board, Player>? Returned;

    /// <summary>A client asks where its player sits, and that is a public board which is still filling.</summary>
    public event Action<Board, Player>? SoughtWhileFilling;

    /// <summary>
    /// A person's game is counted: their place from 0, which partners share, or none for a leaver.
    /// What a listener books is saved together with the prize.
    /// </summary>
    public event Action<Board, Player, int?>? Settled;

    public event Action<Board>? Closed;

    /// <summary>Nobody can sit down during maintenance.</summary>
    internal bool IsShut => _server.Deployment.IsInMaintenance;

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<Board> All => [.. _boards];

    /// <summary>The board whose events a person hears: they wait there, play, or watch after finishing early.</summary>
    public Board? Of(Account account) => _boardOf.GetValueOrDefault(account);

    /// <summary>The board on which a person has a bet. While there is one they can't sit down at another.</summary>
    public Board? StakeOf(Account account) => Of(account) is { } board && board.PlayerOf(account) is { IsSettled: false } ? board : null;

    /// <summary>Goes with the account's balance, which lacks the bet of this board.</summary>
    public JsonObject BookedStake(Account account) => new() { ["boardId"] = Of(account)?.Id ?? "" };

    public HashSet<Account> SeatedAccounts() => [.. _boards.SelectMany(board => board.Players).Select(player => player.Account)];

    public Board? WithCode(int? code) => code > 0 ? _boards.Find(board => board.Code == code) : null;

    /// <summary>If not, a right code is refused like a wrong one.</summary>
    public bool MayTryCode(Session session, bool isRight)
    {
        var (caller, account) = (session.Caller, session.Account.Id);
        if (isRight)
            return !_wrongCodes.IsUsedUp(caller) || !_ownWrongCodes.IsUsedUp(account);
        bool mayOfAddress = _wrongCodes.TryUse(caller);
        return _ownWrongCodes.TryUse(account) || mayOfAddress;
    }

    public bool MaySitDown(Account account) => !_seatings.IsUsedUp(account.Id);

    /// <summary>Or one player could keep all others from playing, and never lose a bet.</summary>
    internal bool MayWithdraw(Account account)
    {
        string? caller = _server.Main.SessionOf(account.Id)?.Caller;
        return !_withdrawals.IsUsedUp(caller) && _withdrawals.TryUse(account.Id) && _withdrawals.TryUse(caller);
    }

    /// <summary>An empty board. It closes by itself when its last person leaves.</summary>
    public Board Open(BoardTerms terms)
    {
        string id;
        int code;
        do
        {
            id = _server.Chance.GetHexString(IdLength, lowercase: true);
            code = terms.IsSearch ? 0 : _server.Chance.Next(FirstCode, CodesEnd);
        }
        while (WithCode(code) is not null || _boards.Any(board => board.Id == id));
        _boards.Add(new Board(_server, this, id, code, terms));
        return _boards[^1];
    }

    /// <summary>Pays a chest for every twentieth capture.</summary>
    public void CountCaptures(Account account, int count)
    {
        int chests = (account.Stats.PawnsKilled % Tables.CapturesForChest + count) / Tables.CapturesForChest;
        account.Stats.PawnsKilled += count;
        _server.Wallets.Book(account, Reasons.Play, give: [Reward.Chests(chests)]);
    }

    /// <summary>Clients that are sent away leave their boards, and nobody is to lose a bet by that.</summary>
    internal void CallOffAll() => _server.ForEach(All, board => board.Close());

    internal void Enter(Account account, Board board)
    {
        Dismiss(account);
        _seatings.TryUse(account.Id);
        _boardOf[account] = board;
    }

    internal void Exit(Account account, Board board)
    {
        if (Of(account) == board)
            _boardOf.Remove(account);
    }

    internal void Remove(Board board)
    {
        _boards.Remove(board);
        foreach (var player in board.Players)
            Exit(player.Account, board);
        _server.Tell(Closed, listener => listener(board));
    }

    internal void OnStarted(Board board) => _server.Tell(Started, listener => listener(board));

    internal void OnCaptured(Board board, Player mover, Player victim) => _server.Tell(Captured, listener => listener(board, mover, victim));

    internal void OnSettled(Board board, Player player, int? place) => _server.Tell(Settled, listener => listener(board, player, place));

    internal void OnLeft(Board board, Player player) => _server.Tell(Left, listener => listener(board, player));

    /// <summary>Lets somebody go whose own game is decided.</summary>
    void Dismiss(Account account)
    {
        if (Of(account) is { } board && board.PlayerOf(account) is { IsSettled: true } player)
            board.Release(player);
    }
}
