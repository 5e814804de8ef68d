namespace Server;

/// <summary>The seconds that the clients need to open a board and to answer. <see cref="Tempo"/> has those between the steps.</summary>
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

    /// <summary>The last reward and the place are told first, and only then that the game goes on or is over.</summary>
    public const double NewsOfFinish = 2 * Moment;
}
