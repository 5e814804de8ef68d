namespace Game;

/// <summary>The ring round the face of the seat that has to act. Nothing is sent when it runs out: the server has its own clock.</summary>
public sealed class Timer(Zozigamecontroller board)
{
    /// <summary>The length of a step where the server names none, as in a board state.</summary>
    public const float usualSeconds = 10;

    const double warningSeconds = 3;
    const double blinkSeconds = .5;
    const double expiredFill = .04;

    double dividefactor;
    bool autoonSoundPlayed;

    /// <summary>Whose ring runs, if any does.</summary>
    public int? seat { get; private set; }

    /// <summary>Seconds left.</summary>
    public double totaltime { get; private set; }

    public void startTimer(int ringSeat, double secondsLeft, double fullLength)
    {
        resetTimer();
        seat = ringSeat;
        totaltime = secondsLeft;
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

    public void updateTimer(float seconds)
    {
        if (seat is not { } running)
            return;
        totaltime -= seconds;
        board.table.seat(running).timeLeft = Math.Max(0, totaltime / dividefactor);
        bool isOwn = running == board.ownSeat && board.isOwnTurn && !board.ownDice.autoOn;
        if (isOwn && totaltime <= warningSeconds)
            warn();
        if (totaltime / dividefactor > expiredFill)
            return;
        resetTimer();
        if (!isOwn)
            return;
        board.autoplay.enableAuto();
        Reconnecting.reconnecting!.awaitTakeOver();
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
