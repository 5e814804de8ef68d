namespace Game;

// What the board leaves to the lobby: the game that it may lay ready, or start, next.
public sealed partial class Multiplayersettings
{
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
}
