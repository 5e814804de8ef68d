using Rules;

namespace Server;

/// <summary>How soon one step of a game follows another. All times are seconds.</summary>
sealed record Tempo
{
    /// <summary>Among people, and for a client that shows every step at its usual speed.</summary>
    public static readonly Tempo Calm = new();

    /// <summary>
    /// For somebody alone with residents, whose client shows their steps at nearly twice the usual speed. A value is still seen before
    /// its pawn moves, and nothing waits for longer than that.
    /// </summary>
    public static readonly Tempo Brisk = new()
    {
        RollShown = 0.48,
        SixShown = 0.48,
        UselessValueSeen = 0.3,
        PerSquare = 0.086,
        Touchdown = 0,
        Rest = 0,
        CaptureShown = 0.6,
        ShortestStep = 0.25,
        Reach = 0.1,
        Glance = 0,
        Spread = 0.05,
    };

    /// <summary>For that player's own steps, which have their usual speed.</summary>
    public static readonly Tempo BriskByHand = Brisk with { RollShown = 0.4, SixShown = 1.7, UndoOffered = 2.3, PerSquare = 0.15 };

    double RollShown { get; init; } = 0.8;

    /// <summary>Some dice celebrate a six.</summary>
    double SixShown { get; init; } = 2;

    double UselessValueSeen { get; init; } = 0.5;

    double UndoOffered { get; init; } = 2.2;

    double SixUndoOffered { get; init; } = 2.5;

    double PerSquare { get; init; } = 0.2;

    double Touchdown { get; init; } = 0.3;

    double Rest { get; init; } = 0.25;

    double CaptureShown { get; init; } = 1;

    double ShortestStep { get; init; } = 0.6;

    double Reach { get; init; } = 0.6;

    double Glance { get; init; } = 0.1;

    double Spread { get; init; } = 0.6;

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
