using Rules;

namespace Game;

/// <summary>One seat's dice. The own value is drawn here, but shown and counted only once the server has acknowledged it.</summary>
public sealed partial class Dicecontroller(Zozigamecontroller board, int seat)
{
    public const double diceRollTime = .4;

    /// <summary>The own roll that is on its way to the server.</summary>
    EventEmiter? sentRoll;

    bool isConfirmed;

    public bool isRolling => sentRoll is not null;

    /// <summary>The seat has no more turns.</summary>
    public bool lockState =>
        !state.board.locationIds.Contains(seat)
        || board.userleftlist.Contains(seat)
        || (!board.position.IsTeam && board.position.HasFinished(seat));

    public void rollDice()
    {
        if (seat != board.ownSeat || board.offered != Due.Roll)
            return;
        int value = Dice.Roll(Device.Chance, board.totalsixallowed, board.playerdicenumbers.Count, state.userHaveFreeSix);
        undonumbersRecord.Clear();
        roll(value, isUndo: false);
    }

    /// <summary>An undo's value waits for "undoSuccess" instead.</summary>
    public void onRollAcknowledged(EventEmiter acknowledged)
    {
        state.userHaveFreeSix = false;
        if (acknowledged != sentRoll)
            return;
        if (acknowledged == unconfirmedUndo)
            awaitUndoSuccess();
        else
            isConfirmed = true;
    }

    /// <summary>No answer to the roll that is under way will show its value any more.</summary>
    public void forgetRoll()
    {
        sentRoll = null;
        isConfirmed = false;
    }

    /// <summary>After a six the dice keeps showing it.</summary>
    public void rolldiceAgain()
    {
        die.canRoll = true;
        die.hint = true;
    }

    public void disapleDice()
    {
        die.canRoll = false;
        die.hint = false;
    }

    public void resetDice()
    {
        disapleDice();
        die.rest();
        showSmallDices(default);
        undonumbersRecord.Clear();
    }

    void roll(int value, bool isUndo)
    {
        board.disablePlayerEveryMove();
        playdicerollAnimation();
        dicerollEmit(value, isUndo);
        board.during(async () =>
        {
            await board.Seconds(diceRollTime);
            await board.Until(() => isConfirmed);
            await enableEffectOnSix(value);
            displaydiceNumber(value, isUndo);
        });
    }

    void dicerollEmit(int number, bool isUndo)
    {
        sentRoll = state.send("rollDice", Json.write(new Rolldice(seat, number, isUndo ? 1 : 0), Boardrecords.Default.Rolldice));
        unconfirmedUndo = isUndo ? sentRoll : null;
        if (isUndo)
            purse.charge = sentRoll;
    }

    void displaydiceNumber(int value, bool isUndo)
    {
        forgetRoll();
        setDicetoLastDiceNumber(value);
        if (value == Dice.Six)
            board.table.nudge();
        board.checkuserdiceNumber(value, isUndo);
        offerUndo(value);
    }

    /// <param name="undoCount">1 if this value replaces the last one.</param>
    public sealed record Rolldice(int locationId, int number, int undoCount);
}
