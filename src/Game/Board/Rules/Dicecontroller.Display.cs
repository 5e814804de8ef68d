using Rules;

namespace Game;

// What lies on the dice and beside it, for the own seat and for all others.
public sealed partial class Dicecontroller
{
    const double othersUndoEffectSeconds = 1;

    SeatPanel panel => board.table.seat(seat);

    DieKey die => panel.die;

    /// <summary>Shows a roll that the server has reported, and that counts already.</summary>
    public async Task roolDiceforotherPlayers(Eventsreciever.Roll roll, bool animates)
    {
        if (roll.isUndo)
            enableUndoEffect(othersUndoEffectSeconds);
        playdicerollAnimation(roll.speed);
        if (animates)
        {
            showSmallDices(roll.dicenumberList.WithoutLast());
            await board.Seconds(diceRollTime / roll.speed);
            await enableEffectOnSix(roll.diceNumber, roll.isBrisk);
        }

        setDicetoLastDiceNumber(roll.diceNumber);
        rearrangedicesinQueue();
    }

    /// <summary>The small dice follow the values in hand.</summary>
    public void rearrangedicesinQueue() => showSmallDices(seat == board.playerturnNumber ? board.playerdicenumbers : default);

    /// <summary>The dice as it lies in the middle of a turn.</summary>
    public void enabledicesonreturningUser()
    {
        rearrangedicesinQueue();
        if (seat == board.playerturnNumber && board.playerdicenumbers.Count > 0)
            setDicetoLastDiceNumber(board.playerdicenumbers.Last);
        else
            die.rest();
    }

    void playdicerollAnimation(double speed = 1)
    {
        Sounds.sounds.stopAutioOnSound();
        Sounds.sounds.diceRollSound();
        board.stopTimer(seat);
        die.roll(speed);
    }

    /// <summary>Some skins celebrate a six before they show it, or behind it where the game is brisk.</summary>
    async Task enableEffectOnSix(int value, bool isBrisk = false)
    {
        if (value != Dice.Six || !die.hasSixEffect)
            return;
        var effect = die.sixEffect();
        if (!isBrisk)
            await effect;
    }

    void setDicetoLastDiceNumber(int value) => die.show(Math.Clamp(value, 1, Dice.Six));

    void showSmallDices(Hand values) => panel.showValues(values.ToArray());
}
