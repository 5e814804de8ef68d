using static Game.Eventsreciever;

namespace Game;

/// <summary>
/// Replays what the server reports, one record at a time in the order of arrival. When records pile up it hurries,
/// and when there are too many it asks for the board state instead. It begins and ends with the board.
/// </summary>
public sealed class Listnerqueue(Zozigamecontroller board) : Component
{
    const int mostRecords = 4;

    public static Listnerqueue? listnerqueue { get; private set; }

    /// <summary>The head is the one that is being shown.</summary>
    readonly List<Eventsreciever> listnerqueueList = [];

    Routine? executor;

    public bool isIdle => listnerqueueList.Count == 0;

    public bool holdsResult => listnerqueueList.Exists(record => record is Gameend);

    static Reconnecting watchdog => Reconnecting.reconnecting!;

    static EventManager steps => EventManager.instance!;

    public void receive(Eventsreciever record)
    {
        if (record is not Gameend && checkHowManyEvenetExistInQuue())
            return;
        listnerqueueList.Add(record);

        // The result needs none of the events that a pause has dropped.
        if (state.board.isPaused && record is Gameend)
            removeEvenetFromListnerQueue();
        else if (executor is not { IsRunning: true })
            executor = Run(executListnerEvenetsQueue);
    }

    /// <summary>Drops what waits, but never the game's result: no board state could bring that back.</summary>
    public void removeEvenetFromListnerQueue()
    {
        var end = listnerqueueList.OfType<Gameend>().FirstOrDefault();
        executor?.Stop();
        listnerqueueList.Clear();
        if (end is not null)
            steps.gameEnded(end.result);
    }

    protected override void Created() => listnerqueue = this;

    protected override void Destroyed() => listnerqueue = null;

    bool checkHowManyEvenetExistInQuue()
    {
        if (listnerqueueList.Count < mostRecords)
            return false;
        watchdog.pause();
        return true;
    }

    async Task executListnerEvenetsQueue()
    {
        while (listnerqueueList is [var head, ..])
        {
            await Until(() => !board.pawns.Any(pawn => pawn.isMoving));
            try
            {
                if (!board.isOver)
                    await replay(head);
            }
            catch (Exception fault)
            {
                // A record that failed must not hold back those behind it.
                Log.Fault(fault);
                watchdog.fetchBoardState();
            }

            if (listnerqueueList.Count > 0)
                listnerqueueList.RemoveAt(0);
        }
    }

    /// <summary>A roll is hurried by anything that waits behind it; a move only by another move, or while the board catches up.</summary>
    bool doAnimateOrNot(Eventsreciever record) => record is Pawnmove
        ? !watchdog.wasinBackground && listnerqueueList.OfType<Pawnmove>().Count() == 1
        : listnerqueueList.Count == 1;

    async Task replay(Eventsreciever record)
    {
        switch (record)
        {
            case Roll roll:
                await steps.rolldiceEvent(roll, doAnimateOrNot(roll));
                break;
            case Pawnmove move:
                await steps.movepawnforOthers(move, doAnimateOrNot(move));
                break;
            case Turnpass pass:
                steps.turnPassForListnerInOrder(pass);
                break;
            case Gameend end:
                steps.gameEnded(end.result);
                break;
        }
    }
}
