using Avalonia.Controls;

namespace Game;

// What lies over the lobby while it can't be used, and the question before leaving it.
public sealed partial class Main
{
    const double longestQuietWait = .7;

    readonly Connectioncovers covers;
    readonly PanelAnimManager<Question> gameleavePanelVIP;
    Panel? quietCover;
    bool hasBeenHome;

    bool waitsWithoutLoginScreen => !connection.isLobbyLoaded && !loginScreenPanel.isOpen;

    /// <summary>The maintenance panel says better than the cover why the player must wait.</summary>
    static bool isExplained => Checkforupdates.checkforupdates is { showsMaintenance: true };

    Connectioncovers buildCovers() => new(askToLeave)
    {
        isWaiting = () => quietCover is null && !isExplained && (connection.coversLobby || waitsWithoutLoginScreen),
        waitingText = () => connection.isLobbyLoaded || hasBeenHome || connection.trouble != "" ? Connectioncovers.connectingText() : tip(),
    };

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
        if (state.iStartedGame)
            return;

        Signals.leaveAsked.Raise(gameleavePanelVIP.view);
        gameleavePanelVIP.open();
    }

    void onleaveGamePressedCancel() => gameleavePanelVIP.close();
}
