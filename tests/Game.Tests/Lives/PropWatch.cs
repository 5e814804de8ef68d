namespace Game.Tests;

/// <summary>Follows each free undo that an ad has earned to the game that takes it along.</summary>
sealed class PropWatch(Life life)
{
    /// <summary>The boards that have begun with the player, by their id. After a restart of the server they and their accounts are other objects.</summary>
    readonly Dictionary<string, Server.Board> _boards = [];

    GameLoop? _program;
    bool _hasSeenAd, _hadUndo;
    int _earned;

    public string? Lost
    {
        get
        {
            if (life.Account is not { } account || !Connection.isLobbyLoaded || Adstep.isOnScreen)
                return null;
            int taken = _boards.Values.SelectMany(board => board.Players)
                .Count(player => player.Account.Id == account.Id && player is { HasWithdrawn: false, Extras.FreeUndo: true });
            int held = State.extras.free.hasUndo ? 1 : 0;
            return _earned == taken + held ? null : $"{_earned} free undos were earned, {taken} taken to a game, and {held} kept for the next.";
        }
    }

    /// <summary>What the table offers, against the server's board.</summary>
    public string? DifferentAtBoard
    {
        get
        {
            if (!Scenemanager.onBoard || life.Account is not { } account || life.Game.World.Server.Boards.StakeOf(account) is not { IsStarted: true } board)
                return null;
            var player = board.PlayerOf(account)!;
            var (here, there) = ((State.userHaveFreeSix, State.board.undoCounterInGame), (player.HasFreeSix, player.UndoCount));
            return here == there ? null : $"Free six and undos are {here} here, and {there} at the server.";
        }
    }

    public void Watch()
    {
        if (life.Account is { } account && life.Game.World.Server.Boards.Of(account) is { IsStarted: true } board)
            _boards[board.Id] = board;

        // A program that starts anew only remembers what it has earned.
        _hasSeenAd = (_hasSeenAd && _program == GameLoop.Current) || Adstep.isOnScreen;
        _program = GameLoop.Current;
        if (State.extras.free.hasUndo && !_hadUndo && _hasSeenAd)
            _earned++;
        _hadUndo = State.extras.free.hasUndo;
    }
}
