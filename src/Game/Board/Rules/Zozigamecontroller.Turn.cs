using Rules;

namespace Game;

// The flow of a turn. The server passes it; within it, the client of the seat on turn knows what is due.
public sealed partial class Zozigamecontroller
{
    /// <summary>What the player may do at this moment; null while the player can only wait.</summary>
    public Due? offered { get; private set; }

    public bool isOwnTurn => isRunning && turn.Seat == ownSeat;

    bool playsByHand => isOwnTurn && !ownDice.lockState && !ownDice.autoOn && !autoplay.serverPlaying && !state.board.isPaused;

    /// <summary>A turn begins.</summary>
    public void enableotherplayerTurn(int seat)
    {
        if (seat != ownSeat || !offerWhatIsDue())
            return;
        Sounds.sounds.playturnSound();
        table.nudge();
    }

    /// <summary>Nothing of a turn stays on the table.</summary>
    public void resetplayerProperties()
    {
        overtake();
        timer.resetTimer();
        foreach (var dice in dicecontrollerRefrences)
            dice.resetDice();
    }

    /// <summary>The own value is shown: it counts from now on.</summary>
    public void checkuserdiceNumber(int value, bool isUndo)
    {
        take(position, isUndo ? turn.AfterUndo(position, value) : turn.AfterRoll(position, value));
        if (value == Dice.Six)
            manageNumberofSixAlowed();
        else
            offerWhatIsDue();
    }

    /// <summary>The one roll that a capture or a pawn at home has earned.</summary>
    public void giveanotherRollToPlayer(bool nudges = true)
    {
        if (!offerWhatIsDue())
            return;
        Sounds.sounds.playturnSound();
        if (nudges)
            table.nudge();
    }

    /// <summary>Opens the dice or lights the pawns that can move, with a full ring unless one is to go on.</summary>
    public bool offerWhatIsDue(bool restartsTimer = true)
    {
        if (!playsByHand || turn.Due == Due.Pass)
            return false;
        offered = turn.Due;
        table.tellDue(turn);
        if (offered == Due.Roll)
            offerRoll();
        else
            enablepawnsEffect();
        if (restartsTimer)
            enableTimer(ownSeat);
        return true;
    }

    /// <summary>Takes dice, pawns and undo from the player, and stops the own ring.</summary>
    public void disablePlayerEveryMove()
    {
        offered = null;
        disablepawnsEffect();
        ownDice.disapleDice();
        ownDice.resetUndoData();
        stopTimer(ownSeat);
    }

    public void enableTimer(int seat, double? secondsLeft = null, bool isGuessed = false) =>
        timer.startTimer(seat, secondsLeft ?? state.board.timetorollDice, state.board.timetorollDice, isGuessed);

    public void stopTimer(int seat)
    {
        if (timer.seat == seat)
            timer.resetTimer();
    }

    /// <summary>Rolls, moves and requests that still wait to be sent are stale. An undo that never left costs nothing.</summary>
    public void dropOwnSteps()
    {
        ownDice.takeBackUnsentUndo();
        state.removepawnMoveDiceRollLeaveBoardAndUpdateAutoFromExecutionQueue();
    }

    /// <summary>A six rolls again; a third one ends the turn.</summary>
    void manageNumberofSixAlowed()
    {
        if (!turn.IsThirdSix)
            offerWhatIsDue();
        tellSixRolled(ownSeat);
    }

    void offerRoll()
    {
        ownDice.rolldiceAgain();
        table.leadKeysToDie();
    }

    void checkForFreeSixFace() => table.seat(ownSeat).die.restsOnSix = state.userHaveFreeSix;

    void enablepawnsEffect() => table.offer([.. pawns.Where(pawn => pawn.canMove).Select(pawn => pawn.id)]);

    void disablepawnsEffect() => table.offer([]);
}
