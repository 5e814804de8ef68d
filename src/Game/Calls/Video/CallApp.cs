namespace Game;

/// <summary>The video call of a board for two. It keeps the state; <see cref="CallAppUi"/> shows it.</summary>
public sealed partial class CallApp(Boardcalls calls, int opponentId) : Component
{
    const string shutdownText = "manually shutdown";
    const string mutedText = "Muted$$$";
    const string unmutedText = "UnMuted$$$";

    /// <summary>Pictures come upright from a desktop, so the other's system is of no interest here.</summary>
    const string systemText = "##@@deviceOS@@##:ios";

    const double invitationSeconds = 15;
    const double callwaitSeconds = 25;
    const double secondsUntilRebuildable = 2;

    /// <summary>Four windows of 15 seconds, each with its check 3 seconds later.</summary>
    const double rebuildSeconds = 4 * (15 + 3);

    const double shortNoticeSeconds = 2;
    const double noticeSeconds = 3;

    bool hasAnnouncedMute;

    public Callphase phase { get; private set; }

    public double secondsInPhase { get; private set; }

    public VoiceRoom? mCall { get; private set; }

    public VoicePeer? peer => mCall?.Peers is [var first, ..] ? first : null;

    public int remotepersonLocalId => opponentId;

    public Callnotice? notice { get; private set; }

    /// <summary>Every call starts unmuted; one that comes back after a drop stays as it was.</summary>
    public bool IsMute { get; private set; }

    public bool isPeerMuted { get; private set; }

    public bool isPeerSilenced { get; private set; }

    public bool isPossible => calls.mayTalk && calls.isInPlay(opponentId);

    public void SetMute(bool isMute)
    {
        IsMute = isMute;
        useDevices();
    }

    public void silencePeer(bool isSilenced)
    {
        isPeerSilenced = isSilenced;
        mCall?.Volume = isSilenced ? 0 : 1;
    }

    /// <summary>Every end of a call or an invitation comes through here. The devices are closed when it returns.</summary>
    public void ShutdownButtonPressed()
    {
        mCall?.SendText(shutdownText);
        mCall?.Destroy();
        mCall = null;
        IsMute = false;
        isPeerMuted = false;
        isPeerSilenced = false;
        resetLocalTimer();
        state.deleteInstanceIfAlreadyExist("requestCall");
        if (phase != Callphase.idle)
            enter(Callphase.idle);
    }

    protected override void Update(float seconds)
    {
        secondsInPhase += seconds;
        if (phase == Callphase.idle)
            return;
        if (!isPossible)
            withdraw();
        endWhatIsOverdue();
        useDevices();
    }

    protected override void Paused()
    {
        if (phase != Callphase.idle)
            state.send("cancelCall");
        ShutdownButtonPressed();
        notice = null;
    }

    protected override void Destroyed() => Sounds.sounds.stopvideocallringing();

    /// <summary>Who asks to leave may have to stay, and nobody is to go on ringing for them then.</summary>
    void withdraw()
    {
        if (state.isFireLeaveBoard)
            state.send("cancelCall");
        ShutdownButtonPressed();
    }

    void enter(Callphase next)
    {
        phase = next;
        secondsInPhase = 0;
        notice = null;
        if (next is Callphase.invited or Callphase.calling)
            Sounds.sounds.playvideocallringing();
        else
            Sounds.sounds.stopvideocallringing();
        Boardads.instance?.ManageRewardedIntDuringVideoCall(show: mCall is null);
    }

    void tell(string english, double seconds, string picture = "declined") => notice = new(english, picture, Countdown.Of(seconds));

    void endWhatIsOverdue()
    {
        if (phase == Callphase.invited && secondsInPhase >= invitationSeconds)
        {
            enter(Callphase.idle);
        }
        else if ((phase is Callphase.calling or Callphase.connecting) && secondsInPhase >= callwaitSeconds)
        {
            ShutdownButtonPressed();
            tell("Call not answered", noticeSeconds);
            connection.CallFireBase("video_call_not_answered");
        }
        else if (phase == Callphase.rebuilding && secondsInPhase >= rebuildSeconds)
        {
            ShutdownButtonPressed();
            tell("Reconnecting Failed", shortNoticeSeconds);
        }
    }

    void SetupCall(Callphase first)
    {
        isCaller = first == Callphase.calling;
        mCall = Boardcalls.enterRoom("callapp");
        mCall.StateChanged += onRoomChanged;
        mCall.PeerJoined += _ => onPeerJoined();
        mCall.PeerLeft += _ => onPeerLeft();
        mCall.TextReceived += (_, text) => onText(text);
        enter(first);
        connection.CallFireBase("video_call_button_clicked");
    }

    /// <summary>The other sees the mark whenever nothing can be heard: muted, not allowed, or without a microphone.</summary>
    void useDevices()
    {
        if (mCall is null)
            return;
        calls.useDevices(mCall, microphone: !IsMute, camera: true);
        bool isSilent = !mCall.IsMicrophoneOn || Talkdevices.troubleOf(mCall) is not null;
        if (isSilent != hasAnnouncedMute && peer is not null && mCall.SendText(isSilent ? mutedText : unmutedText))
            hasAnnouncedMute = isSilent;
    }

    void onRoomChanged(VoiceRoomState room)
    {
        if (room == VoiceRoomState.SentAway)
            ShutdownButtonPressed();
        else if (room == VoiceRoomState.Refused)
            CallDisconnectduetoNetwork();
        else if (room == VoiceRoomState.Unavailable)
            endForLackOfRelay();
    }

    void onPeerJoined()
    {
        isPeerMuted = false;
        hasAnnouncedMute = false;
        enter(Callphase.connected);
        connection.CallFireBase("video_call_connection_established");
        Signals.voiceConnected.Raise(mCall!);

        // Who was there first is announced before the own connection counts as open.
        Run(async () =>
        {
            await Until(() => mCall?.State is not (VoiceRoomState.Connecting or VoiceRoomState.Reconnecting));
            mCall?.SendText(systemText);
        });
    }

    void onPeerLeft()
    {
        if (phase != Callphase.connected)
            return;
        Sounds.sounds.playvideocallDisconnnectSound();
        if (secondsInPhase >= secondsUntilRebuildable)
        {
            mCall?.PictureFormat = CameraFormat.WeakLine;
            enter(Callphase.rebuilding);
            return;
        }

        ShutdownButtonPressed();
        PoorNetworkpnlShow();
    }

    void onText(string text)
    {
        if (text is mutedText or unmutedText)
        {
            isPeerMuted = text == mutedText;
        }
        else if (text == shutdownText)
        {
            Sounds.sounds.playvideocallDisconnnectSound();
            ShutdownButtonPressed();
        }
    }
}
