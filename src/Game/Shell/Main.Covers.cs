using Avalonia.Controls;

namespace Game;

// What lies over the lobby while it can't be used, and the question before leaving it.
public sealed partial class Main
{
    const double longestQuietWait = .7;

    readonly PanelAnimManager<Cover> connectivitypanel;
    readonly PanelAnimManager<Cover> noInternetPanel;
    readonly PanelAnimManager<Question> multipleconnectionDetectedPanel;
    readonly PanelAnimManager<Question> gameleavePanelVIP;
    Panel? quietCover;
    bool hasBeenHome;

    /// <summary>The maintenance panel says better than the cover why the player must wait.</summary>
    static bool isExplained => Checkforupdates.checkforupdates is { showsMaintenance: true };

    /// <summary>Each cover follows from the state of this frame, so none can outlast its reason.</summary>
    void updateCovers()
    {
        bool isOffline = !Checkinternetconnectivity.instance.isInternetActive;
        bool isWaiting = connection.coversLobby || (!connection.isLobbyLoaded && !loginScreenPanel.isOpen);
        noInternetPanel.show(isOffline);
        multipleconnectionDetectedPanel.show(connection.isSignedInElsewhere);
        connectivitypanel.show(isWaiting && quietCover is null && !isOffline && !connection.isSignedInElsewhere && !isExplained);
        if (connectivitypanel.isOpen)
            connectivitypanel.view.Text = connection.isLobbyLoaded || hasBeenHome ? Words.of("Connecting Please Wait..") : tip();
        hasBeenHome |= connection.isLobbyLoaded;
    }

    /// <summary>Most sign-ins are over before a cover could fade in. For that long the page is only kept from taps.</summary>
    void beginQuietWait()
    {
        quietCover = this.mount(new Panel(), Level.Room);
        After(longestQuietWait, () =>
        {
            endQuietWait();
            updateCovers();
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
        question.say("Do you want to leave the game?");
        return question;
    }

    public void askToLeave()
    {
        if (!state.iStartedGame)
            gameleavePanelVIP.open();
    }

    void onleaveGamePressedCancel() => gameleavePanelVIP.close();
}
