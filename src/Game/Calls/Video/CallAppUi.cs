/*
 * Turns the state of the call into videos, keys and notices on the table, and passes taps back to
 * CallApp. Each Update first follows the start and end of the call, then either redraws through
 * showOrEnd or hides the view. The drawing reads CallApp afresh, so this class holds only what the
 * call does not know: the key lock, the time left for the permission prompt and the enlarged seat.
 * If drawing throws, the base class calls endTalk, which hangs up.
 */
namespace Game;

/// <summary>Shows in each frame where the call stands. Its view is built when there is first something to show.</summary>
public sealed class CallAppUi(Boardcalls calls, CallApp mApp) : Callscreen
{
    /// <summary>A second tap must not undo the first: call and hang-up keys rest for so long after each other.</summary>
    const double lockSeconds = 2;
    const double promptSeconds = 12;

    Countdown keysLocked;
    /// <summary>
    /// Set once with the screen and not restarted, so the prompt can come up only in the first 12
    /// seconds.
    /// </summary>
    readonly Countdown permisionPanel = Countdown.Of(promptSeconds);
    bool wasInCall;
    bool wasChoosingPawn;

    /// <summary>The seat whose video covers the board.</summary>
    int? scaledSeat;

    CallView? built;

    /// <summary>
    /// Builds on first use. Update goes through the built field when it hides things, so that
    /// hiding alone does not create the view.
    /// </summary>
    CallView view => built ??= build();

    int peerSeat => mApp.remotepersonLocalId;

    string opponentName => state.board.playerAt(peerSeat)?.name ?? "";

    string? trouble => Talkdevices.troubleOf(mApp.mCall);

    /// <summary>
    /// Stricter than not being muted: without permission or with a device in trouble the player
    /// counts as unheard too, and key and frame show it.
    /// </summary>
    bool isHeard => !mApp.IsMute && Devicesettings.allowsMicrophone && trouble is null;

    bool isPromptDue => permisionPanel.IsRunning && !Devicesettings.wasAsked && mApp.isPossible;

    public void closeVideoOverlay() => scaledSeat = null;

    protected override void Created()
    {
        calls.table.bar.callKey.onTap(mApp.onVideoOpened);
        calls.table.bar.chatButton.onTap(closeVideoOverlay, clicks: false);
        calls.letEscapeShrink(() => scaledSeat is not null, closeVideoOverlay);
    }

    protected override void Update(float seconds)
    {
        // Comes before the call key is set, so that a call which has just ended locks that key in
        // the same frame.
        followCall();
        calls.table.bar.callKey.IsEnabled = mApp is { phase: Callphase.idle, isPossible: true } && !keysLocked.IsRunning;
        // A notice can outlive its call. After 25 seconds unanswered the phase is idle again, yet
        // "Call not answered" keeps the view up for 3 seconds more.
        bool hasNews = mApp.phase != Callphase.idle || mApp.notice is { shown.IsRunning: true } || isPromptDue;
        if (hasNews)
            showOrEnd();
        else
            built?.showNothing();
    }

    void followCall()
    {
        bool isInCall = mApp.mCall is not null;
        // Both the start and the end of a call start the lock.
        if (isInCall != wasInCall)
            keysLocked = Countdown.Of(lockSeconds);
        // Only the moment a pawn choice begins closes the large video; the player may enlarge it
        // again while the choice is still open.
        if (!isInCall || (calls.mustChoosePawn && !wasChoosingPawn))
            closeVideoOverlay();
        wasInCall = isInCall;
        wasChoosingPawn = calls.mustChoosePawn;
    }

    CallView build()
    {
        var made = new CallView(calls.table, peerSeat);
        made.acceptKey.onTap(mApp.acceptVideoInvitation);
        made.declineKey.onTap(mApp.declineVideoInvitation);
        made.endKey.onTap(mApp.onVideoClosed);
        made.microphoneKey.onTap(onMicrophoneKey);
        made.peerSoundKey.onTap(() => mApp.silencePeer(!mApp.isPeerSilenced));
        made.peerEnlargeKey.onTap(() => scaledSeat = peerSeat);
        made.ownEnlargeKey.onTap(() => scaledSeat = calls.ownSeat);
        made.enlarged.shrinkKey.onTap(closeVideoOverlay);
        made.enlarged.overlayKey.IsVisible = true;
        made.allowKey.onTap(() => Devicesettings.answer(allows: true));
        return made;
    }

    void onMicrophoneKey()
    {
        // Goes by isHeard, not by IsMute: an unmuted player who can't be heard is asked for
        // permission instead of being muted.
        if (isHeard)
            mApp.SetMute(true);
        else
            calls.permissions.takePermission(needsCamera: false, _ => mApp.SetMute(false));
    }

    protected override void endTalk() => mApp.ShutdownButtonPressed();

    protected override void show()
    {
        view.showPhase(mApp.phase, isEnlarged: scaledSeat is not null);
        view.endKey.IsEnabled = !keysLocked.IsRunning;
        view.microphoneKey.showMicrophone(isHeard);
        view.peerSoundKey.showSound(isOn: !mApp.isPeerSilenced, opponentName);
        showVideo(view.peerVideo, peerSeat);
        showVideo(view.ownVideo, calls.ownSeat);
        view.ownVideo.showCredit(mApp.creditSecondsLeft);
        if (scaledSeat is { } seat)
        {
            showVideo(view.enlarged.video, seat);
            // With the own video enlarged, the null room hides the inset, which would show the
            // same picture twice.
            view.enlarged.showOwnInset(calls.table, seat == peerSeat ? mApp.mCall : null);
            view.enlarged.showOverlay(mApp.mCall?.OwnPicture, mApp.peer?.Picture);
        }

        showNotice();
    }

    void showVideo(Callvideo video, int seat)
    {
        var room = mApp.mCall;
        if (seat == calls.ownSeat)
        {
            video.showOwn(calls.table, room);
            video.frame.IsMuted = !isHeard;
            video.frame.IsBusy = false;
            video.showCaption(trouble);
        }
        else
        {
            video.showPeer(calls.table, seat, mApp.peer);
            video.frame.IsMuted = mApp.isPeerMuted;
            video.frame.IsBusy = mApp.phase is Callphase.connecting or Callphase.rebuilding;
            video.showCaption(mApp.phase == Callphase.invited ? "{0} invites you for video call" : null, opponentName);
        }
    }

    void showNotice()
    {
        var notice = mApp.notice is { shown.IsRunning: true } current ? current : null;
        // In the idle phase this is reached only for a running notice or a due prompt, so without
        // a notice it is the prompt.
        view.allowKey.IsVisible = mApp.phase == Callphase.idle && notice is null;
        if (mApp.phase == Callphase.calling)
            view.showNotice("Calling", "call");
        else if (mApp.phase == Callphase.connecting)
            view.showNotice("Connecting Please Wait", "hourglass");
        else if (mApp.phase == Callphase.rebuilding)
            view.showNotice("Reconnecting", "hourglass");
        else if (view.allowKey.IsVisible)
            view.showNotice("Calls need camera and microphone");
        else
            view.showNotice(notice?.english, notice?.picture, opponentName);
    }
}
