/*
 * Carries a move out in two halves: apply writes the decided result into the board's position and
 * turn, and the walking methods then only picture it. Own and reported moves share the walk, the
 * captures, the arrow ride and the arrival, and part at the end, where an own move offers the next
 * step and a reported one just starts a ring. Those endings read the board's turn and position, so
 * apply has to come before them.
 */
using Rules;

namespace Game;

// A move as everyone sees it. The rules have decided all of it before the pawn takes its first step.
public sealed partial class Zozipawncontroller
{
    /// <summary>
    /// Counted from the start of the ride, not from its end.
    /// </summary>
    const double secondsUntilRollAfterArrow = .5;
    const double secondsUntilRollAtHome = 1;

    /// <summary>The move counts from now on, whatever becomes of its picture.</summary>
    public void apply(MoveResult result, int[] usedValues)
    {
        // With used values 3 and 4, the 4 is taken from the hand here and the 3 goes to AfterMove
        // below. With none used, the hand stays as it is and AfterMove gets 0.
        var rest = usedValues.Skip(1).Aggregate(board.playerdicenumbers, (hand, value) => hand.Without(value));
        // Comes before take, which replaces the turn that names the mover.
        if (result.Finished)
            board.takePlace(board.playerturnNumber);
        board.take(result.After, (board.turn with { Hand = rest }).AfterMove(result, usedValues.FirstOrDefault()));
    }

    /// <summary>Shows a move that the server has reported.</summary>
    public async Task StartOthersPawnMovement(int[] path, MoveResult result, double speed)
    {
        await walk(path, speed);
        await checkConditionsOnMoveEndInRemoteMover(result, speed);
    }

    /// <summary>The end of a reported move for whose walk there is no time.</summary>
    public void callallMethodsWhenAppsInEventWaitinBgtoForeground(MoveResult result)
    {
        board.table.put(id, result.Square);
        board.killpawn.killPawn(id, result.Captured);
        board.killpawn.killPawn(id, result.CapturedAtHead);
        checkforendpoiintReached(result);
        decidenextMoveForOthers();
    }

    async Task startMovingMyPawn(int[] path, MoveResult result)
    {
        await walk(path);
        await checkConditionsOnMoveEndInMyCase(result);
    }

    Wait walk(int[] path, double speed = 1) => board.table.walk(id, path, Sounds.sounds.playpawnmoveSound, speed);

    /// <summary>
    /// After an arrow the roll is scheduled before the ride is awaited, so it can be offered while
    /// the pawn still glides. decidenextMove is then skipped, or the roll would be offered twice.
    /// </summary>
    async Task checkConditionsOnMoveEndInMyCase(MoveResult result)
    {
        board.killpawn.killPawn(id, result.Captured);
        if (result.ArrowHead is not null)
            giveonemoreRoll();
        await checkForTail(result);
        checkforendpoiintReached(result);
        if (result.ArrowHead is null)
            decidenextMove(result);
    }

    async Task checkConditionsOnMoveEndInRemoteMover(MoveResult result, double speed)
    {
        board.killpawn.killPawn(id, result.Captured);
        await checkForTail(result, speed);
        checkforendpoiintReached(result);
        decidenextMoveForOthers();
    }

    async Task checkForTail(MoveResult result, double speed = 1)
    {
        if (result.ArrowHead is null)
            return;
        await movepawnonTail(result.ArrowPath, speed);
        // The capture at the head waits until the glide has ended.
        board.killpawn.killPawn(id, result.CapturedAtHead);
    }

    Wait movepawnonTail(int[] ride, double speed)
    {
        Sounds.sounds.playBlitzSound();
        board.table.nudge();
        return board.table.glide(id, ride, speed);
    }

    /// <summary>The pawn has come to rest, and with it the whole table.</summary>
    void checkforendpoiintReached(MoveResult result)
    {
        if (result.CameHome)
            setPawnPropertiesAndEnableEffect();
        // The pawn's own seat, which in a team can differ from the mover's that took the place.
        if (result.Finished)
            board.onuserWon(seat);
        if (result.CameHome)
            board.table.tellHome(seat);
        // Corrects any pawn whose destination on the table differs from the position.
        board.setOnlyPawnsPositions();
    }

    void setPawnPropertiesAndEnableEffect()
    {
        Sounds.sounds.playpawnhomeenterSound();
        board.table.burst(id);
    }

    /// <summary>
    /// A capture's roll comes at once, one for coming home after a pause. Without an extra roll,
    /// offerWhatIsDue itself offers nothing if the turn is to pass.
    /// </summary>
    void decidenextMove(MoveResult result)
    {
        if (!result.ExtraRoll)
            board.offerWhatIsDue();
        else if (result.CameHome && board.position.IsTeam)
            givinganotherRollToPlayerWithSomeDelayTeam();
        else if (result.CameHome)
            givinganotherRollToPlayerWithSomeDelay();
        else
            board.giveanotherRollToPlayer();
    }

    void decidenextMoveForOthers()
    {
        if (board.turn.Due != Due.Pass)
            board.enableTimer(board.playerturnNumber);
    }

    /// <summary>The ride has shaken the table already.</summary>
    void giveonemoreRoll() => board.later(secondsUntilRollAfterArrow, () => board.offerWhatIsDue());

    /// <summary>
    /// Runs as a routine of the turn, so overtake cancels it during the pause.
    /// </summary>
    void givinganotherRollToPlayerWithSomeDelay() => board.later(secondsUntilRollAtHome, () => board.giveanotherRollToPlayer());

    void givinganotherRollToPlayerWithSomeDelayTeam() =>
        board.later(secondsUntilRollAtHome, () => board.giveanotherRollToPlayer(nudges: false));
}
