/*
 * Plays a scripted call in the real call panels. StartCallTutorial offers the video key, its tap
 * runs startCalling, and OffCalling then leads on timers through an unanswered call to an incoming
 * one. There the script stops until the player taps accept; AcceptButton shows the connected call
 * and ShowFinalScreen hands over to the chat lesson. show draws every phase and also decides
 * whether the ringing sounds.
 */
namespace Game;

/// <summary>A call that nobody answers, then one that the player accepts. The panels are the real ones; no device is opened.</summary>
public sealed class Callingtutorial : Component
{
    const double ringingSeconds = 6;
    const double notAnsweredSeconds = 3;
    const double silenceSeconds = 3;
    const double incomingAfter = 1.5;
    const double hintAfter = .5;
    const double chatAfter = 1.5;

    readonly GamePlayTutorial tutorial;
    readonly CallView panels;

    public Callingtutorial(GamePlayTutorial tutorial)
    {
        this.tutorial = tutorial;
        panels = new(tutorial.table, GamePlayTutorial.greenSeat);
    }

    Key videCallButton => tutorial.table.bar.callKey;

    Key AcceptcallButton => panels.acceptKey;

    public void StartCallTutorial()
    {
        tutorial.begin(Lesson.call);
        tutorial.instruct("Tap on video button to start Video Chat");
        After(0, _StartCallingTutorial);
    }

    /// <summary>
    /// Wires both keys once. Decline is disabled because the lesson has no path for it: accepting
    /// is the only way on from the incoming call.
    /// </summary>
    protected override void Created()
    {
        videCallButton.onTap(startCalling);
        panels.declineKey.IsEnabled = false;
        AcceptcallButton.onTap(AcceptButton);
    }

    /// <summary>
    /// The lesson may be left while a call is ringing, and the sound would otherwise go on.
    /// </summary>
    protected override void Destroyed() => Sounds.sounds.stopvideocallringing();

    /// <summary>The own keys stay away: the lesson's instruction lies there.</summary>
    void show(Callphase phase, string? notice = null, string? picture = null)
    {
        panels.peerVideo.showPeer(tutorial.table, GamePlayTutorial.greenSeat, peer: null);
        panels.peerVideo.portrait.IsTalking = phase == Callphase.connected;
        panels.peerVideo.showCaption(phase == Callphase.invited ? "Wants to start a video call" : null);
        panels.ownVideo.showOwn(tutorial.table, room: null);
        panels.showPhase(phase);
        panels.showNotice(notice, picture);
        // Follows showPhase so that the visibility set here is what counts, whatever that has done
        // with the keys.
        panels.ownKeys.IsVisible = false;
        panels.peerKeys.IsVisible = phase == Callphase.invited;
        if (phase is Callphase.calling or Callphase.invited)
            Sounds.sounds.playvideocallringing();
        else
            Sounds.sounds.stopvideocallringing();
    }

    void _StartCallingTutorial()
    {
        videCallButton.IsEnabled = true;
        tutorial.hint = videCallButton;
    }

    void startCalling()
    {
        tutorial.instruct("Waiting for the Opponent to accept your call");
        // A second tap would start a second OffCalling beside the first, and their phases would
        // mix.
        videCallButton.IsEnabled = false;
        tutorial.hint = null;
        show(Callphase.calling, "Calling...", "call");
        Run(OffCalling);
    }

    /// <summary>
    /// Timed from the tap: ringing until 6 seconds, "not answered" until 9, silence until 12, the
    /// incoming call at 13.5 and the hint on the accept key at 14.
    /// </summary>
    async Task OffCalling()
    {
        await Seconds(ringingSeconds);
        tutorial.instruct("Once opponent will Accept Your call, you can start video chat");
        show(Callphase.idle, "Call not answered", "declined");
        await Seconds(notAnsweredSeconds);
        show(Callphase.idle);
        await Seconds(silenceSeconds);
        tutorial.instruct("Opponent'S call request can be accepted by tapping on accept button");
        await _StartRequestingTutorial();
    }

    async Task _StartRequestingTutorial()
    {
        await Seconds(incomingAfter);
        show(Callphase.invited);
        await Seconds(hintAfter);
        // The player may accept within the half second before the hint. AcceptButton has then
        // disabled the key and cleared the hint, which must not come back.
        if (AcceptcallButton.IsEnabled)
            tutorial.hint = AcceptcallButton;
    }

    void AcceptButton()
    {
        tutorial.instruct("Great ... You can start chat now");
        AcceptcallButton.IsEnabled = false;
        tutorial.hint = null;
        show(Callphase.connected);
        After(chatAfter, ShowFinalScreen);
    }

    /// <summary>
    /// Hides the call before the chat lesson starts, which takes over from here.
    /// </summary>
    void ShowFinalScreen()
    {
        show(Callphase.idle);
        tutorial.instruct("Click on chat button to start text chat");
        tutorial.chatTutorial.startchattutorial();
    }
}
