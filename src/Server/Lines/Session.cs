using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A signed-in account on one connection: the sender of whatever arrives there.</summary>
public sealed class Session
{
    internal const string ErrorEvent = "errorMessageSent";

    const int RememberedDeliveries = 32;

    readonly Uri _address;
    readonly NewsLimit _newsLimit;
    readonly Queue<(int Id, string Name)> _delivered = [];

    internal Session(Account account, Uri address, Peer peer, NewsLimit newsLimit)
    {
        _newsLimit = newsLimit;
        Account = account;
        Peer = peer;
        _address = address;
        ServerAddress = address.Link("");
        peer.LastHandled = address.Parameter("namesLastHandled") == "yes" ? 0 : null;
    }

    public Account Account { get; }

    /// <inheritdoc cref="Addresses.Caller"/>
    public string? Caller => _address.Caller();

    internal Peer Peer { get; }

    /// <inheritdoc cref="Peer.IsBehind"/>
    internal bool IsBehind => Peer.IsBehind;

    /// <summary>Does something for this client in a turn of its own.</summary>
    internal void Post(Action action) => Peer.Post(action);

    /// <summary>On the chat line: the client has said that it knows a repeated message by its number.</summary>
    internal bool KnowsRepeats => _address.Parameter("chatReceipts") == "yes";

    /// <summary>On the main line: the client has said that it finds its seat anew in each list of players.</summary>
    internal bool FollowsSeat => _address.Parameter("followsSeat") == "yes";

    /// <summary>On the main line: the client has said that it shows a step more quickly where "isBrisk" asks for that.</summary>
    internal bool ShowsBriskly => _address.Parameter("showsBriskly") == "yes";

    /// <summary>On the main line: the client has said that it can get a turn back which it was told the server plays.</summary>
    internal bool TakesTurnBack => _address.Parameter("takesTurnBack") == "yes";

    public void Send(string name, JsonObject? payload = null) => Answer(name, () => payload ?? []);

    /// <summary>For what takes some work to write: nobody does that for a client that has left.</summary>
    public void Answer(string name, Func<JsonNode> payload)
    {
        if (!Peer.HasLeft)
            Send(Peer.EventOf(name, payload()));
    }

    /// <summary>The address under which this client reaches one of the server's paths.</summary>
    public string Link(string path) => ServerAddress + path;

    /// <summary>All links of a client begin with it.</summary>
    internal string ServerAddress { get; }

    /// <summary>Covers the player's screen with a message. In the lobby it also ends a running join.</summary>
    /// <param name="requestId">Of the request that is refused by it.</param>
    /// <param name="refusal">The event that has refused the same request for a seat.</param>
    public void ShowError(string message, bool canClose = true, string? requestId = null, string? refusal = null) =>
        SendErrorPanel(message, canClose, isVisible: true, requestId, refusal);

    public void HideError() => SendErrorPanel("", canClose: true, isVisible: false);

    internal static JsonObject ErrorPanel(string message, bool canClose = true, bool isVisible = true) =>
        new() { ["message"] = message, ["isButtonVisible"] = canClose, ["isPanelVisible"] = isVisible };

    /// <summary>Two sixes in a row read alike; only the number of its acknowledgement tells an event from its double.</summary>
    internal bool IsFirstDelivery(int id, string name)
    {
        if (_delivered.Contains((id, name)))
            return false;
        _delivered.Enqueue((id, name));
        if (_delivered.Count > RememberedDeliveries)
            _delivered.Dequeue();
        return true;
    }

    /// <summary>From here on whatever is said to this client comes after its event with that number. A claim's number is no count.</summary>
    internal void NoteHandling(int? id)
    {
        if (id < Packets.FirstClaimId && id > Peer.LastHandled)
            Peer.LastHandled = id;
    }

    internal string DeviceHash => Secrets.Hash(_address.Parameter("deviceId"));

    internal bool IsSameDevice(Session other) => _address.Parameter("deviceId") == other._address.Parameter("deviceId");

    /// <param name="written">An event as the <see cref="Peer"/> of a session with the same <see cref="ServerAddress"/> has written it.</param>
    internal void Send(ReadOnlyMemory<byte> written)
    {
        _newsLimit.NoteListener(Account);
        Peer.Emit(written);
    }

    void SendErrorPanel(string message, bool canClose, bool isVisible, string? requestId = null, string? refusal = null)
    {
        var error = ErrorPanel(message, canClose, isVisible);
        if (refusal is not null)
            error["refusal"] = refusal;
        Send(ErrorEvent, error.Answering(requestId));
    }
}
