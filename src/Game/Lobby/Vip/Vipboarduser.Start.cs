namespace Game;

// The countdown of a full board, the host's early start, and the move into the game.
public sealed partial class Vipboarduser
{
    const double countdownSeconds = 10;
    const double lastSecondsToRemove = 2;
    const double lastSecondsToLeave = 1;

    /// <summary>None while the countdown idles.</summary>
    Countdown? countdown;

    Routine? gameStartRoutine;
    int? shownSeconds;

    public double gameStartTimer => countdown?.SecondsLeft ?? countdownSeconds;

    /// <summary>All that is missing is the server's start.</summary>
    public bool hasRunOut => gameStartTimer <= 0;

    /// <summary>The game runs at the server, though the countdown here may not have ended.</summary>
    public bool hasStarted => state.gameStarted || gameStartRoutine is { IsRunning: true };

    public bool mayLeave => gameStartTimer > lastSecondsToLeave && !hasStarted;

    public void resetTimer() => countdown = null;

    /// <summary>The game runs at the server, so only a countdown that is under way is waited for.</summary>
    public void gameStartWait(Payload payload)
    {
        state.removeLeaveBoardFromQueue();
        gameStartRoutine?.Stop();
        gameStartRoutine = Run(async () =>
        {
            await Until(() => countdown is not { IsRunning: true }, countdownSeconds);
            var board = instanceofvipboard;
            goToGame();
            Lobby.lobby.enterVipGame(payload, board);
        });
    }

    /// <summary>The room stays on the screen as it is, behind the lobby's cover, until the board scene is up.</summary>
    public void goToGame()
    {
        if (panel.isOpen)
            rooms.clearDataonGoingToGame();
        rooms.isGameStartFromVipSection = true;
        if (isBetBooked)
            state.users.stake.presumeBooked();
        state.removeLeaveBoardFromQueue();
        if (isLeaving)
            Viproomsuimanager.say(Lobby.tooLateToLeave);
        isLeaving = false;
        isLeavingHeldBack = false;
        isInDoubt = false;
        resetTimer();
    }

    /// <summary>The board did not open after all.</summary>
    public void comeBackFromGame()
    {
        rooms.isGameStartFromVipSection = false;
        forgetRoom();
    }

    public void onStartRefused()
    {
        if (instanceofvipboard is not { } board)
            return;
        resetTimer();
        enableGameStartTimer(board);
        Viproomsuimanager.say("The game could not be started");
    }

    void startGame()
    {
        if (hasRunOut)
            return;
        countdown = Countdown.Of(0);
        state.sendAnew("startGame");
    }

    void enableGameStartTimer(MyListItemModelViprooms board)
    {
        if (board.status == Boardstate.running)
            countdown = Countdown.Of(0);
        else if (board.isFull)
            countdown ??= Countdown.Of(countdownSeconds);
        else
            resetTimer();
    }

    void updateCountdown()
    {
        if (shownSeconds == countdown?.WholeSecondsLeft)
            return;
        shownSeconds = countdown?.WholeSecondsLeft;
        if (instanceofvipboard is not null && panel.isInUse)
            view.showCountdown(shownSeconds);
    }
}
