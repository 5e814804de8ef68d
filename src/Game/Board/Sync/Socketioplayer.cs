namespace Game;

/// <summary>The own seat, and the first turn of a game, which no message announces.</summary>
public sealed class Socketioplayer : Component
{
    const double secondsUntilFirstTurn = 1;

    public static Socketioplayer? instance { get; private set; }

    /// <summary>Kept here because the shared state is reset for the lobby while the board is still up.</summary>
    public int playerId { get; private set; }

    public static int findSmallestId() => state.board.locationIds.DefaultIfEmpty().Min();

    public void determinId() => playerId = state.board.locationId;

    /// <summary>Only for a fresh start: after a board state the seat on turn is the one it names.</summary>
    public void determinTurn()
    {
        var board = Zozigamecontroller.luocontroller!;
        state.board.takeStatus(Boardstate.running);
        board.setUp();
        if (board.isOwnTurn)
            board.later(secondsUntilFirstTurn, () => board.enableotherplayerTurn(playerId));
        else
            board.enableTimer(board.playerturnNumber);
        Reconnecting.reconnecting!.awaitFirstTurn();
    }

    /// <summary>A board that opens with its game started already.</summary>
    public void startGame()
    {
        determinTurn();
        if (state.board.isPrivate || state.board.isTeam)
            Reconnecting.reconnecting!.startJoinLeaveTimer();
    }

    protected override void Created()
    {
        instance = this;
        determinId();
    }

    protected override void Destroyed() => instance = null;
}
