using Wire;

namespace Engine;

public enum VoiceRoomState
{
    Connecting,
    Connected,

    /// <summary>The connection is lost and comes back by itself. Until then there are no peers.</summary>
    Reconnecting,

    /// <summary>The server does not let the player in. This is the end, like the three that follow.</summary>
    Refused,

    /// <summary>The server has no relay at all.</summary>
    Unavailable,

    /// <summary>The player was thrown out or has entered elsewhere, or the room was closed.</summary>
    SentAway,
    Left,
}

/// <summary>
/// The player in a call or a voice room, from <see cref="GameLoop.Add"/> until the component is destroyed, which also closes
/// microphone and camera. All members and events belong to the game's thread; sound and pictures never wait for a frame.
/// </summary>
public sealed partial class VoiceRoom(VoiceAddress address) : Component, IRelayListener
{
    /// <summary>Who speaks is looked up in each frame, so these may not be far apart.</summary>
    const double SecondsBetweenLooks = .1;

    const double SecondsForReceipt = 10;

    RelayConnection? _connection;

    /// <summary>Replaced whole, because the threads of loudspeaker and microphone read it.</summary>
    volatile VoicePeer[] _peers = [];

    public event Action<VoiceRoomState>? StateChanged;

    /// <summary>Also for each who is there already, just before the state becomes connected.</summary>
    public event Action<VoicePeer>? PeerJoined;

    /// <summary>Also for each peer when the own connection has ended; the state tells so by then.</summary>
    public event Action<VoicePeer>? PeerLeft;

    public event Action<VoicePeer, string>? TextReceived;

    public VoiceRoomState State { get; private set; }

    public IReadOnlyList<VoicePeer> Peers => _peers;

    /// <summary>Only a test needs another: it puts a second player's machine beside the first.</summary>
    public VoiceDevices Devices { get; init; } = new(Device.Web, Device.Speaker, Device.Microphone, Device.Camera);

    public VoicePeer? Peer(string id)
    {
        foreach (var peer in _peers)
        {
            if (peer.Id == id)
                return peer;
        }

        return null;
    }

    /// <summary>To all others, five a second at most. False if it is too long or there is no connection: nothing is kept.</summary>
    public bool SendText(string text)
    {
        var frame = VoiceFrame.WithText(VoiceFrameKind.Text, text);
        if (State != VoiceRoomState.Connected || frame.IsTooLarge)
            return false;
        Send(frame);
        return true;
    }

    /// <summary>Whether the relay has got all texts until now. It confirms pictures alone, so an empty one follows them.</summary>
    /// <param name="owner">Waits for that. In its room nobody shows a picture.</param>
    public async Task<bool> HasTexts(Component owner)
    {
        Send(new(VoiceFrameKind.Picture));
        await owner.Until(() => State != VoiceRoomState.Connected || _connection!.IsConfirmed, SecondsForReceipt);
        return State == VoiceRoomState.Connected && _connection!.IsConfirmed;
    }

    void IRelayListener.OnWelcome() => Change(VoiceRoomState.Connected);

    void IRelayListener.OnJoined(VoicePeer peer)
    {
        _peers = [.. _peers, peer];
        ApplyVolumes();
        PeerJoined?.Invoke(peer);
    }

    void IRelayListener.OnLeft(VoicePeer peer) => Remove(peer);

    void IRelayListener.OnText(VoicePeer peer, string text) => TextReceived?.Invoke(peer, text);

    void IRelayListener.OnLost() => Disconnect(State == VoiceRoomState.Connecting ? State : VoiceRoomState.Reconnecting);

    void IRelayListener.OnEnded(VoiceRoomState reason) => Disconnect(reason);

    protected override void Created()
    {
        Devices.Speaker.Add(this);
        _connection = new(Loop, Devices.Web, address, this);
        _connection.Open();
    }

    protected override void Update(float seconds)
    {
        Loop.Rest.EndWithin(SecondsBetweenLooks);
        OwnPicture.Refresh();
        foreach (var peer in _peers)
            peer.Picture.Refresh();
    }

    /// <summary>Whoever leaves knows it, and is told nothing.</summary>
    protected override void Destroyed()
    {
        StateChanged = null;
        PeerLeft = null;
        Disconnect(VoiceRoomState.Left);
        _connection?.Dispose();
        Devices.Speaker.Remove(this);
    }

    void Send(VoiceFrame frame) => _connection?.Send(frame);

    void Change(VoiceRoomState state)
    {
        if (State == state)
            return;
        State = state;
        OpenOrCloseDevices();
        Log.Guard(() => StateChanged?.Invoke(state));
    }

    void Disconnect(VoiceRoomState state)
    {
        Change(state);
        while (_peers is [var peer, ..])
            Remove(peer);
    }

    void Remove(VoicePeer peer)
    {
        _peers = [.. _peers.Where(other => other != peer)];
        peer.Picture.Clear();
        Log.Guard(() => PeerLeft?.Invoke(peer));
    }
}

public sealed record VoiceDevices(Web Web, ISpeaker Speaker, IMicrophone Microphone, ICamera Camera);
