namespace Game;

/// <summary>What surrounds a board handler. Each acts on the board only.</summary>
[Flags]
public enum Guards
{
    none = 0,

    /// <summary>Any word from the table shows that the game exists: the join-and-leave watchdog is disarmed.</summary>
    join = 1,

    /// <summary>The event is stale while a board state is awaited.</summary>
    skipWhilePaused = 2,

    /// <summary>The silence watchdog hears of the event, also when its work was skipped.</summary>
    heard = 4,

    /// <summary>The event is about the player's account, and no less true if it was written before they came to this board.</summary>
    anyBoard = 8,

    usual = join | skipWhilePaused | heard,
}

/// <summary>The hub of the board's events. It outlives the board, because a game goes on while its scene is still being opened.</summary>
public sealed partial class EventListner : Component
{
    public static EventListner eventListner { get; private set; } = null!;

    /// <summary>The analytics of a game's start are the lobby's until a board has been open.</summary>
    bool hasSeenBoard;

    (string name, Action<Payload> handler, Guards guards)[] boardEvents =>
    [
        ("rollDiceError", onRollDiceError, Guards.none),
        ("undoSuccess", onUndoSuccess, Guards.none),
        ("diceRolled", onDiceRolled, Guards.usual),
        ("turnPassed", onTurnPassed, Guards.usual),
        ("boardStateSent", onBoardStateSent, Guards.join),
        ("pawnMoved", onPawnMoved, Guards.usual),
        ("movePawnError", onMovePawnError, Guards.none),
        ("gameEnded", onGameEnded, Guards.join),
        ("userLeft", onUserLeft, Guards.join | Guards.heard),
        ("boardTotalPlayers", onBoardTotalPlayers, Guards.usual),
        ("gameStarted", onGameStarted, Guards.usual),
        ("notInGame", _ => processNotInGame(), Guards.join),
        ("disconnectClientSocket", onDisconnectClientSocket, Guards.join),
        ("pawnKilled", onPawnKilled, Guards.usual),
        ("messageSent", onMessageSent, Guards.usual),
        ("emojiSent", onEmojiSent, Guards.usual),
        ("giftSent", onGiftSent, Guards.usual),
        ("sendGiftError", tellGiftRefusal, Guards.join | Guards.heard),
        ("undoError", onUndoError, Guards.usual),
        ("startGameError", onStartGameError, Guards.join | Guards.heard),
        ("boardStateLiteSent", onBoardStateLiteSent, Guards.join),
        ("leaveBoardError", onLeaveBoardError, Guards.heard),
        ("autoPlayUpdated", onAutoPlayUpdated, Guards.none),
        ("updateAutoPlayError", onUpdateAutoPlayError, Guards.join),
    ];

    static Zozigamecontroller board => Zozigamecontroller.luocontroller!;

    static Listnerqueue replay => Listnerqueue.listnerqueue!;

    static Reconnecting watchdog => Reconnecting.reconnecting!;

    internal static void create() => eventListner = GameLoop.AddForRun(new EventListner());

    /// <summary>The game's share of the board scene. It stands before the first frame, so no event finds it half built.</summary>
    public static void openBoard()
    {
        var player = GameLoop.Add(new Socketioplayer());
        var game = GameLoop.Add(new Zozigamecontroller());
        GameLoop.Add(new EventManager(game));
        GameLoop.Add(new Listnerqueue(game));
        var restore = GameLoop.Add(new Returninguser(game));
        GameLoop.Add(new Linewatch(GameLoop.Add(new Reconnecting(game))));
        if (state.board.rejoinedBoard is { } snapshot)
            restore.checkforreturningPlayer(snapshot);
        else if (state.board.gameStarted)
            player.startGame();
        eventListner.hasSeenBoard = true;
        game.Run(eventListner.catchUpWithOpening);
        game.Run(() => Checkforupdates.watchForUnannouncedMaintenance(game, onUnannouncedMaintenance));
    }

    /// <summary>Adds rows to the table for as long as their owner lives.</summary>
    public void listen(Component owner, (string name, Action<Payload> handler, Guards guards)[] rows) =>
        connection.listen(owner, [.. rows.Select(row => (row.name, guarded(row.handler, row.guards)))]);

    protected override void Created()
    {
        listenGameEvent();
        Signals.authenticated.Listen(this, notInGame =>
        {
            if (notInGame && Scenemanager.onBoard)
                processNotInGame();
        });
    }

    void listenGameEvent()
    {
        listen(this, boardEvents);

        // These count off the board too.
        connection.listen(this,
        [
            ("gameStarted", noteStart),
            ("diceRolled", noteMissedEvent),
            ("pawnMoved", noteMissedEvent),
            ("turnPassed", noteMissedEvent),
            ("userLeft", noteMissedEvent),
            ("gameEnded", keepEarlyResult),
            ("sendGiftError", onSendGiftError),
        ]);
    }

    static Action<Payload> guarded(Action<Payload> handler, Guards guards) => payload =>
    {
        bool isOfThisBoard = guards.HasFlag(Guards.anyBoard) || !state.hearsOfEarlierSeat;
        if (Reconnecting.reconnecting is not { } watching || !isOfThisBoard)
            return;
        if (guards.HasFlag(Guards.join))
            watching.resetJoinAndLeaveTimer();
        if (!guards.HasFlag(Guards.skipWhilePaused) || !state.board.isPaused)
            Log.Guard(() => handler(payload));
        if (guards.HasFlag(Guards.heard))
            watching.stopRemoteEventWaitTimer();
    };

    void noteStart(Payload _)
    {
        timeToOpen = Countdown.Of(secondsToOpen);
        if (hasSeenBoard)
            connection.CallFireBase("Total_Games_Started");
    }
}
