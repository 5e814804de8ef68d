namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The board scene has been asked for. It is asked for once in a game.</summary>
    public bool sceneLoadingStarted;

    /// <summary>The board as it stood when the player came back to it from the lobby.</summary>
    public Boardstate? rejoinedBoard;

    /// <summary>Back in the lobby, the last game starts again at once.</summary>
    public bool backFromGamePlay;

    /// <summary>Back in the lobby, the set-up panel opens with the last choice.</summary>
    public bool openGameTypePanelAfterGamePlay;

    public int totalnumberofPlayersSelectedInPreviousGame = 2;
    public string gameTypeSelectedInPreviousGamePlay = Gametype.classic;
    public int betAmountInPreviousGameplay = usualBet;
    public bool isPrivateInPreviousGameplay, isTeamInPreviousGameplay;

    public void resetAllBackFromGamePlayVariables()
    {
        backFromGamePlay = false;
        openGameTypePanelAfterGamePlay = false;
        isPrivateInPreviousGameplay = false;
        isTeamInPreviousGameplay = false;
        totalnumberofPlayersSelectedInPreviousGame = 2;
        gameTypeSelectedInPreviousGamePlay = Gametype.classic;
        betAmountInPreviousGameplay = usualBet;
    }

    public void takeTerms(Gameterms terms)
    {
        modeType = terms.modeType;
        currentBestAmount = terms.betAmount;
        maxPlayer = terms.players;
        isPrivate = terms.isPrivate;
        isTeam = terms.isTeam;
    }

    void forgetJoining()
    {
        Lobby.lobby.resetRefieBoardJoinMechanics();
        boardPlayers = [];
        rejoinedBoard = null;
        sceneLoadingStarted = false;
    }
}
