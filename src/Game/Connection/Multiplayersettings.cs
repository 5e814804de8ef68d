namespace Game;

/// <summary>The state that all features share. Each keeps its own fields, and their reset, in its own folder.</summary>
public sealed partial class Multiplayersettings : Component
{
    public static Multiplayersettings instance = null!;

    /// <summary>The server has said that the player sits at no board.</summary>
    public bool usercanStartOrAcceptGameChallanges;

    /// <summary>The reset after a game, and whenever the player leaves a scene for the lobby.</summary>
    public void clearEverything()
    {
        forgetGame();
        userMessages.Clear();
        (dailyrewards, vipdailyrewards, levelupreward, circularMessageFromServer) = ([], [], [], "");
        removePanelInstanceFromPanelQueue();
        gameEndDispalyed = iResumedGame = false;
        tracker.onlyOnceAutoEnabled = false;
    }

    /// <summary>The lighter reset after the server has refused or ended what the player was about to join.</summary>
    public void partiallyClearData()
    {
        forgetGame();
        userHaveFreeSix = false;
    }

    /// <summary>Forgets what was built for the player who was signed in until now.</summary>
    public void forgetIdentity()
    {
        usercanStartOrAcceptGameChallanges = tutorialLoadedFromSettings = false;
        resetAllBackFromGamePlayVariables();
        forgetProfile();
        forgetRules();
        forgetRewards();
        forgetFriends();
        (cashProgramme, rankRewardList, ramdanranksRewardtobeClaim) = (new(), [], []);
        if (!checkPanelExisInPanelQueue("loginrewards"))
            panelsQueue.RemoveAll(entry => !entry.isDisplayed);
    }

    protected override void Update(float seconds)
    {
        watchUnansweredHead();
        endExpiredMembership();
    }

    void forgetGame()
    {
        eventqueue.Clear();
        forgetJoining();
        forgetBoard();
        forgetScreen();
        forgetMutes();
    }
}
