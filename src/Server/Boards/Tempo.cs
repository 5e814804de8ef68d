using Rules;

namespace Server;

/// <summary>How soon one step of a game follows another, in seconds.</summary>
/// <param name="SixShown">Some dice celebrate a six.</param>
/// <param name="Reach">Until a resident takes the dice.</param>
/// <param name="Glance">Before a resident makes a choice.</param>
sealed record Tempo(
    double RollShown,
    double SixShown,
    double UselessValueSeen,
    double UndoOffered,
    double SixUndoOffered,
    double PerSquare,
    double Touchdown,
    double Rest,
    double CaptureShown,
    double ShortestStep,
    double Reach,
    double Glance,
    double Spread)
{
    /// <summary>Among people, and for a client that shows every step at its usual speed.</summary>
    public static readonly Tempo Calm = new(
        RollShown: 0.8, SixShown: 2, UselessValueSeen: 0.5, UndoOffered: 2.2, SixUndoOffered: 2.5,
        PerSquare: 0.2, Touchdown: 0.3, Rest: 0.25, CaptureShown: 1, ShortestStep: 0.6,
        Reach: 0.6, Glance: 0.1, Spread: 0.6);

    /// <summary>For a player's own steps among residents alone.</summary>
    public static readonly Tempo BriskByHand = new(
        RollShown: 0.4, SixShown: 1.7, UselessValueSeen: 0.3, UndoOffered: 2.3, SixUndoOffered: 2.5,
        PerSquare: 0.15, Touchdown: 0, Rest: 0, CaptureShown: 0.6, ShortestStep: 0.25,
        Reach: 0.1, Glance: 0, Spread: 0.05);

    /// <summary>
    /// For the residents' steps there, which that player's client shows at nearly twice the usual speed. A value is still seen before
    /// its pawn moves, and nothing waits for longer than that.
    /// </summary>
    public static readonly Tempo Brisk = BriskByHand with { RollShown = 0.48, SixShown = 0.48, PerSquare = 0.086 };

    public double AfterRoll(Turn turn, bool isByHand)
    {
        bool isSix = turn.Hand.Last == Dice.Six;
        double shown = isSix ? SixShown : RollShown;
        if (turn.Due != Due.Pass)
            return shown;
        return shown + (!isByHand ? UselessValueSeen : isSix ? SixUndoOffered : UndoOffered);
    }

    public double Walk(int[] path) => path.Length == 0 ? 0 : (path.Length - 1) * PerSquare + Touchdown;

    public double AfterMove(int[] path, MoveResult result) =>
        Math.Max(ShortestStep, Walk(path) + Walk(result.ArrowPath) + (result.HasCaptured ? CaptureShown : 0) + Rest);

    /// <summary>Nobody takes the same time twice, and nobody thinks about the only move there is.</summary>
    public double Thinking(Position position, Turn turn, Random chance)
    {
        double spread = Spread * chance.NextDouble();
        if (turn is { Due: Due.Roll, Hand.Count: 0 })
            return Reach + spread;
        return turn.Due == Due.Move && IsForced(position, turn) ? 0 : Glance + spread;
    }

    /// <summary>Pawns that stand together, or in the nest, are no choice.</summary>
    static bool IsForced(Position position, Turn turn)
    {
        var moves = new Move[Moves.Most];
        int count = Moves.Legal(position, position.OwnerFor(turn.Seat), turn.Hand, moves);
        return moves.Take(count).DistinctBy(move => (move.Value, Moves.Landing(position, move))).Count() <= 1;
    }
}
