namespace Game;

/// <summary>
/// The board that is being joined or played, as far as the lobby, the rules and the screen all need it. The next one has an object of its
/// own, so nothing of this one is left then.
/// </summary>
public sealed partial class Ownboard
{
    /// <summary>For a <see cref="gamestatus"/> that nobody has told yet.</summary>
    public const int noBoard = -1;

    public string boardId = "";

    /// <summary>Who learns more of them takes them over as a whole.</summary>
    public Gameterms terms = Gameterms.usual;

    public int totalplayersinGame;

    /// <summary>The own seat.</summary>
    public int locationId;

    public int teamCode, privateGameCode;

    /// <summary>The result is shown.</summary>
    public bool gameEndDispalyed;

    /// <summary>The board ignores the other seats' events until a board state has been applied.</summary>
    public bool isPaused;

    /// <summary>Seconds that a seat has for its turn.</summary>
    public float timetorollDice;

    public int undoCounterInGame;

    /// <summary>The board as it stood when the player came back to it from the lobby.</summary>
    public Boardstate? rejoinedBoard;

    public string modeType => terms.modeType;

    public int currentBestAmount => terms.betAmount;

    /// <summary>The number of seats that the player has asked for.</summary>
    public int maxPlayer => terms.players;

    public bool isTeam => terms.isTeam;

    public bool isPrivate => terms.isPrivate;

    public bool isVip => terms.isVip;

    /// <summary>As <see cref="Boardstate"/> has it.</summary>
    public int gamestatus { get; private set; } = noBoard;

    /// <summary>It may be over by now.</summary>
    public bool gameStarted { get; private set; }

    /// <summary>It has begun, and is not over.</summary>
    public bool gameRuns => gamestatus == Boardstate.running;

    public void takeStatus(int status)
    {
        gamestatus = status;
        if (!gameRuns || gameStarted)
            return;
        gameStarted = true;
        bool lacksUndo = !Lobby.lobby.hasAsked && undoCounterInGame != Rules.Dice.FreeUndo;
        state.extras = state.extras.begin(state.users.gamesWithExtras, lacksUndo);
    }
}
