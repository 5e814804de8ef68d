using Avalonia.Controls;

namespace Game;

/// <summary>A call that nobody answers, then one that the player accepts. The other side is only panels and waits.</summary>
public sealed class Callingtutorial : Component
{
    const double ringingSeconds = 6;
    const double notAnsweredSeconds = 3;
    const double silenceSeconds = 3;
    const double incomingAfter = 1.5;
    const double hintAfter = .5;
    const double chatAfter = 1.5;

    readonly GamePlayTutorial tutorial;
    readonly PanelAnimManager<Boardveil> CallingPnl, CallNotAnswered, RequestingPnl;
    readonly Key AcceptcallButton = new() { Classes = { "small" }, Tone = Tone.Go };

    public Callingtutorial(GamePlayTutorial tutorial)
    {
        this.tutorial = tutorial;
        CallingPnl = new(this, Level.OnPage, () => card("Calling...", new Waiting { BallSize = 12 }));
        CallNotAnswered = new(this, Level.OnPage, () => card("Call not answered", declinedPicture()));
        RequestingPnl = new(this, Level.OnPage, () => card("Wants to start a video call", AcceptcallButton));
    }

    Key videCallButton => tutorial.table.bar.callKey;

    public void StartCallTutorial()
    {
        tutorial.begin(Lesson.call);
        tutorial.instruct("Tap on video button to start Video Chat");
        After(0, _StartCallingTutorial);
    }

    protected override void Created()
    {
        videCallButton.onTap(startCalling);
        AcceptcallButton.say("Accept");
        AcceptcallButton.onTap(AcceptButton);
    }

    static Image declinedPicture() => new() { Source = Art.Picture("declined"), Width = 48 };

    static Boardveil card(string english, Control farEnd)
    {
        var card = new Banner { Lead = GamePlayTutorial.opponentFace(), Content = farEnd };
        card.sayTitle("Opponent");
        card.say(english);
        return new(card);
    }

    void _StartCallingTutorial() => (videCallButton.IsEnabled, tutorial.hint) = (true, videCallButton);

    void startCalling()
    {
        tutorial.instruct("Waiting for the Opponent to accept your call");
        (videCallButton.IsEnabled, tutorial.hint) = (false, null);
        CallingPnl.open();
        Run(OffCalling);
    }

    async Task OffCalling()
    {
        await Seconds(ringingSeconds);
        tutorial.instruct("Once opponent will Accept Your call, you can start video chat");
        CallingPnl.close();
        CallNotAnswered.open();
        await Seconds(notAnsweredSeconds);
        CallNotAnswered.close();
        await Seconds(silenceSeconds);
        tutorial.instruct("Opponent'S call request can be accepted by tapping on accept button");
        await _StartRequestingTutorial();
    }

    async Task _StartRequestingTutorial()
    {
        await Seconds(incomingAfter);
        RequestingPnl.open();
        Sounds.sounds.playgenericNotificationSound();
        await Seconds(hintAfter);
        if (RequestingPnl.isOpen)
            tutorial.hint = AcceptcallButton;
    }

    void AcceptButton()
    {
        tutorial.instruct("Great ... You can start chat now");
        (AcceptcallButton.IsEnabled, tutorial.hint) = (false, null);
        RequestingPnl.close();
        After(chatAfter, ShowFinalScreen);
    }

    void ShowFinalScreen()
    {
        tutorial.instruct("Click on chat button to start text chat");
        tutorial.chatTutorial.startchattutorial();
    }
}
