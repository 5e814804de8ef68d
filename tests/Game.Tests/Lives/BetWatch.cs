namespace Game.Tests;

/// <summary>Follows each bet from the wallet to its game, and looks whether the player knows how that ended.</summary>
sealed class BetWatch(Life life)
{
    /// <summary>Each is shown to who comes too late.</summary>
    static readonly string[] WordsOfAnEnd =
    [
        "The game that you had searched for is over. You won it!",
        "The game that you had searched for is over. You did not win it.",
        "Your game ended while you were away. You won it!",
        "Your game ended while you were away. You did not win it.",
    ];

    readonly List<Server.Board> _unheard = [];

    /// <summary>Where the player has seen the result, or has left by the key on the board.</summary>
    readonly HashSet<string> _known = [];
    Server.Board? _board;
    string _shownBoard = "";
    EventEmiter? _leaveRequest;
    long _returned;

    /// <summary>A game that was played with the player's bet and without the player, who reads of it in the lobby.</summary>
    public string? UnheardGame =>
        Scenemanager.inLobby && _unheard is [var board, ..] ? $"{board.Terms.Bet} coins were played at {board.Id}, and the player knows nothing of it." : null;

    public string? MissedGame => _board is { IsStarted: true, IsOver: false } && !IsAt(_board) && !Adstep.isOnScreen
        ? $"The game runs at {_board.Id}."
        : null;

    /// <summary>A waiting room that the lobby doesn't lead to, or a running game that the server doesn't know.</summary>
    public string? UnseenSeat
    {
        get
        {
            if (_board is { IsStarted: false } && Scenemanager.inLobby && Lobby.lobby.attempt is null)
                return $"A seat is kept at {_board.Id}.";
            bool isForgotten = life.Account is { } account && life.Game.World.Server.Boards.Of(account) is null;
            return isForgotten && Scenemanager.onBoard && State.board.gameRuns && !State.board.gameEndDispalyed ? $"The game at {State.board.boardId} is over." : null;
        }
    }

    public void Watch()
    {
        if (life.Account is not { } account)
            return;
        var board = life.Game.World.Server.Boards.StakeOf(account);
        if (board?.Id != _board?.Id)
            NoteEnd(account);
        _board = board;
        bool isLeaving = State.leaveRequest is { } request && request != _leaveRequest;
        if (isLeaving || State.board.gameEndDispalyed)
            _known.Add(_shownBoard);
        _leaveRequest = State.leaveRequest;
        _shownBoard = Scenemanager.onBoard ? State.board.boardId : "";
        _unheard.RemoveAll(played => _known.Contains(played.Id));
        if (_unheard.Count > 0 && WordsOfAnEnd.Any(life.Game.Sees))
            _unheard.Clear();
    }

    /// <summary>Of the bet that lay at a board until now.</summary>
    void NoteEnd(Server.Account account)
    {
        long returned = life.Game.World.Server.Ledger.Sum(account, Rewarditem.coins, Server.Reasons.BetBack);
        if (_board is { Terms.Bet: > 0 } && returned == _returned)
            _unheard.Add(_board);
        _returned = returned;
    }

    static bool IsAt(Server.Board board) => Scenemanager.onBoard && State.board.boardId == board.Id;
}
