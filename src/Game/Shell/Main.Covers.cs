using Avalonia.Controls;

namespace Game;

// What lies over the lobby while it can't be used, and the question before leaving it.
public sealed partial class Main
{
    const double longestQuietWait = .7;
    const double longWaitSeconds = 3;

    readonly Connectioncovers covers;
    readonly PanelAnimManager<Question> gameleavePanelVIP;
    Panel? quietCover;
    bool hasBeenHome;
    double coveredSeconds;

    bool waitsWithoutLoginScreen => !connection.isLobbyLoaded && !loginScreenPanel.isOpen;

    /// <summary>The maintenance panel says better than the cover why the player must wait.</summary>
    static bool isExplained => Checkforupdates.checkforupdates is { showsMaintenance: true };

    Connectioncovers buildCovers() => new(askToLeave)
    {
        isWaiting = () => quietCover is null && !isExplained && (connection.coversLobby || waitsWithoutLoginScreen),
        waitingText = () => connection.isLobbyLoaded || hasBeenHome || connection.trouble != "" ? Connectioncovers.connectingText() : tip(),
    };

    /// <summary>The tutorial needs no server, but the settings lie under the cover. A player on the way to a board stays.</summary>
    void offerKeysOnCover(double seconds)
    {
        var cover = covers.shown;
        coveredSeconds = cover is null ? 0 : coveredSeconds + seconds;
        if (cover is null)
            return;
        cover.Content ??= buildCoverKeys();
        var keys = (CoverkeysView)cover.Content;
        keys.againKey.IsVisible = connection.trouble != "" && Checkinternetconnectivity.instance.isInternetActive;
        keys.tutorialKey.IsVisible =
            coveredSeconds > longWaitSeconds && Lobby.lobby.stage == Joinstage.none && Gametypehandler.handler is { holdsPopups: false };
    }

    static CoverkeysView buildCoverKeys()
    {
        var keys = new CoverkeysView();
        keys.againKey.onTap(connection.tryAgain);
        keys.tutorialKey.onTap(() => OpenTutorialScene(fromSettings: false));
        return keys;
    }

    /// <summary>Most sign-ins are over before a cover could fade in. For that long the page is only kept from taps.</summary>
    void beginQuietWait()
    {
        quietCover = this.mount(new Panel(), Level.Room);
        Run(async () =>
        {
            await Seconds(longestQuietWait);
            var untilCovered = quietCover;
            quietCover = null;
            await NextFrame();
            if (untilCovered is not null)
                Client.window.layers.Hide(untilCovered);
        });
    }

    void endQuietWait()
    {
        if (quietCover is not null)
            Client.window.layers.Hide(quietCover);
        quietCover = null;
    }

    Question buildLeaveQuestion()
    {
        var question = Commonpanels.leaveQuestion(onleaveGamePressedCancel, Desktop.current.quit);
        question.say("Do you want to close Zozi Nuzo?");
        question.say(Asking.YesTextProperty, () => Words.of("Quit"));
        return question;
    }

    public void askToLeave()
    {
        if (Lobby.lobby.stage != Joinstage.none)
            return;

        Signals.leaveAsked.Raise(gameleavePanelVIP.view);
        gameleavePanelVIP.open();
    }

    void onleaveGamePressedCancel() => gameleavePanelVIP.close();
}
