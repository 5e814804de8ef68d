using System.Net.WebSockets;
using Microsoft.Extensions.Time.Testing;
using Server;
using Storage;

namespace Ground;

/// <summary>The real server on the test's thread, behind a wire in memory and a clock that is moved by hand.</summary>
public sealed class ServerWorld : IDisposable
{
    static readonly TimeSpan Step = TimeSpan.FromMilliseconds(50);

    readonly Queue<Action> _ownQueue = [];
    readonly QueueContext _context;
    readonly Database _database;
    readonly List<Link> _served = [];
    GameServer? _server;
    bool _isSettling;
    int _nextSeed;
    int _devices;

    /// <summary>A world with a queue of its own, which <see cref="Settle"/> and <see cref="Pass"/> empty.</summary>
    public ServerWorld(int seed = 1)
        : this(null, new FakeTimeProvider(new DateTimeOffset(2026, 3, 1, 18, 0, 0, TimeSpan.Zero)), seed)
    {
    }

    /// <summary>A world on the client's queue: whoever owns that empties it and moves the clock.</summary>
    /// <param name="file">Without one the database lies in memory.</param>
    public ServerWorld(Action<Action>? post, FakeTimeProvider time, int seed, string? file = null)
    {
        _context = new(post ?? _ownQueue.Enqueue);
        _database = Database.Open(file, Log.Add);
        _nextSeed = seed;
        Time = time;
        Wire = new(this, seed);
        Start();
    }

    public FakeTimeProvider Time { get; }

    public Uri Address { get; } = new("http://127.0.0.1:5080");

    /// <summary>Another object after each start.</summary>
    public GameServer Server => _server ?? throw new InvalidOperationException("The server is stopped.");

    public bool IsRunning => _server is not null;

    /// <summary>Carries <see cref="Dial"/> and <see cref="Http"/>. Each scripted player has a wire of its own.</summary>
    public FaultyWire Wire { get; }

    public HttpMessageHandler Http => Wire.Http;

    public List<string> Log { get; } = [];

    /// <summary>What the server's handlers have thrown.</summary>
    public List<Exception> Faults { get; } = [];

    public Task<WebSocket> Dial(Uri address, CancellationToken stop) => Wire.Dial(address, stop);

    /// <summary>A guest who has a token and is connecting; in a world with its own queue, signed in.</summary>
    public ScriptedPlayer Join(string? deviceId = null, string referralId = "")
    {
        var player = NewPlayer(deviceId, referralId);
        player.Connect();
        return player;
    }

    /// <summary>The guest of this device signs in on a second one. The server tells the first on the main line, and on no other.</summary>
    public ScriptedPlayer JoinElsewhere(string deviceId)
    {
        var player = NewPlayer(deviceId);
        player.DeviceId = "another-device";
        player.Connect();
        return player;
    }

    /// <summary>The account sits down to a game without a bet, and its opponent gives up.</summary>
    public void WinByDefault(Account account)
    {
        var board = Server.Boards.Open(new(Rules.Mode.Quick, Bet: 0, SeatCount: 2));
        board.Seat(account);
        var opponent = board.SeatResident();
        board.Start();
        board.Leave(opponent);
    }

    /// <summary>The account has exactly this much of the item's kind from now on, and the ledger knows why.</summary>
    public void Set(Account account, Reward item) => Server.Commands.Set(account, item);

    /// <summary>A VIP for a month. A client learns of it with its next profile.</summary>
    public void MakeMember(Account account) => Set(account, Reward.Membership(TimeSpan.FromDays(30)));

    public long CentsSpentBy(Account account) =>
        _database.Number("SELECT sum(cents) FROM purchases WHERE account = ?1", account.Id);

    /// <summary>Lets the server talk to a socket of the test's own making, past the wire.</summary>
    public Task Serve(Uri address, WebSocket socket, Action? noteSignIn = null)
    {
        var serving = Task.CompletedTask;
        Inline.Under(_context, () => serving = Server.ServeAsync(address, socket, noteSignIn ?? (() => { }), CancellationToken.None));
        return serving;
    }

    public void Start()
    {
        if (IsRunning)
            return;
        _server = new(new() { Time = Time, Seed = _nextSeed++, Log = Log.Add }, Post, _database);
        _server.Faulted += Faults.Add;
    }

    /// <summary>Every connection is lost; only the database stays.</summary>
    public void Stop()
    {
        _server?.Dispose();
        _server = null;
        _served.ForEach(link => link.Cut());
        _served.Clear();
        Settle();
    }

    public void Restart()
    {
        Stop();
        Start();
    }

    /// <summary>Runs the own queue until the wire is quiet. Called from inside a handler it leaves that to the outer call.</summary>
    public void Settle()
    {
        if (_isSettling)
            return;
        _isSettling = true;
        try
        {
            while (_ownQueue.TryDequeue(out var work))
                work();
        }
        finally
        {
            _isSettling = false;
        }
    }

    public void Pass(double seconds)
    {
        Settle();
        for (var left = TimeSpan.FromSeconds(seconds); left > TimeSpan.Zero; left -= Step)
        {
            Time.Advance(left < Step ? left : Step);
            Settle();
        }
    }

    public void Dispose()
    {
        _server?.Dispose();
        _server = null;
        _database.Dispose();
    }

    internal void Post(Action action) => _context.Post(action);

    internal void After(double seconds, Action action)
    {
        if (seconds <= 0)
        {
            Post(action);
            return;
        }

        // The callback keeps its timer alive: one that nobody holds is collected and never rings.
        ITimer? timer = null;
        timer = Time.CreateTimer(Ring, null, TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);

        void Ring(object? _)
        {
            timer?.Dispose();
            Post(action);
        }
    }

    internal void Serve(Link link)
    {
        _served.Add(link);
        Inline.Under(_context, () => _ = ServeAsync(link));
    }

    ScriptedPlayer NewPlayer(string? deviceId = null, string referralId = "")
    {
        _devices++;
        return new(this, new(this, _nextSeed + _devices), deviceId ?? $"scripted-device-{_devices}", referralId);
    }

    async Task ServeAsync(Link link)
    {
        using var socket = link.ServerEnd;
        await Server.ServeAsync(link.Address, socket, () => { }, CancellationToken.None);
    }
}
