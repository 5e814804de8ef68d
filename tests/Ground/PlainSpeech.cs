/*
 * Filters the frames of one connection so that client and server talk without the project's own
 * additions. Strip cleans the handshake address, and ToServer and ToClient each wrap a delivery
 * delegate. Towards the server an addition is reported and its frame held back; towards the
 * client, own events are dropped and own keys removed. Both directions share the table of claim
 * ids: ToServer fills it, and ToClient uses it to give an acknowledgement the number the client is
 * waiting for.
 */
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Ground;

/// <summary>
/// Makes our server one of another make, for one connection: all that this project has added to the wire is taken off at the server's end.
/// </summary>
/// <param name="complain">Hears of a client that uses an addition which was never offered to it.</param>
sealed class PlainSpeech(LineKind line, Action<Exception> complain)
{
    /// <summary>
    /// Claims are renumbered from here upward. Ordinary ids have to stay below this, since ToClient
    /// would take a number found in the table for a claim's.
    /// </summary>
    const int FirstPlainId = Packets.FirstClaimId / 2;

    static readonly HashSet<string> OwnParameters = ["namesLastHandled", "followsSeat", "showsBriskly", "takesTurnBack", "chatReceipts"];

    static readonly HashSet<string> OwnKeys =
    [
        "chatReceipts", "claimReceipts", "tellsBoardTerms", "sellsMemberships", "takesRequestIds", "takesUploadIds", "residentIn", "requestId", "refusal",
        "stake", "rollDiceTimeLeft", "addressForOthers", "giftDay", "shopVideos", "isBrisk",
        "isSearch", "isAtBoard", "isCalledOff", "prizeCoins", "gamesWithExtras",
    ];

    static readonly HashSet<string> OwnNews = ["friendChanged", "presenceSent", "dayBegan"];

    /// <summary>
    /// A name counts only on its own line: "keepTeamSeat" is reported on the main line but not on
    /// the club line.
    /// </summary>
    static readonly HashSet<(LineKind Line, string Name)> OwnRequests =
    [
        (LineKind.Main, "sendBoardTerms"), (LineKind.Main, "keepTeamSeat"), (LineKind.Club, "requestGameBuddy"),
    ];

    /// <summary>
    /// From the plain id the server sees to the claim id the client used. Its count yields the next
    /// plain id, so removing entries would hand out a number twice.
    /// </summary>
    readonly Dictionary<int, int> _claimIds = [];

    /// <summary>The handshake without what the client offers beyond the usual.</summary>
    public static Uri Strip(Uri address)
    {
        // Only the part before "=" is compared, so "followsSeat=1&EIO=4" becomes "EIO=4".
        var usual = address.Query.TrimStart('?').Split('&').Where(parameter => !OwnParameters.Contains(parameter.Split('=')[0]));
        return new UriBuilder(address) { Query = string.Join('&', usual) }.Uri;
    }

    public Action<Frame> ToServer(Action<Frame> deliver) => frame =>
    {
        // Whatever Read does not recognise passes untouched. The keys are then sought as quoted
        // text in the whole body, so a nested key is found too, and so is a text value that equals
        // one.
        if (Read(frame) is not { } packet)
            deliver(frame);
        else if (packet.Body[0].Text is { } name && OwnRequests.Contains((line, name)))
            complain(new InvalidOperationException($"This server has never offered \"{name}\"."));
        else if (OwnKeys.FirstOrDefault(key => packet.Body.Json.Contains($"\"{key}\"")) is { } own)
            complain(new InvalidOperationException($"This server has never offered \"{own}\", and gets it in {packet.Body.Json}."));
        else
            deliver(Write(packet with { Id = PlainIdOf(packet.Id) }, JsonNode.Parse(packet.Body.Json)));
    };

    public Action<Frame> ToClient(Action<Frame> deliver) => frame =>
    {
        // Chat events arrive as bare JSON in binary frames, without a packet's kind and id, so the
        // name is looked up in the object itself. Other chat frames fall through to the last
        // branch.
        if (line == LineKind.Chat && frame.Type is WebSocketMessageType.Binary)
        {
            var message = JsonNode.Parse(frame.Bytes);
            if (!OwnNews.Contains((string?)message?[Packets.EventNameKey] ?? ""))
                deliver(frame with { Bytes = Encoding.UTF8.GetBytes(WithoutOwnKeys(message)!.ToJsonString()) });
        }
        else if (Read(frame) is { } packet)
        {
            if (OwnNews.Contains(packet.Body[0].Text ?? ""))
                return;
            // With claims numbered from FirstPlainId, an answer to FirstPlainId + 1 gets the id of
            // the second claim. An id outside the table is kept, and none stays none.
            int? id = packet.Id is { } plain ? _claimIds.GetValueOrDefault(plain, plain) : null;
            deliver(Write(packet with { Id = id }, WithoutOwnKeys(JsonNode.Parse(packet.Body.Json))));
        }
        else
        {
            deliver(frame);
        }
    };

    static Frame Write(Packet packet, JsonNode? body) =>
        new(Packets.Write(packet.Kind, packet.Id, json => body!.WriteTo(json)).ToArray(), WebSocketMessageType.Text);

    /// <summary>
    /// Changes the tree in place and returns the same node. The keys go before the children are
    /// walked, as an object must not change while it is enumerated.
    /// </summary>
    static JsonNode? WithoutOwnKeys(JsonNode? node)
    {
        foreach (string key in node is JsonObject ? OwnKeys : [])
            node!.AsObject().Remove(key);
        foreach (var child in node switch { JsonObject record => record.Select(entry => entry.Value), JsonArray list => list, _ => [] })
            WithoutOwnKeys(child);
        return node;
    }

    /// <summary>An event or an acknowledgement. Null for all else.</summary>
    Packet? Read(Frame frame) =>
        line is LineKind.Main or LineKind.Club && frame.Type is WebSocketMessageType.Text
        && Packets.Read(frame.Bytes) is { Kind: PacketKind.Event or PacketKind.Ack } packet ? packet : null;

    /// <summary>To such a server a claim's number says nothing: on each line it is one more event.</summary>
    int? PlainIdOf(int? id)
    {
        // True for a missing id as well as for one below the claims; both go on unchanged.
        if (id is not >= Packets.FirstClaimId)
            return id;

        int plain = FirstPlainId + _claimIds.Count;
        _claimIds[plain] = id.Value;
        return plain;
    }
}
