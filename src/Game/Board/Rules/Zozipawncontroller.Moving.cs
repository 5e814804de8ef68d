using Rules;

namespace Game;

// A move as everyone sees it, whoever made it.
public sealed partial class Zozipawncontroller
{
    /// <summary>The move counts from now on, whatever becomes of its picture.</summary>
    public void apply(MoveResult result, int[] usedValues)
    {
        var rest = usedValues.Skip(1).Aggregate(board.playerdicenumbers, (hand, value) => hand.Without(value));
        if (result.Finished)
            board.takePlace(board.playerturnNumber);
        board.take(result.After, (board.turn with { Hand = rest }).AfterMove(result, usedValues.FirstOrDefault()));
    }

    public Wait walk(int[] path) => board.table.walk(id, path, Sounds.sounds.playpawnmoveSound);

    /// <summary>From the landing square on: capture, arrow, capture on its head, home.</summary>
    public async Task checkConditionsOnMoveEnd(MoveResult result, bool animates)
    {
        if (!animates)
            board.table.put(id, result.Square);
        capture(result.Captured);
        if (result.ArrowHead is not null && animates)
            await movepawnonTail(result.ArrowPath);
        capture(result.CapturedAtHead);
        if (result.CameHome)
            checkforendpoiintReached(result);
        board.setOnlyPawnsPositions();
    }

    void capture(int? victim)
    {
        if (victim is { } captured)
            board.killpawn.killPawn(id, captured);
    }

    Wait movepawnonTail(int[] ride)
    {
        Sounds.sounds.playBlitzSound();
        board.table.nudge();
        return board.table.glide(id, ride);
    }

    void checkforendpoiintReached(MoveResult result)
    {
        Sounds.sounds.playpawnhomeenterSound();
        board.table.burst(id);
        if (result.Finished)
            board.onuserWon(seat);
    }
}
