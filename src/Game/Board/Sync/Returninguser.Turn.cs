using Rules;

namespace Game;

// What is due in a turn of which only the server's description is known.
public sealed partial class Returninguser
{
    const int mustRoll = 0;
    const int mayRollAfterSix = 1;

    /// <summary>
    /// No message counts the sixes in a row. A turn that this client has followed knows them; otherwise they are the sixes with
    /// which all values of the turn end, for the hand alone may end with one left over from before an extra roll.
    /// </summary>
    public Turn turnOf(Position position, int seat, int turnState, Hand hand, int[] turnDiceNumbers)
    {
        bool isFollowed = isKnown(seat, hand) && position == board.position;
        int sixes = Dice.SixesAtTheEnd(hand.ToArray());
        if (turnDiceNumbers.Length > hand.Count)
            sixes = Math.Min(sixes, Dice.SixesAtTheEnd(turnDiceNumbers));
        else if (isFollowed && board.turn.Due != Due.Move)
            sixes = Math.Min(sixes, board.totalsixallowed);
        else if (turnState == mustRoll || isFollowed)
            sixes = 0;

        var turn = new Turn(seat, Due.Roll, hand, sixes, Undos: seat == board.playerturnNumber && hand.Count > 0 ? board.turn.Undos : 0);
        if (turn.IsThirdSix && turnState != mustRoll)
            return turn with { Due = Due.Pass };
        return decideDiceRoll(turnState, hand) ? turn with { Sixes = Math.Min(sixes, Turn.SixesThatRollAgain) } : turn.Offering(position);
    }

    /// <summary>The player goes on a moment after the board was rebuilt, with the ring that is running already.</summary>
    public void checkpawnMoveAndDiceRoll(bool restartsTimer)
    {
        if (board.offerWhatIsDue(restartsTimer) && board.offered == Due.Roll)
            Sounds.sounds.playturnSound();
    }

    static bool decideDiceRoll(int turnState, Hand hand) =>
        turnState == mustRoll || (turnState == mayRollAfterSix && hand.Count > 0 && hand.Last == Dice.Six);

    Turn turnOf(Boardstate snapshot)
    {
        if (snapshot.status != Boardstate.running)
            return new Turn(Socketioplayer.findSmallestId());
        var hand = Eventsreciever.handOf(snapshot.diceNumbers);
        return turnOf(snapshot.position, snapshot.locationId, snapshot.turnState, hand, snapshot.turnDiceNumbers);
    }

    /// <summary>The player is acting on exactly this, and goes on undisturbed.</summary>
    bool isOfferedAlready(Boardstate snapshot, Turn turn) =>
        board.offered == turn.Due
        && (turn.Seat, turn.Hand) == (board.turn.Seat, board.turn.Hand)
        && snapshot.position == board.position
        && ownEntry(snapshot) is { isAutoPlay: false };

    bool isKnown(int seat, Hand hand) => seat == board.playerturnNumber && hand == board.playerdicenumbers;

    void appcomestoForeground()
    {
        board.dicecontrollerRefrences[board.playerturnNumber].enabledicesonreturningUser();
        board.later(secondsUntilOwnTurn, () => checkpawnMoveAndDiceRoll(restartsTimer: false));
    }
}
