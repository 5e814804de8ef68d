namespace Game;

/// <summary>What lies over a scene while the server can't be used. Each cover follows from the state of this frame.</summary>
public sealed class Connectioncovers : Component
{
    readonly PanelAnimManager<Cover> connectivitypanel;
    readonly PanelAnimManager<Cover> noInternetPanel;
    readonly PanelAnimManager<Question> multipleconnectionDetectedPanel;

    /// <param name="onDismiss">What Escape does on a cover.</param>
    public Connectioncovers(Action? onDismiss = null)
    {
        connectivitypanel = new(this, Level.Cover, () => new Cover()) { onDismiss = onDismiss };
        noInternetPanel = new(this, Level.Cover, () => Commonpanels.cover("No Internet Connection", "offline")) { onDismiss = onDismiss };
        multipleconnectionDetectedPanel = new(this, Level.Alert, buildSignedInElsewhere);
    }

    public Func<bool> isWaiting { get; init; } = () => connection.coversLobby;

    public Func<string> waitingText { get; init; } = connectingText;

    /// <summary>False while the scene has no use for the network.</summary>
    public Func<bool> needsNetwork { get; init; } = () => true;

    public Cover? shown => noInternetPanel.isOpen ? noInternetPanel.view : connectivitypanel.isOpen ? connectivitypanel.view : null;

    public static string connectingText() => Words.of("Connecting Please Wait..");

    /// <summary>For a scene beside lobby and board. Escape on a cover leads home, and so do a maintenance and a new token.</summary>
    /// <param name="isWaiting">For a scene that needs a line of its own instead of the main one.</param>
    public static void addToSideScene(Action goHome, Func<bool>? isWaiting = null, Func<string>? waitingText = null)
    {
        var covers = GameLoop.Add(new Connectioncovers(goHome)
        {
            isWaiting = isWaiting ?? (() => connection.coversLobby),
            waitingText = waitingText ?? connectingText,
        });
        covers.connectivitypanel.view.Content = homeKey(goHome);
        covers.noInternetPanel.view.Content = homeKey(goHome);
        covers.Run(() => Checkforupdates.watchForUnannouncedMaintenance(covers, Reward.beginMaintenance));

        // After a new token only the lobby can take the player in again.
        bool needsLobby() => isWaiting is null && connection is { isAuthenticated: true, isLobbyLoaded: false };
        covers.Run(async () =>
        {
            await covers.Until(() => tracker.dontMakeConection || needsLobby());
            goHome();
        });
    }

    public void hideWaitingAtOnce() => connectivitypanel.hideAtOnce();

    protected override void Update(float seconds)
    {
        bool isOffline = !Checkinternetconnectivity.instance.isInternetActive;
        noInternetPanel.show(isOffline && needsNetwork());
        multipleconnectionDetectedPanel.show(connection.isSignedInElsewhere);
        connectivitypanel.show(isWaiting() && !isOffline && !connection.isSignedInElsewhere);
        if (connectivitypanel.isOpen)
            connectivitypanel.view.Text = waitingText() + connection.trouble;
    }

    internal static Key homeKey(Action goHome)
    {
        var key = new Key { Classes = { "quiet" } };
        key.say("Back to the lobby");
        key.onTap(goHome);
        return key;
    }

    static Question buildSignedInElsewhere()
    {
        var question = new Question { Picture = Art.Picture("phone"), YesTone = Tone.Rose };
        question.say("Your account is now in use on another device.");
        question.sayYes("Quit", Desktop.current.quit);
        return question;
    }
}
