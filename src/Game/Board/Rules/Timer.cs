namespace Game;

/// <summary>The ring round the face of the seat that has to act. Nothing is sent when it runs out: the server has its own clock.</summary>
public sealed class Timer(Zozigamecontroller board)
{
    const double warningSeconds = 3;
    const double blinkSeconds = .5;
    const double expiredFill = .04;

    Countdown end;
    double dividefactor;
    bool autoonSoundPlayed;

    /// <summary>The server may well wait for longer, so it is asked before the player is warned or locked.</summary>
    bool isGuess;

    /// <summary>Whose ring runs, if any does.</summary>
    public int? seat { get; private set; }

    /// <summary>Seconds left. They pass by the clock, for a short sleep gives no frames.</summary>
    public double totaltime => end.SecondsLeft;

    static Reconnecting watchdog => Reconnecting.reconnecting!;

    public void startTimer(int ringSeat, double secondsLeft, double fullLength, bool isGuessed = false)
    {
        resetTimer();
        seat = ringSeat;
        end = Countdown.Of(secondsLeft);
        isGuess = isGuessed;
        dividefactor = fullLength;
        board.table.seat(ringSeat).timeLeft = totaltime / dividefactor;
    }

    public void resetTimer()
    {
        if (seat is { } running)
        {
            board.table.seat(running).timeLeft = null;
            board.table.seat(running).isRingLit = false;
        }

        seat = null;
        autoonSoundPlayed = false;
    }

    public void updateTimer()
    {
        if (seat is not { } running)
            return;
        board.table.seat(running).timeLeft = totaltime / dividefactor;
        bool isOwn = running == board.ownSeat && board.isOwnTurn && !board.ownDice.autoOn;
        if (isOwn && isGuess && totaltime <= warningSeconds)
            watchdog.fetchBoardState();

        // The answer to an open question brings a new ring, if the server still waits.
        bool endsOwnTime = isOwn && !watchdog.isfetchingBoardState;
        if (endsOwnTime && totaltime <= warningSeconds)
            warn();
        if (totaltime / dividefactor > expiredFill)
            return;
        resetTimer();
        if (!endsOwnTime)
            return;
        board.autoplay.enableAuto();
        watchdog.awaitTakeOver();
    }

    /// <summary>The ring blinks too, for a player who has the sound off.</summary>
    void warn()
    {
        board.table.seat(board.ownSeat).isRingLit = (warningSeconds - totaltime) % blinkSeconds < blinkSeconds / 2;
        if (!autoonSoundPlayed)
            Sounds.sounds.playAutioOnSound();
        autoonSoundPlayed = true;
    }
}
