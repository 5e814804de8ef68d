using static Game.Eventsreciever;

namespace Game;

// The course of the game: its steps go to the replay, and board states replace it.
public sealed partial class EventListner
{
    /// <summary>The server gives every board a little more than this before the first turn's time begins.</summary>
    const double secondsToOpen = 5;

    DateTimeOffset lastRemoteEvent;

    /// <summary>How long the table had been silent before the last event.</summary>
    double silence;

    /// <summary>The board that was being opened when one of its events came, and its result if that was the event.</summary>
    (string boardId, Payload? result)? missed;

    /// <summary>Set from the start of a game until its board is up.</summary>
    Countdown? timeToOpen;

    static bool isOpeningBoard => !Scenemanager.onBoard && state.board.gameRuns;

    void onDiceRolled(Payload payload) => enqueue(Roll.read(payload));

    void onPawnMoved(Payload payload) => enqueue(Pawnmove.read(payload));

    void onTurnPassed(Payload payload) => enqueue(Turnpass.read(payload, lastRemoteEvent == GameLoop.Now ? silence : null));

    static void onGameEnded(Payload payload) => replay.receive(new Gameend(payload));

    /// <summary>A board state makes up for a step that can't be read, and for the start that a waiting room has missed.</summary>
    void enqueue(Eventsreciever? record)
    {
        if (lastRemoteEvent != GameLoop.Now)
            silence = (GameLoop.Now - lastRemoteEvent).TotalSeconds;
        lastRemoteEvent = GameLoop.Now;
        if (board.isRunning && record is not null)
            replay.receive(record);
        else
            watchdog.fetchBoardState();
    }

    static void onBoardStateSent(Payload payload) => applyBoardState(payload, isFull: true);

    static void onBoardStateLiteSent(Payload payload)
    {
        // The seats of a waiting room may have changed, and only a full state brings them.
        if (!state.board.gameStarted)
            watchdog.fetchBoardState();
        else if (watchdog.boardStatenotRecievedInTime)
            watchdog.increaseBoardStateLiteTimerForRefire();
        else
            applyBoardState(payload, isFull: false);
    }

    /// <summary>One that is of no use changes nothing, and a question that is out will be put again.</summary>
    static void applyBoardState(Payload payload, bool isFull)
    {
        if (Boardstate.read(payload) is not { } snapshot)
        {
            Log.Line("A board state was of no use and was left out.");
            return;
        }

        replay.removeEvenetFromListnerQueue();
        if (!board.isOver)
            Returninguser.returninguser!.setboardState(snapshot, isFull);
    }

    void noteMissedEvent(Payload _)
    {
        if (isOpeningBoard && missed?.boardId != state.board.boardId)
            missed = (state.board.boardId, null);
    }

    void keepEarlyResult(Payload result)
    {
        if (isOpeningBoard)
            missed = (state.board.boardId, result);
    }

    async Task catchUpWithOpening()
    {
        bool isLate = state.board.gameStarted && timeToOpen is { IsRunning: false };
        var early = missed?.boardId == state.board.boardId ? missed : null;
        timeToOpen = null;
        missed = null;
        if (early is null && !isLate)
            return;
        await board.NextFrame();
        if (early?.result is { } result)
            onGameEnded(result);
        else
            watchdog.fetchBoardState();
    }
}
