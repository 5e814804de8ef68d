namespace Game;

// What lies over the lobby while it can't be used, and the question before leaving it.
public sealed partial class Main
{
    public readonly PanelAnimManager<Cover> connectivitypanel;
    public readonly PanelAnimManager<Cover> noInternetPanel;
    public readonly PanelAnimManager<Question> multipleconnectionDetectedPanel;

    readonly PanelAnimManager<Question> gameleavePanelVIP;
    bool coverSaysConnecting;

    /// <summary>The cover shows a tip while the player signs in, and these words once a connection was lost.</summary>
    public void showConnectingText()
    {
        if (!coverSaysConnecting)
            connectivitypanel.view.say("Connecting Please Wait..");
        coverSaysConnecting = true;
    }

    Cover buildConnectingCover()
    {
        var cover = new Cover();
        cover.say(Widget.TextProperty, tip);
        return cover;
    }

    static Cover buildNoInternetCover()
    {
        var cover = new Cover { Picture = Art.Picture("offline") };
        cover.say("No Internet Connection");
        return cover;
    }

    static Question buildMultipleConnectionPanel()
    {
        var panel = new Question { Picture = Art.Picture("phone"), YesTone = Tone.Rose };
        panel.say("Your account is now in use on another device.");
        panel.sayYes("Quit", Desktop.current.quit);
        return panel;
    }

    Question buildLeaveQuestion()
    {
        var question = new Question { Picture = Art.Picture("door"), YesTone = Tone.Rose };
        question.say("Do you want to leave the game?");
        question.sayNo("Stay", onleaveGamePressedCancel);
        question.sayYes("Leave", Desktop.current.quit);
        return question;
    }

    void askToLeave()
    {
        if (!state.iStartedGame)
            gameleavePanelVIP.open();
    }

    void onleaveGamePressedCancel() => gameleavePanelVIP.close();
}
