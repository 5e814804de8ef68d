namespace Game;

// The invitation goes over the main connection. It only tells the other that a call is wanted: the call is there when both are in its room.
public sealed partial class CallApp
{
    const double crossingSeconds = 20;
    const double declinedSeconds = 6;

    /// <summary>The last own one. None after an answer to the other's.</summary>
    EventEmiter? invitation;

    /// <summary>While it runs the other is still waiting, and the call key accepts instead of inviting.</summary>
    Countdown localTimer;

    bool calleventArrived => localTimer.IsRunning;

    /// <summary>The call key.</summary>
    public void onVideoOpened()
    {
        if (calleventArrived)
            acceptVideoInvitation();
        else if (Shopdoor.isBuying(Rewarditem.videoCredits))
            Uicontroller.cannotdisableAutoPanel("Video call activation in progress please wait..");
        else if (mayCall)
            calls.permissions.takePermission(needsCamera: true, invite);
        else
            showvideoCreditsError();
    }

    public void acceptVideoInvitation()
    {
        Sounds.sounds.stopvideocallringing();
        calls.permissions.takePermission(needsCamera: true, answer);
    }

    public void declineVideoInvitation()
    {
        connection.CallFireBase("video_call_reject_button_clicked");
        reject();
    }

    /// <summary>The hang-up key.</summary>
    public void onVideoClosed()
    {
        ShutdownButtonPressed();
        state.send("cancelCall");
        connection.CallFireBase("video_call_disconnected");
    }

    protected override void Created() => EventListner.eventListner.listen(this,
    [
        ("callRequested", _ => onCallRequested(), Guards.usual),
        ("callAccepted", toThisCall(onCallAccepted), Guards.usual),
        ("callRejected", toThisCall(onCallRejected), Guards.usual),
        ("callCancelled", toThisCall(onCallCancelled), Guards.skipWhilePaused | Guards.heard),
        ("callErrorSent", toThisCall(onCallErrorSent), Guards.join | Guards.heard),
    ]);

    /// <summary>What was written before the server had the invitation is about an earlier call.</summary>
    Action<Payload> toThisCall(Action handler) => _ =>
    {
        if (invitation?.sending is not { } sent || connection.isOlderThan(sent) != true)
            handler();
    };

    void resetLocalTimer() => localTimer = default;

    void invite(bool isAllowed)
    {
        if (!isAllowed || mCall is not null || !isPossible)
            return;
        invitation = state.send("requestCall");
        SetupCall(Callphase.calling);
    }

    /// <summary>The caller may have given up while the permission was asked for.</summary>
    void answer(bool isAllowed)
    {
        if (!calleventArrived || mCall is not null || !isPossible)
            return;
        if (!isAllowed)
        {
            reject();
            return;
        }

        resetLocalTimer();
        state.send("acceptCall");
        invitation = null;
        SetupCall(Callphase.connecting);
        connection.CallFireBase("video_call_accept_button_clicked");
    }

    void reject()
    {
        ShutdownButtonPressed();
        state.send("rejectCall");
    }

    void showvideoCreditsError()
    {
        connection.CallFireBase("video_call_button_clicked_no_credits");
        tell("Not enough video credits", noticeSeconds, "credits-1");
        Shopdoor.offerMissing(Shopsection.video, Popuppoint.bottom);
    }

    /// <summary>Invitations that cross need no answer: both callers are on their way into the room.</summary>
    void onCallRequested()
    {
        if (!isPossible)
            return;
        localTimer = Countdown.Of(crossingSeconds);
        if (mCall is null)
            enter(Callphase.invited);
    }

    void onCallAccepted()
    {
        if (phase == Callphase.calling)
            enter(Callphase.connecting);
    }

    void onCallRejected()
    {
        ShutdownButtonPressed();
        tell("{0} Rejected your call invitation", declinedSeconds);
    }

    void onCallCancelled()
    {
        ShutdownButtonPressed();
        tell("{0} Canceled Call", noticeSeconds);
    }

    void onCallErrorSent()
    {
        ShutdownButtonPressed();
        PoorNetworkpnlShow();
    }

    void CallDisconnectduetoNetwork()
    {
        onCallErrorSent();
        state.send("callErrorSent");
        Sounds.sounds.playvideocallDisconnnectSound();
        connection.CallFireBase("video_call_connection_failed");
    }

    void endForLackOfRelay()
    {
        CallDisconnectduetoNetwork();
        tell(Boardcalls.noCalls, declinedSeconds);
    }

    void PoorNetworkpnlShow() => tell("Connection Problem", shortNoticeSeconds);
}
