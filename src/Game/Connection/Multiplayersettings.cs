namespace Game;

/// <summary>The state that all features share. A feature keeps its own in its folder, and resets it on <see cref="Signals"/>.</summary>
public sealed partial class Multiplayersettings : Component
{
    public static Multiplayersettings instance { get; private set; } = null!;

    /// <summary>The server has said that the player sits at no board.</summary>
    public bool usercanStartOrAcceptGameChallanges;

    /// <summary>Never null, also where the player is on the way to none.</summary>
    public Ownboard board { get; private set; } = new();

    internal static void create() => instance = GameLoop.AddForRun(new Multiplayersettings());

    /// <summary>The reset after a game, and whenever the player leaves a scene for the lobby.</summary>
    public void clearEverything()
    {
        partiallyClearData();
        userMessages.Clear();
        circularMessageFromServer = "";
        Signals.everythingCleared.Raise();
        removePanelInstanceFromPanelQueue();
        tracker.onlyOnceAutoEnabled = false;
    }

    /// <summary>The lighter reset after the server has refused or ended what the player was about to join.</summary>
    public void partiallyClearData()
    {
        removeFromQueue(entry => entry.lasts == Lasts.game);
        Lobby.lobby.resetRefieBoardJoinMechanics();
        board = new();
        forgetScreen();
        forgetMutes();
    }

    /// <summary>Forgets what was built for the player who was signed in until now.</summary>
    public void forgetIdentity()
    {
        usercanStartOrAcceptGameChallanges = false;
        tutorialLoadedFromSettings = false;
        nextGame = null;
        forgetProfile();
        forgetRules();
        Signals.identityForgotten.Raise();
        if (!checkPanelExisInPanelQueue(Popup.loginrewards))
            panelsQueue.RemoveAll(entry => !entry.isDisplayed);
    }

    protected override void Update(float seconds)
    {
        watchUnansweredHead();
        presumeClaimsDelivered();
        endExpiredMembership();
    }
}
