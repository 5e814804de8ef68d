namespace Game;

// The board that is being joined or played, as far as the lobby, the rules and the screen all need it.
public sealed partial class Multiplayersettings
{
    public const int usualBet = 500;
    public const int noBoard = -1;

    public string boardId = "";
    public string modeType = Gametype.classic;
    public bool isTeam, isPrivate, isVip;
    public int currentBestAmount = usualBet;

    /// <summary>The number of seats that the player has asked for.</summary>
    public int maxPlayer;

    public int totalplayersinGame;

    /// <summary>The own seat.</summary>
    public int locationId;

    public int teamCode, privateGameCode;

    /// <summary><see cref="noBoard"/>, or as <see cref="Boardstate"/> has it.</summary>
    public int gamestatus = noBoard;

    /// <summary>The player has pressed start for this game, or has come back to it from the lobby.</summary>
    public bool iStartedGame, iResumedGame;

    public bool gameStarted, returningUser, gameEndDispalyed;

    /// <summary>The board ignores the other seats' events until a board state has been applied.</summary>
    public bool isPaused;

    /// <summary>Seconds that a seat has for its turn.</summary>
    public float timetorollDice;

    public int undoCounterInGame;

    /// <summary>The board as it stood when the player came back to it from the lobby.</summary>
    public Boardstate? rejoinedBoard;

    /// <summary>It has begun, and is not over.</summary>
    public bool gameRuns => gamestatus == Boardstate.running;

    void forgetBoard()
    {
        boardId = "";
        modeType = Gametype.classic;
        currentBestAmount = usualBet;
        gamestatus = noBoard;
        timetorollDice = 0;
        maxPlayer = 0;
        totalplayersinGame = 0;
        locationId = 0;
        teamCode = 0;
        privateGameCode = 0;
        undoCounterInGame = 0;
        isTeam = false;
        isPrivate = false;
        isVip = false;
        iStartedGame = false;
        gameStarted = false;
        returningUser = false;
        isPaused = false;
        hasVideoCredit = false;
    }
}
