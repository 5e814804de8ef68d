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

    /// <summary>The client's ring and a second of grace.</summary>
    public const double Ring = Tables.TurnMilliseconds / 1000.0 + 1;

    /// <summary>The client's ring, and the time in which it shows the step before.</summary>
    public const double Step = Tables.TurnMilliseconds / 1000.0 + 3;

    /// <summary>The first ring starts once every board is up.</summary>
    public const double FirstStep = Opening + Ring;

    /// <summary>The board may have to open first, but after 15 s of silence the other clients fear for their connection.</summary>
    public const double StepAfterReturn = 14.5;

    public const double AfterLeaving = 1;

    /// <summary>The client puts a refused undo's gems back by itself first; the true count must come after that.</summary>
    public const double BeforeTrueGems = 1;

    const double RollShown = 0.8;
    const double SixShown = 2;
    const double UselessValueSeen = 0.5;
    const double UndoOffered = 2.2;
    const double SixUndoOffered = 2.5;
    const double PerSquare = 0.2;
    const double Touchdown = 0.3;
    const double Rest = 0.25;
    const double CaptureShown = 1;

    public static double AfterRoll(Turn turn, bool isByHand)
    {
        bool isSix = turn.Hand.Last == Dice.Six;
        double shown = isSix ? SixShown : RollShown;
        if (turn.Due != Due.Pass)
            return shown;
        return shown + (!isByHand ? UselessValueSeen : isSix ? SixUndoOffered : UndoOffered);
    }

    public static double Walk(int[] path) => path.Length == 0 ? 0 : (path.Length - 1) * PerSquare + Touchdown;

    public static double AfterMove(int[] path, MoveResult result) =>
        Walk(path) + Walk(result.ArrowPath) + (result.HasCaptured ? CaptureShown : 0) + Rest;

    /// <summary>Nobody acts at once, and nobody takes the same time twice.</summary>
    public static double Thinking(Turn turn, Random chance) =>
        turn is { Due: Due.Roll, Hand.Count: 0 } ? 0.6 + 0.6 * chance.NextDouble() : 0.1 + 0.6 * chance.NextDouble();
}
