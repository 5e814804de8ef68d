using Rules;

namespace Game;

// Throwing a value away for gems. The price is taken at the tap and given back if the undo does not happen.
public sealed partial class Dicecontroller
{
    const double dicerollundoTimer = 2;
    const double ownUndoEffectSeconds = 2;
    const double secondsForUndoSuccess = 3;

    /// <summary>The values offered for undo since the last plain roll: none of them comes again.</summary>
    readonly List<int> undonumbersRecord = [];

    /// <summary>Seconds left to undo; null while no undo is offered.</summary>
    double? diceundotimerforFillAmount;

    /// <summary>The undo that is paid and not yet accepted.</summary>
    EventEmiter? unconfirmedUndo;

    int currentundoCost;
    Routine? undoEffect;

    public void onundoClick()
    {
        if (diceundotimerforFillAmount is null)
            return;
        connection.CallFireBase("undo_clicked");
        if (state.users.diamonds < calculateUndoCost())
        {
            // A loyal player only gets a notice, which takes nothing away.
            if (!Withdrawmanager.instance.isLoyal)
                resetUndoData();
            board.tellGemsLacking();
            return;
        }

        payForUndo();
        rollDiceForUndo();
    }

    public void undoTimer(float seconds)
    {
        diceundotimerforFillAmount -= seconds;
        if (diceundotimerforFillAmount <= 0)
            resetUndoData();
        else if (diceundotimerforFillAmount is { } left)
            board.table.bar.undoTimeLeft = left / dicerollundoTimer;
    }

    public void resetUndoData()
    {
        diceundotimerforFillAmount = null;
        board.table.bar.hideUndo();
    }

    public void onUndoSuccess()
    {
        isConfirmed |= sentRoll is not null && sentRoll == unconfirmedUndo;
        unconfirmedUndo = null;
    }

    /// <summary>Gives gems and count back, once, however many messages tell of the refusal. False if nothing was owed.</summary>
    public bool takeBackUndo()
    {
        if (unconfirmedUndo is null)
            return false;
        unconfirmedUndo = null;
        purse.add(Rewarditem.diamonds, currentundoCost);
        state.board.undoCounterInGame--;
        hideUndoEffect();
        return true;
    }

    public void takeBackUnsentUndo()
    {
        if (unconfirmedUndo is { isFired: false })
            takeBackUndo();
    }

    /// <summary>A board state's count tells whether an undo whose answer was lost has happened.</summary>
    public void settleUndo(int? undosOnServer)
    {
        if (undosOnServer < state.board.undoCounterInGame)
            takeBackUndo();
        unconfirmedUndo = null;
        state.board.undoCounterInGame = undosOnServer ?? state.board.undoCounterInGame;
    }

    static int calculateUndoCost() => Dice.UndoPrice(state.board.undoCounterInGame);

    /// <summary>Who is short of gems always sees the key: it leads to the offer of gems, or takes the free undo.</summary>
    void offerUndo(int value)
    {
        bool isShortOfGems = state.users.diamonds < Math.Max(1, calculateUndoCost());
        if (state.board.isPaused || (!isShortOfGems && (autoOn || !board.turn.MayUndo)))
            return;
        if (!isShortOfGems)
            undonumbersRecord.Add(value);
        diceundotimerforFillAmount = dicerollundoTimer;
        board.table.bar.showUndo(calculateUndoCost());
        board.table.bar.undoTimeLeft = 1;
    }

    void payForUndo()
    {
        currentundoCost = calculateUndoCost();
        purse.pay(Rewarditem.diamonds, currentundoCost);
        state.board.undoCounterInGame++;
        if (currentundoCost == 0)
            state.userHaveFreeUndo = false;
        else
            board.tellGemsSpent(currentundoCost);
        connection.CallFireBase($"gems_{currentundoCost}_spent_on_undo");
    }

    void rollDiceForUndo()
    {
        showSmallDices(board.playerdicenumbers.WithoutLast());
        roll(generateRandomNumberForUndo(), isUndo: true);
        enableUndoEffect(ownUndoEffectSeconds);
    }

    int generateRandomNumberForUndo() => Dice.Reroll(Device.Chance, undonumbersRecord);

    void enableUndoEffect(double seconds)
    {
        Sounds.sounds.playUndoSound();
        die.undoEffect(true);
        undoEffect?.Stop();
        undoEffect = board.After(seconds, hideUndoEffect);
    }

    void hideUndoEffect() => die.undoEffect(false);

    /// <summary>Without the answer the dice would tumble until the turn is lost.</summary>
    void awaitUndoSuccess() => board.later(secondsForUndoSuccess, () =>
    {
        if (unconfirmedUndo is not null)
            Reconnecting.reconnecting!.fetchBoardState();
    });
}
