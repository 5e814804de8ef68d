using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A line of named events: checks the token, keeps one session for each account and hands the events to the features.</summary>
public sealed class EventLine : ILine
{
    const double SecondsToLeave = 5;

    /// <summary>In bytes. The longest event names all who are in a lively club room.</summary>
    const int LongestEvent = 16 * 1024;

    const int MostReplaced = 200;

    readonly GameServer _server;
    readonly Func<Uri, WebSocket, Peer> _peerOf;
    readonly Receipts _receipts;
    readonly Dictionary<string, Subject> _subjects = [];
    readonly Dictionary<string, Session> _sessions = [];

    /// <summary>Those whose account has come anew, until they hang up.</summary>
    readonly CrowdLimit<Peer> _replaced = new(MostReplaced, peer => peer.CutOff());

    Queue<Action>? _held;

    internal EventLine(GameServer server, Func<Uri, WebSocket, Peer> peerOf)
    {
        _server = server;
        _peerOf = peerOf;
        _receipts = new(server);
    }

    /// <summary>Right after the greeting, on every connect.</summary>
    public event Action<Session>? SignedIn;

    /// <summary>The account has left this line. Not raised for a connection that a newer one has replaced.</summary>
    public event Action<Session>? Gone;

    /// <summary>The first thing that an admitted client hears.</summary>
    public Action<Session>? Greet { get; set; }

    /// <summary>A further test of the handshake, once its token has named the account.</summary>
    public Func<Account, Uri, bool> Admits { get; set; } = (_, _) => true;

    public IReadOnlyList<Session> Sessions => [.. _sessions.Values];

    /// <summary>The events that somebody here listens for.</summary>
    public IReadOnlyCollection<string> Names => _subjects.Keys;

    /// <summary>While silent the line stays open, but handshakes and events wait unanswered.</summary>
    public bool IsSilent
    {
        get => _held is not null;
        set
        {
            var held = _held;
            _held = value ? held ?? new() : null;
            while (!value && held?.TryDequeue(out var step) == true)
                _server.Guard(step);
        }
    }

    /// <summary>The main line tells a client why it is not let in. The others only hang up, and let nobody in during maintenance.</summary>
    bool IsMain => this == _server.Main;

    /// <summary>The event is acknowledged before its handlers run, whatever they make of it.</summary>
    public void On(string name, Action<Session, Payload> handler) => SubjectOf(name).Handlers.Add(handler);

    /// <summary>For an event whose acknowledgement makes the client show something: a refusal has to get there first.</summary>
    public void OnBeforeAcknowledging(string name, Action<Session, Payload> handler)
    {
        On(name, handler);
        SubjectOf(name).IsAcknowledgedLast = true;
    }

    /// <summary>
    /// For what a client keeps until it is acknowledged. Each claim is handled once, in one transaction, however often it comes and on
    /// whatever line. The profile follows each that asks for it with "sendProfile", paid or not: it puts the client's purse right.
    /// </summary>
    public void OnClaim(string name, Action<Session, Payload> handler)
    {
        SubjectOf(name).Claim = handler;
        SubjectOf(name).IsAcknowledgedLast = true;
    }

    /// <summary>For an event whose answer is its acknowledgement.</summary>
    public void OnAsked(string name, Func<Session, Payload, JsonObject> answer) => SubjectOf(name).Answer = answer;

    /// <summary>Lets an event bring a picture as its value "image", and gives it a way of its own to refuse. All else in it stays short.</summary>
    public void Limit(string name, int pictureBytes, Action<Session, string> refuse)
    {
        SubjectOf(name).LongestPicture = pictureBytes;
        SubjectOf(name).Refuse = refuse;
    }

    public Session? SessionOf(string accountId) => _sessions.GetValueOrDefault(accountId);

    public bool IsOnline(string accountId) => _sessions.ContainsKey(accountId);

    public void Send(string accountId, string name, JsonObject? payload = null) => SessionOf(accountId)?.Send(name, payload);

    /// <summary>
    /// For payloads with addresses in them, which differ from client to client. One that can't be written costs only its reader.
    /// </summary>
    public void Send(string accountId, string name, Func<Session, JsonObject> payload)
    {
        if (SessionOf(accountId) is { } session)
            _server.Guard(() => session.Answer(name, () => payload(session)));
    }

    /// <summary>To many. The payload may differ only in its links: it is made and written once for all who came by the same address.</summary>
    public void Send(IEnumerable<Account> listeners, string name, Func<Session, JsonObject> payload) => _server.Guard(() =>
    {
        Dictionary<string, ReadOnlyMemory<byte>> written = [];
        foreach (var session in listeners.Select(listener => SessionOf(listener.Id)).OfType<Session>())
        {
            if (!written.TryGetValue(session.ServerAddress, out var sent))
                written[session.ServerAddress] = sent = session.Peer.EventOf(name, payload(session));
            session.Send(sent);
        }
    });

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

    public void Drop(Account account)
    {
        if (SessionOf(account.Id) is { } session)
            Close(session, mayReturn: true);
    }

    public void DropAll()
    {
        _server.ForEach(Sessions, session => Close(session, mayReturn: true));
    }

    async Task ILine.ServeAsync(Uri address, WebSocket socket, Action noteSignIn, CancellationToken stop)
    {
        Session? session = null;
        var peer = _peerOf(address, socket);
        peer.Joined = () => Run(() => session = Admit(address, peer, noteSignIn));
        peer.Heard = message => Run(() => Handle(session, message));
        await peer.RunAsync(stop);
        peer.Post(() => Run(() =>
        {
            _replaced.End(peer);
            Leave(session);
        }));
    }

    Subject SubjectOf(string name)
    {
        _subjects.TryAdd(name, new());
        return _subjects[name];
    }

    void CloseSoon(Peer peer) => _server.After(SecondsToLeave, () => peer.Close(withGoodbye: false));

    void Run(Action step)
    {
        if (_held is null)
            step();
        else
            _held.Enqueue(step);
    }

    Session? Admit(Uri address, Peer peer, Action noteSignIn)
    {
        if (_server.Tokens.Owner(address.Parameter("accessToken")) is not { } account || !MayEnter(account, address))
        {
            Reject(peer, "tokenRejected", new JsonObject());
            return null;
        }

        var session = new Session(account, address, peer, _server.NewsLimit);
        if (SessionOf(account.Id) is { } older)
        {
            _server.PlayerLimit.GiveBack(older.Caller);
            if (!older.IsSameDevice(session))
                older.Send("multipleConnectionsDetected");
            older.Peer.Close(withGoodbye: true);
            _replaced.Begin(older.Peer, older.Caller);
        }
        else if (_server.PlayerLimit.WhyNoneIsLeft(session.Caller) is { } reason)
        {
            Reject(peer, Session.ErrorEvent, Session.ErrorPanel(reason));
            return null;
        }

        _server.Tokens.NoteUse(address.Parameter("accessToken"));
        _server.PlayerLimit.Take(session.Caller);
        _sessions[account.Id] = session;
        noteSignIn();
        peer.Admit();
        _server.Tell(Greet, greet => greet(session));
        _server.Tell(SignedIn, listener => listener(session));
        return session;
    }

    bool MayEnter(Account account, Uri address) =>
        (IsMain || (address.Parameter("userId") == account.Id && !_server.Deployment.IsInMaintenance)) && Admits(account, address);

    void Reject(Peer peer, string name, JsonObject reason)
    {
        if (!IsMain)
        {
            peer.Close(withGoodbye: false);
            return;
        }

        peer.Emit(name, reason);
        CloseSoon(peer);
    }

    void Handle(Session? session, Incoming message)
    {
        if (session is null || SessionOf(session.Account.Id) != session)
            return;

        session.NoteHandling(message.Number);
        var subject = _subjects.GetValueOrDefault(message.Name);
        bool isAcknowledgedLast = subject is { IsAcknowledgedLast: true } or { Answer: not null };
        if (!isAcknowledgedLast)
            Acknowledge(session, message, answer: null);

        bool isNew = subject is not null && (message.Id is not { } id || session.IsFirstDelivery(id, message.Name));
        var answer = isNew ? Dispatch(session, subject!, message) : null;
        if (isAcknowledgedLast)
            Acknowledge(session, message, answer);
    }

    void Acknowledge(Session session, Incoming message, JsonObject? answer)
    {
        if (message.Id is not { } id || session.Peer.HasLeft)
            return;

        answer ??= [];
        answer["receivedAt"] = _server.Now.ToString("O");
        answer["sentAt"] = _server.Now.ToString("O");
        session.Peer.Acknowledge(id, answer);
    }

    JsonObject? Dispatch(Session session, Subject subject, Incoming message)
    {
        if (FaultOfSize(subject, message) is { } fault)
        {
            _server.Guard(() => subject.Refuse(session, fault));
            return null;
        }

        void Handle() => _server.ForEach(subject.Handlers, handler => handler(session, message.Argument));
        // After a long time without a line a player has hundreds of messages to send. Those that come too fast come again.
        if (this == _server.Chat)
            Handle();
        else
            _server.NewsLimit.Handle(session.Account, message.Name, Handle);
        _server.Tell(subject.Claim, handler => HandleClaim(session, handler, message));
        JsonObject? answer = null;
        _server.Tell(subject.Answer, ask => answer = ask(session, message.Argument));
        return answer;
    }

    static string? FaultOfSize(Subject subject, Incoming message) =>
        message.OtherBytes > LongestEvent ? "That is too large to send."
        : message.PictureBytes > subject.LongestPicture ? PictureCheck.TooLarge
        : null;

    void HandleClaim(Session session, Action<Session, Payload> handler, Incoming message)
    {
        _server.Database.Transaction(() =>
        {
            if (_receipts.IsFirst(session.Account, message.Id))
                handler(session, message.Argument);
        });
        if (message.Argument["sendProfile"].Flag == true)
            _server.Profiles.SendOwn(session.Account);
    }

    void Leave(Session? session)
    {
        if (session is null || SessionOf(session.Account.Id) != session)
            return;

        _sessions.Remove(session.Account.Id);
        _server.PlayerLimit.GiveBack(session.Caller);
        _server.Tell(Gone, listener => listener(session));
    }

    /// <summary>What the line does with the events of one name.</summary>
    sealed class Subject
    {
        public List<Action<Session, Payload>> Handlers { get; } = [];

        public Action<Session, Payload>? Claim { get; set; }

        public Func<Session, Payload, JsonObject>? Answer { get; set; }

        public bool IsAcknowledgedLast { get; set; }

        public int LongestPicture { get; set; } = LongestEvent;

        public Action<Session, string> Refuse { get; set; } = (session, reason) => session.ShowError(reason);
    }
}
