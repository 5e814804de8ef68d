using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A Socket.IO line: checks the token, keeps one session for each account and hands events to the features.</summary>
public sealed class EventLine(GameServer server) : ILine
{
    const double SecondsToLeave = 5;

    /// <summary>No feature reads more, and going through megabytes would hold up every board for seconds.</summary>
    const int LongestArgument = 64 * 1024;

    readonly Dictionary<string, List<Action<Session, Payload>>> _handlers = [];
    readonly Dictionary<string, Session> _sessions = [];
    readonly HashSet<string> _acknowledgedLast = [];
    Queue<Action>? _held;

    /// <summary>Right after "tokenAuthenticated", on every connect.</summary>
    public event Action<Session>? SignedIn;

    /// <summary>The account is offline now. Not raised for a connection that a newer one has replaced.</summary>
    public event Action<Session>? Gone;

    public Func<Account, bool> IsInGame { get; set; } = _ => false;

    public IReadOnlyList<Session> Sessions => [.. _sessions.Values];

    /// <summary>While silent the line stays open, but handshakes and events wait unanswered.</summary>
    public bool IsSilent
    {
        get => _held is not null;
        set
        {
            var held = _held;
            _held = value ? held ?? new() : null;
            while (!value && held?.TryDequeue(out var step) == true)
                server.Guard(step);
        }
    }

    /// <summary>The event is acknowledged before its handlers run, whatever they make of it.</summary>
    public void On(string name, Action<Session, Payload> handler)
    {
        _handlers.TryAdd(name, []);
        _handlers[name].Add(handler);
    }

    /// <summary>For an event whose acknowledgement makes the client show something: a refusal has to get there first.</summary>
    public void OnBeforeAcknowledging(string name, Action<Session, Payload> handler)
    {
        On(name, handler);
        _acknowledgedLast.Add(name);
    }

    public Session? SessionOf(string accountId) => _sessions.GetValueOrDefault(accountId);

    public bool IsOnline(string accountId) => _sessions.ContainsKey(accountId);

    public void Send(string accountId, string name, JsonObject? payload = null) => SessionOf(accountId)?.Send(name, payload);

    /// <summary>For payloads with addresses in them, which differ from client to client.</summary>
    public void Send(string accountId, string name, Func<Session, JsonObject> payload)
    {
        if (SessionOf(accountId) is { } session)
            session.Send(name, payload(session));
    }

    /// <param name="mayReturn">Whether the client is left to connect again by itself.</param>
    public void Close(Session session, bool mayReturn)
    {
        session.Peer.Close(withGoodbye: !mayReturn);
        Leave(session);
    }

    /// <summary>Ends the session now, and leaves the client a moment to hang up by itself without seeing a lost connection.</summary>
    public void Dismiss(Session session)
    {
        CloseSoon(session.Peer);
        Leave(session);
    }

    async Task ILine.ServeAsync(Uri address, WebSocket socket, CancellationToken stop)
    {
        var peer = new SocketIoPeer(socket, server.Time, server.Post);
        Session? session = null;
        await peer.RunAsync(() => Run(() => session = Admit(address, peer)), packet => Run(() => Handle(session, packet)), stop);
        server.Post(() => Run(() => Leave(session)));
    }

    void CloseSoon(SocketIoPeer peer) => server.After(SecondsToLeave, () => peer.Close(withGoodbye: false));

    void Run(Action step)
    {
        if (_held is null)
            step();
        else
            _held.Enqueue(step);
    }

    Session? Admit(Uri address, SocketIoPeer peer)
    {
        if (server.Tokens.Owner(address.Parameter("accessToken")) is not { } account)
        {
            peer.Emit("tokenRejected", []);
            CloseSoon(peer);
            return null;
        }

        var session = new Session(account, address, peer);
        if (SessionOf(account.Id) is { } older)
        {
            if (!older.IsSameDevice(session))
                older.Send("multipleConnectionsDetected");
            older.Peer.Close(withGoodbye: true);
        }

        _sessions[account.Id] = session;
        session.Send("tokenAuthenticated", new() { ["notInGame"] = !IsInGame(account) });
        Raise(SignedIn, session);
        return session;
    }

    void Handle(Session? session, Packet packet)
    {
        if (session is null || SessionOf(session.Account.Id) != session)
            return;
        string name = packet.Body[0].Text ?? "";
        bool isAcknowledgedLast = _acknowledgedLast.Contains(name);
        if (!isAcknowledgedLast)
            Acknowledge(session, packet);
        if (_handlers.ContainsKey(name) && (packet.Id is not { } id || session.IsFirstDelivery(id, name)))
            Dispatch(session, name, packet.Body[1]);
        if (isAcknowledgedLast)
            Acknowledge(session, packet);
    }

    void Acknowledge(Session session, Packet packet)
    {
        if (packet.Id is { } id)
            session.Peer.Acknowledge(id, new() { ["receivedAt"] = server.Now.ToString("O"), ["sentAt"] = server.Now.ToString("O") });
    }

    void Dispatch(Session session, string name, Payload argument)
    {
        var payload = argument.Json.Length > LongestArgument ? default : argument.IsObject ? argument : Payload.Parse(argument.Text);
        foreach (var handler in _handlers[name])
            server.Guard(() => handler(session, payload));
    }

    void Leave(Session? session)
    {
        if (session is null || SessionOf(session.Account.Id) != session)
            return;
        _sessions.Remove(session.Account.Id);
        Raise(Gone, session);
    }

    void Raise(Action<Session>? listeners, Session session)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            server.Guard(() => listener(session));
    }
}
