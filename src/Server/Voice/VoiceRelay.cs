using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// The line of calls and voice rooms. A client asks for a ticket to "kind/id", the feature that offers that kind picks the room,
/// and the ticket opens one connection. Who is in a room is decided on the server's loop; sound and pictures never touch it.
/// </summary>
public sealed class VoiceRelay : ILine
{
    const double TicketSeconds = 30;

    readonly GameServer _server;
    readonly Dictionary<string, Func<Account, string, RelayRoom?>> _offers = [];
    readonly List<Ticket> _tickets = [];
    readonly HashSet<RelayMember> _members = [];

    /// <summary>Everybody in a room hears of each who comes and goes. A client that lost its line again and again would ask less often.</summary>
    readonly Allowance _requests;

    internal VoiceRelay(GameServer server)
    {
        _server = server;
        _requests = new(server.Time, times: 20, seconds: 20);
        server.Web.Post("/voice/ticket", AnswerTicketRequest);
    }

    /// <param name="roomFor">The room with this id if the account may enter it now, else null. Asked at every reconnect too.</param>
    public void Offer(string kind, Func<Account, string, RelayRoom?> roomFor) => _offers.Add(kind, roomFor);

    /// <summary>The feature keeps the room. While no person is in it, it costs nothing and may simply be forgotten.</summary>
    public RelayRoom NewRoom(bool hasPictures = true) => new(_server) { HasPictures = hasPictures };

    public void Drop(Account account) => SendAway((accountId, _) => accountId == account.Id);

    /// <summary>No goodbye is said: the clients come back when tickets are to be had again.</summary>
    public void DropAll()
    {
        _tickets.Clear();
        foreach (var member in _members.ToList())
            Disconnect(member);
    }

    async Task ILine.ServeAsync(Uri address, WebSocket socket, Action noteSignIn, CancellationToken stop)
    {
        var link = new VoiceLink(socket, _server.Time);
        var post = _server.WayInFor(address);
        var admission = new TaskCompletionSource<RelayMember?>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var stopping = stop.Register(() => admission.TrySetResult(null));
        post(() => admission.TrySetResult(Admit(address.Parameter("ticket"), link, post)));
        if (await admission.Task is not { } member)
        {
            link.Close();
            await link.RunAsync(_ => { }, stop);
            return;
        }

        noteSignIn();
        try
        {
            await link.RunAsync(member.Receive, stop);
        }
        finally
        {
            post(() => Disconnect(member));
        }
    }

    /// <summary>Ends the connections that match, by account id and room, and the tickets that are not yet used.</summary>
    internal void SendAway(Func<string, RelayRoom, bool> matches)
    {
        _tickets.RemoveAll(ticket => matches(ticket.Account.Id, ticket.Room));
        foreach (var member in _members.Where(member => matches(member.Account.Id, member.Room)).ToList())
        {
            member.Link.Send(new(VoiceFrameKind.Goodbye));
            Disconnect(member);
        }
    }

    WebAnswer AnswerTicketRequest(WebCall call)
    {
        var request = Payload.Parse(call.Body);
        if (_server.Tokens.Owner(request["accessToken"].Text ?? "") is not { } account)
            return WebAnswer.Failure(401, "The token is not valid.");
        if (_server.Deployment.IsInMaintenance)
            return WebAnswer.Failure(503, "The server is in maintenance.");
        if (RoomFor(account, request["room"].Text ?? "") is not { IsClosed: false } room)
            return WebAnswer.Failure(403, "This room is not open to you.");
        if (!_requests.TryUse(account.Id))
            return WebAnswer.Failure(429, Allowance.TooManyTries);

        var ticket = new Ticket(Secrets.NewToken(), account, room, _server.Now.AddSeconds(TicketSeconds));
        _tickets.RemoveAll(older => older.Account.Id == account.Id || older.End < _server.Now);
        _tickets.Add(ticket);
        return WebAnswer.Json(new JsonObject { ["ticket"] = ticket.Secret });
    }

    RelayRoom? RoomFor(Account account, string name) =>
        name.Split('/', 2) is [var kind, var id] ? _offers.GetValueOrDefault(kind)?.Invoke(account, id) : null;

    RelayMember? Admit(string secret, VoiceLink link, Action<Action> post)
    {
        if (_tickets.Find(ticket => ticket.Secret == secret) is not { } ticket || ticket.End < _server.Now)
            return null;

        // An account is in one room at a time, on one connection. This also uses up the ticket.
        Drop(ticket.Account);

        // The feature may have closed the room when the older connection left it.
        if (ticket.Room.IsClosed)
            return null;
        var member = new RelayMember(ticket.Account, ticket.Room, link, _server.Time, post);
        _members.Add(member);
        ticket.Room.Add(member);
        return member;
    }

    void Disconnect(RelayMember member)
    {
        member.Link.Close();
        if (_members.Remove(member))
            member.Room.Remove(member);
    }

    sealed record Ticket(string Secret, Account Account, RelayRoom Room, DateTimeOffset End);
}
