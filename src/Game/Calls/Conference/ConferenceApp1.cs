using Rules;

namespace Game;

/// <summary>
/// The voice conference of a board for three or four. It joins by itself once the microphone is allowed, and is in the room exactly
/// while the player may talk. Whose voice is whose the server says: a seat that a peer names is never believed.
/// </summary>
public class ConferenceApp1(Boardcalls calls) : Component
{
    const double secondsUntilJoin = 2.5;

    /// <summary>The own seat: the microphone is off. Another seat: it is silenced here.</summary>
    readonly bool[] muteStatus = new bool[Seats.Count];
    readonly bool[] OpponenMikeStatus = new bool[Seats.Count];
    Countdown untilJoin;
    bool owesGreeting;
    bool? announcedMute;

    /// <summary>The server has refused or ended it. Only a tap on the microphone key tries again.</summary>
    bool hasFailed;

    public VoiceRoom? mCall { get; private set; }

    public bool isJoined => mCall?.State is VoiceRoomState.Connected or VoiceRoomState.Reconnecting;

    /// <summary>Also shortly before it joins, so that the microphone can be muted before it ever opens.</summary>
    public bool isOn => calls.isAtBoard && Devicesettings.allowsMicrophone && !hasFailed;

    public virtual bool offersVideo => false;

    public bool isCameraWanted { get; set; }

    protected int ownSeat => calls.ownSeat;

    protected virtual Conferencetexts texts => Conferencetexts.plain;

    protected virtual double joinDelay => secondsUntilJoin;

    public bool isMuted(int seat) => muteStatus[seat];

    public bool hasMicrophoneOff(int seat) => seat == ownSeat
        ? mCall is not { IsMicrophoneOn: true } || Talkdevices.troubleOf(mCall) is not null
        : OpponenMikeStatus[seat];

    public VoicePeer? peerAt(int seat) => state.board.playerAt(seat) is { } player ? mCall?.Peer(player.id) : null;

    public void setMuted(int seat, bool isMuted)
    {
        muteStatus[seat] = isMuted;
        AudiocallManager.store(seat, ownSeat, isMuted);
        applyMutes();
    }

    /// <summary>By the player's wish: at once, and with the microphone on.</summary>
    public void JoinButtonPressed()
    {
        hasFailed = false;
        untilJoin = default;
        setMuted(ownSeat, false);
    }

    public void ShutdownButtonPressed()
    {
        mCall?.SendText(texts.farewell);
        mCall?.Destroy();
        mCall = null;
        isCameraWanted = false;
    }

    public void fail()
    {
        hasFailed = true;
        ShutdownButtonPressed();
    }

    protected override void Created()
    {
        untilJoin = Countdown.Of(joinDelay);
        AudiocallManager.keepForBoard(state.board.boardId);
        for (int seat = 0; seat < Seats.Count; seat++)
            muteStatus[seat] = AudiocallManager.isMuted(seat, ownSeat);
    }

    protected override void Update(float seconds)
    {
        if (!isOn)
            ShutdownButtonPressed();
        else if (mCall is null && !untilJoin.IsRunning)
            Setup();
        if (mCall is null)
            return;
        calls.useDevices(mCall, microphone: !muteStatus[ownSeat], camera: isCameraWanted);
        announce(mCall);
    }

    protected override void Paused() => ShutdownButtonPressed();

    /// <summary>The microphone is as it was, once the player has had a moment to see the board.</summary>
    protected override void Resumed() => untilJoin = Countdown.Of(secondsUntilJoin);

    protected virtual void onJoined()
    {
    }

    static int? seatOf(VoicePeer peer) => state.board.boardPlayers.FirstOrDefault(player => player.id == peer.Id && !player.isOwn)?.locationId;

    void Setup()
    {
        mCall = Boardcalls.enterRoom("conferenceapp");
        mCall.StateChanged += onRoomChanged;
        mCall.PeerJoined += OnNewCall;
        mCall.TextReceived += onText;
        applyMutes();
    }

    void applyMutes()
    {
        foreach (var player in state.board.boardPlayers)
            mCall?.SetVolume(player.id, muteStatus[player.locationId] ? 0 : 1);
    }

    /// <summary>Each newcomer learns the seat and how the microphone stands.</summary>
    void announce(VoiceRoom room)
    {
        if (room.State != VoiceRoomState.Connected)
            return;
        if (owesGreeting)
            room.SendText(texts.greeting + ownSeat);
        owesGreeting = false;
        bool isOff = hasMicrophoneOff(ownSeat);
        if (isOff != announcedMute)
            room.SendText((isOff ? texts.muted : texts.unmuted) + ownSeat);
        announcedMute = isOff;
    }

    void onRoomChanged(VoiceRoomState room)
    {
        if (room == VoiceRoomState.Connected)
            onJoined();
        else if (room is VoiceRoomState.Refused or VoiceRoomState.Unavailable or VoiceRoomState.SentAway)
            fail();

        // At the result it only means that the others have gone.
        if (room == VoiceRoomState.Refused && calls.mayTalk)
            Uicontroller.cannotdisableAutoPanel("Connection Problem");
        else if (room == VoiceRoomState.Unavailable)
            Uicontroller.cannotdisableAutoPanel(Boardcalls.noCalls);
    }

    void OnNewCall(VoicePeer peer)
    {
        if (seatOf(peer) is not { } seat)
        {
            mCall?.SetVolume(peer.Id, 0);
            return;
        }

        OpponenMikeStatus[seat] = false;
        owesGreeting = true;
        announcedMute = null;
        Signals.voiceConnected.Raise(mCall!);
    }

    void onText(VoicePeer peer, string text)
    {
        if (seatOf(peer) is { } seat && Conferencetexts.saysMuted(text, seat) is { } isOff)
            OpponenMikeStatus[seat] = isOff;
    }
}
