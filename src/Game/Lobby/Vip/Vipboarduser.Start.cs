namespace Game;

// The countdown of a full board, the host's early start, and the move into the game.
public sealed partial class Vipboarduser
{
    const double longestCountdown = 10;
    const double lastSecondsToRemove = 2;
    const double lastSecondsToLeave = 1;

    Routine? gameStartRoutine;
    int? shownSeconds;

    public double gameStartTimer => stay?.secondsToStart ?? longestCountdown;

    public bool hasRunOut => stay is { hasRunOut: true };

    /// <summary>The game runs at the server, though the countdown here may not have ended.</summary>
    public bool hasStarted => state.board.gameStarted || gameStartRoutine is { IsRunning: true };

    public bool mayLeave => gameStartTimer > lastSecondsToLeave && !hasStarted;

    /// <summary>The game runs at the server, so only a countdown that is under way is waited for.</summary>
    public void gameStartWait(Payload payload)
    {
        state.removeLeaveBoardFromQueue();
        gameStartRoutine?.Stop();
        gameStartRoutine = Lobby.lobby.attempt!.Run(async () =>
        {
            await Until(() => stay?.countdown is not { IsRunning: true }, longestCountdown);
            goToGame();
            Lobby.lobby.enterVipGame(payload);
        });
    }

    /// <summary>The room stays on the screen as it is, behind the lobby's cover, until the board scene is up.</summary>
    public void goToGame()
    {
        if (panel.isOpen)
            rooms.leaveVipBoardsSection();
        state.removeLeaveBoardFromQueue();
        if (stay is { leaving: not Vipleaving.no })
            Viproomsuimanager.say(Leaveboard.tooLateToLeave);
        Lobby.lobby.attempt?.goToVipGame();
    }

    public void onStartRefused()
    {
        if (stay is not { board: not null } room)
            return;
        room.countdown = null;
        room.countDown();
        Viproomsuimanager.say("The game could not be started");
    }

    void startGame()
    {
        if (stay is not { hasRunOut: false } room)
            return;
        room.countdown = Countdown.Of(0);
        state.sendAnew("startGame");
    }

    void updateCountdown()
    {
        int? seconds = stay?.countdown?.WholeSecondsLeft;
        if (shownSeconds == seconds)
            return;
        shownSeconds = seconds;
        if (instanceofvipboard is not null && panel.isInUse)
            view.showCountdown(seconds);
    }
}
