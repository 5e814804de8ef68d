using Rules;

namespace Server;

/// <summary>The seconds that the clients need to show things. An event that comes sooner tears an animation or is lost.</summary>
static class Pace
{
    /// <summary>From "gameStarted" until every client has its board up. None of them says when.</summary>
    public const double Opening = 6;

    public const double OpeningForBot = 8;

    /// <summary>From a sign-in until the client is back on its board.</summary>
    public const double Returning = 3;

    /// <summary>A request that leaves as the client's ring ends still has to arrive.</summary>
    public const double Grace = 1;

    public const double Ring = Tables.TurnMilliseconds / 1000.0 + Grace;

    /// <summary>The client's ring, and the time in which it shows the step before.</summary>
    public const double Step = Tables.TurnMilliseconds / 1000.0 + 3;

    /// <summary>The first ring starts once every board is up.</summary>
    public const double FirstStep = Opening + Ring;

    /// <summary>The board may have to open first, but after 15 s of silence the other clients fear for their connection.</summary>
    public const double StepAfterReturn = 14.5;

    public const double AfterLeaving = 1;

    /// <summary>The client puts a refused undo's gems back by itself first; the true count must come after that.</summary>
    public const double BeforeTrueGems = 1;

    /// <summary>Puts a message behind those that are due at the same time.</summary>
    public const double Moment = 0.05;

    const double RollShown = 0.8;
    const double SixShown = 2;
    const double UselessValueSeen = 0.5;
    const double UndoOffered = 2.2;
    const double SixUndoOffered = 2.5;
    const double PerSquare = 0.2;
    const double Touchdown = 0.3;
    const double Rest = 0.25;
    const double CaptureShown = 1;
    const double ShortestStep = 0.6;
    const double Reach = 0.6;
    const double Glance = 0.1;
    const double Spread = 0.6;

    // Brisk: hardly longer than the client's own motions.
    const double BriskRollShown = 0.65;
    const double BriskUselessValueSeen = 0.25;
    const double BriskPerSquare = 0.15;
    const double BriskReach = 0.35;
    const double BriskSpread = 0.2;

    public static double AfterRoll(Turn turn, bool isByHand)
    {
        bool isSix = turn.Hand.Last == Dice.Six;
        double shown = isSix ? SixShown : RollShown;
        if (turn.Due != Due.Pass)
            return shown;
        return shown + (!isByHand ? UselessValueSeen : isSix ? SixUndoOffered : UndoOffered);
    }

    /// <summary>A six takes longer only on dice that celebrate it.</summary>
    public static double AfterBriskRoll(Turn turn, string dice)
    {
        bool isCelebrated = turn.Hand.Last == Dice.Six && dice != Catalogue.PlainDice;
        return (isCelebrated ? SixShown : BriskRollShown) + (turn.Due == Due.Pass ? BriskUselessValueSeen : 0);
    }

    public static double Walk(int[] path, bool isBrisk)
    {
        if (path.Length == 0)
            return 0;
        int squares = path.Length - 1;
        return isBrisk ? squares * BriskPerSquare : squares * PerSquare + Touchdown;
    }

    public static double AfterMove(int[] path, MoveResult result, bool isBrisk) =>
        Math.Max(ShortestStep, Walk(path, isBrisk) + Walk(result.ArrowPath, isBrisk) + (result.HasCaptured ? CaptureShown : 0) + Rest);

    /// <summary>Nobody takes the same time twice, and nobody thinks about the only move there is.</summary>
    public static double Thinking(Position position, Turn turn, bool isBrisk, Random chance)
    {
        double spread = (isBrisk ? BriskSpread : Spread) * chance.NextDouble();
        if (turn is { Due: Due.Roll, Hand.Count: 0 })
            return (isBrisk ? BriskReach : Reach) + spread;
        bool isObvious = turn.Due == Due.Move ? IsForced(position, turn) : isBrisk;
        return isObvious ? 0 : Glance + spread;
    }

    /// <summary>Pawns that stand together, or in the nest, are no choice.</summary>
    static bool IsForced(Position position, Turn turn)
    {
        var moves = new Move[Moves.Most];
        int count = Moves.Legal(position, position.OwnerFor(turn.Seat), turn.Hand, moves);
        return moves.Take(count).DistinctBy(move => (move.Value, Moves.Landing(position, move))).Count() <= 1;
    }
}
