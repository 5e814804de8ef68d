namespace Game;

/// <summary>Keeps the player in the voice channel of the room, which also carries its chat.</summary>
public sealed class Vivoxconnectionmanager : Roompart<Vivoxconnectionmanager>
{
    const string noVoice = "This server has no voice, so nobody can talk or write here.";

    Countdown pause;
    int failures;

    /// <summary>A new <see cref="channel"/> has begun: it knows nothing of who is muted.</summary>
    public readonly Signal joining = new();

    /// <summary>The server has sent the player out of the channel, or the account has entered it elsewhere.</summary>
    public readonly Signal sentAway = new();

    /// <summary>The sender's id, as the server vouches for it, and the text.</summary>
    public readonly Signal<(string senderId, string json)> textReceived = new();

    /// <summary>None outside a room.</summary>
    public VoiceRoom? channel { get; private set; }

    public bool isVivoxReady => channel is { State: VoiceRoomState.Connected };

    /// <summary>The server has told the room since the club line was last down. Until then the seats are only a memory.</summary>
    public bool isRoomCurrent { get; private set; }

    /// <summary>The server has no voice for any room. It is asked again at the next entry.</summary>
    public bool isUnavailable => channel is { State: VoiceRoomState.Unavailable };

    bool hasEnded => channel is null or { State: VoiceRoomState.Refused or VoiceRoomState.SentAway };

    /// <summary>Says why the channel can't be used now.</summary>
    public void tellNotReady(string whileConnecting, string picture) => tell(isUnavailable ? noVoice : whileConnecting, picture);

    protected override void Created()
    {
        host.admitted.Listen(this, onAdmitted);
        host.left.Listen(this, ShutDownCall);
    }

    protected override void Update(float seconds)
    {
        isRoomCurrent &= line.isAuthenticated;
        if (connection.isSignedInElsewhere)
            ShutDownCall();
        else if (isVivoxReady)
            failures = 0;
        else if (isRoomCurrent && hasEnded && !pause.IsRunning)
            joiningVivoxChannel();
    }

    protected override void Paused() => ShutDownCall();

    protected override void Destroyed() => ShutDownCall();

    /// <summary>A channel that is waiting to try again might wait long, so it is replaced too.</summary>
    void onAdmitted()
    {
        isRoomCurrent = true;
        if (!isVivoxReady && !isUnavailable)
            joiningVivoxChannel();
    }

    void joiningVivoxChannel()
    {
        channel?.Destroy();
        pause = Countdown.Of(Retries.pauseAfter(++failures));
        channel = GameLoop.Add(new VoiceRoom(new(() => connection.defaultURL, connection.getToken, $"club/{room!._id}")));
        channel.TextReceived += (peer, json) => textReceived.Raise((peer.Id, json));
        channel.StateChanged += onStateChanged;
        joining.Raise();
    }

    void onStateChanged(VoiceRoomState state)
    {
        if (state == VoiceRoomState.Unavailable)
            tell(noVoice, "microphone");
        else if (state == VoiceRoomState.SentAway)
            sentAway.Raise();
    }

    void ShutDownCall()
    {
        isRoomCurrent = false;
        channel?.Destroy();
        channel = null;
    }
}
