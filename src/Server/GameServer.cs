using System.Net.WebSockets;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// The whole server without its sockets. Handlers, timers and routes run one after the other through <c>post</c>, so nothing
/// in here needs a lock. Only <see cref="Post"/>, <see cref="Accepts"/> and <see cref="ServeAsync"/> may be called from elsewhere.
/// </summary>
public sealed class GameServer : IDisposable
{
    public const string DatabaseFile = "server.db";

    /// <summary>Each takes megabytes.</summary>
    const int MostLargeFrames = 32;

    readonly ILoop _loop;
    readonly Database? _ownDatabase;
    readonly Dictionary<string, ILine> _lines;
    readonly List<object> _features = [];
    volatile bool _isStopped;

    /// <param name="post">Runs what it is given in that order, on one thread.</param>
    /// <param name="database">One that outlives this server; without it the server opens its own in the data folder.</param>
    public GameServer(ServerSettings settings, Action<Action> post, Database? database = null)
        : this(settings, new PlainLoop(post), database)
    {
    }

    internal GameServer(ServerSettings settings, ILoop loop, Database? database = null)
    {
        Settings = settings;
        _loop = loop;
        Chance = settings.NewChance();
        string? file = settings.DataFolder is null ? null : Path.Combine(settings.DataFolder, DatabaseFile);
        _ownDatabase = database is null ? Database.Open(file, settings.Log, settings.OnDiskTrouble) : null;
        Database = database ?? _ownDatabase!;
        Database.Telling = Guard;
        Switches = new Switches(Database);
        Calendar = new Calendar(this);
        Residents = new Residents(this);
        Accounts = new Accounts(this);
        Tokens = new Tokens(Database, Accounts);
        Ledger = new Ledger(this);
        Wallets = new Wallets(this);
        NewsLimit = new NewsLimit(this);
        PlayerLimit = new PlayerLimit(settings.MostConnections);
        var largeFrames = new CrowdLimit<Peer>(MostLargeFrames, sender => sender.CutOff());
        Main = new EventLine(this, SocketIoPeerOf);
        Club = new EventLine(this, SocketIoPeerOf);
        Chat = new EventLine(this, (address, socket) => new PlainPeer(socket, Time, WayInFor(address)));
        Voice = new VoiceRelay(this);
        _lines = new() { ["/socket.io"] = Main, ["/club/socket.io"] = Club, ["/chat"] = Chat, ["/voice"] = Voice };
        Profiles = new Profiles(this);
        Rules = new RulesSnapshot(this);
        Commands = new Commands(this);
        Deployment = new Deployment(this);
        Boards = new BoardHall(this);
        AddFeatures();
        Accounts.ResumeDeletions();
        Calendar.CatchUp();

        Peer SocketIoPeerOf(Uri address, WebSocket socket) =>
            new SocketIoPeer(socket, Time, WayInFor(address), largeFrames) { Caller = address.Caller() };
    }

    /// <summary>A handler, timer or route has thrown. It is logged already.</summary>
    public event Action<Exception>? Faulted;

    public ServerSettings Settings { get; }

    public TimeProvider Time => Settings.Time;

    public DateTimeOffset Now => Calendar.Now;

    public Calendar Calendar { get; }

    public Switches Switches { get; }

    public Random Chance { get; }

    public Database Database { get; }

    public Accounts Accounts { get; }

    public Tokens Tokens { get; }

    public Wallets Wallets { get; }

    public Ledger Ledger { get; }

    public Residents Residents { get; }

    public Profiles Profiles { get; }

    public RulesSnapshot Rules { get; }

    public Deployment Deployment { get; }

    public Commands Commands { get; }

    public BoardHall Boards { get; }

    public Routes Web { get; } = new();

    internal NewsLimit NewsLimit { get; }

    public PlayerLimit PlayerLimit { get; }

    public EventLine Main { get; }

    public EventLine Club { get; }

    public EventLine Chat { get; }

    public VoiceRelay Voice { get; }

    public T Feature<T>() => _features.OfType<T>().First();

    public void Log(string text) => Settings.Log(text);

    public void Post(Action action) => _loop.Post(() => Do(action));

    /// <summary>As <see cref="Post"/>, for what one connection asks.</summary>
    internal Action<Action> WayInFor(Uri address)
    {
        string token = address.Parameter("accessToken");
        return Guarded(_loop.WayInFor(address.Caller(), token == "" ? null : Secrets.Hash(token)));
    }

    /// <summary>As <see cref="Post"/>, for a long job of the server's own, which takes turns with those who call.</summary>
    internal Action<Action> WayInFor(string job) => Guarded(_loop.WayInFor(job));

    /// <summary>For a handler that can't end at once. What the same sender sends meanwhile is handled after the result has been called.</summary>
    public Action Hold() => _loop.Hold();

    /// <summary>For something slow.</summary>
    /// <param name="work">Is done beside the loop, and must not touch the server.</param>
    /// <param name="goOn">Gets the work when it is done, or has failed.</param>
    /// <returns>The work.</returns>
    public Task<T> Beside<T>(Func<T> work, Action<Task<T>> goOn)
    {
        var task = new Task<T>(work);
        _loop.Beside(task.RunSynchronously, () => Do(() => goOn(task)));
        return task;
    }

    /// <summary>Runs the action now. If it throws, that is logged, what it wrote in an open transaction is undone, and the caller goes on.</summary>
    public void Guard(Action action)
    {
        try
        {
            Database.Part(action);
        }
        catch (Exception fault)
        {
            Log($"A handler of the server failed: {fault}");
            Faulted?.Invoke(fault);
        }
    }

    /// <summary>Calls each listener of an event. One that throws costs the others nothing.</summary>
    public void Tell<T>(T? listeners, Action<T> call) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Guard(() => call(listener));
    }

    /// <summary>Does a thing for each of many, as at the end of a week. One whose part throws costs the others nothing.</summary>
    public void ForEach<T>(IEnumerable<T> many, Action<T> part)
    {
        foreach (var one in many)
            Guard(() => part(one));
    }

    /// <summary>A list for a client. Who can't be written costs its readers only that one entry; so does null.</summary>
    public JsonArray List<T>(IEnumerable<T> many, Func<T, JsonNode?> entry)
    {
        List<JsonNode?> entries = [];
        ForEach(many, one => entries.Add(entry(one)));
        return Json.List(entries.Where(written => written is not null));
    }

    /// <summary>Ends the connections on all lines but the main one: those of one account, or everybody's.</summary>
    public void DropSideLines(Account? account = null)
    {
        foreach (var line in _lines.Values.Where(line => line != Main))
        {
            if (account is null)
                line.DropAll();
            else
                line.Drop(account);
        }
    }

    /// <summary>Runs the action on the loop, unless the result is disposed before that.</summary>
    public IDisposable After(double seconds, Action action) => new Alarm(this, seconds, action);

    public WebAnswer Answer(WebCall call) => Answer(Web.Prepare(call));

    internal WebAnswer Answer(Func<WebAnswer> step)
    {
        var answer = WebAnswer.Failure(500, "The server could not answer.");
        Calendar.CatchUp();
        Guard(() => answer = step());
        return answer;
    }

    public bool Accepts(Uri address) => LineAt(address) is not null;

    /// <summary>Talks to one client until it leaves. The socket stays the caller's to dispose.</summary>
    /// <param name="noteSignIn">Called when it turns out to be a player.</param>
    public Task ServeAsync(Uri address, WebSocket socket, Action noteSignIn, CancellationToken stop) =>
        LineAt(address)?.ServeAsync(address, socket, noteSignIn, stop) ?? Task.CompletedTask;

    public void Dispose()
    {
        if (_isStopped)
            return;
        _isStopped = true;
        Voice.DropAll();
        ForEach(_features.OfType<IDisposable>(), feature => feature.Dispose());
        Guard(Calendar.Note);
        _ownDatabase?.Dispose();
    }

    /// <summary>In the order of their making: a feature finds the ones above it through <see cref="Feature{T}"/>.</summary>
    void AddFeatures()
    {
        _features.Add(new Pictures(this));
        _features.Add(new ProfileEdits(this));
        _features.Add(new Badges(this));
        _features.Add(new PlayerReports(this));
        _features.Add(new SignInService(this));
        _features.Add(new SocialSignIn(this));
        _features.Add(new SignIn(this));
        _features.Add(new Recognition(this));
        _features.Add(new Arrivals(this));
        _features.Add(new GamesWithExtras(this));
        _features.Add(new PublicBoards(this));
        _features.Add(new PublicTeams(this));
        _features.Add(new PrivateBoards(this));
        _features.Add(new VipList(this));
        _features.Add(new VipRooms(this));
        _features.Add(new VipResidents(this));
        _features.Add(new TableTalk(this));
        _features.Add(new ResidentTalk(this));
        _features.Add(new BoardCalls(this));
        _features.Add(new AccountDeletion(this));
        _features.Add(new Avatars(this));
        _features.Add(new ProblemReports(this));
        _features.Add(new DiskWatch(this));
        _features.Add(new NewDay(this));
        _features.Add(new DailyCopy(this));

        // What players earn and buy.
        _features.Add(new AdSchedule(this));
        _features.Add(new AdRewards(this));
        _features.Add(new FreeRewards(this));
        _features.Add(new Store(this));
        _features.Add(new Purchases(this));
        _features.Add(new DiceShop(this));
        _features.Add(new ShopVideos(this));

        // Who they know, and where they stand.
        _features.Add(new Buddies(this));
        _features.Add(new ResidentHours(this));
        _features.Add(new Acquaintances(this));
        _features.Add(new BuddyRequests(this));
        _features.Add(new Mailboxes(this));
        _features.Add(new Deliveries(this));
        _features.Add(new SystemMessages(this));
        _features.Add(new Conversations(this));
        _features.Add(new StoredTalks(this));
        _features.Add(new SocialStats(this));
        _features.Add(new ResidentFriends(this));
        _features.Add(new Referrals(this));
        _features.Add(new Links(this));

        _features.Add(new Rankings(this));
        _features.Add(new Leagues(this));
        _features.Add(new SeasonEvent(this));

        // The cash programme, to which all of these pay points.
        _features.Add(new CashProgramme(this));
        _features.Add(new GamePoints(this));
        _features.Add(new CashDashboard(this));
        _features.Add(new EmailCodes(this));
        _features.Add(new PayoutAccounts(this));
        _features.Add(new Withdrawals(this));

        // The clubs.
        _features.Add(new ClubArt(this));
        _features.Add(new ClubRegister(this));
        _features.Add(new ClubRooms(this));
        _features.Add(new ClubDirectory(this));
        _features.Add(new ClubEdits(this));
        _features.Add(new ClubStore(this));
        _features.Add(new ClubRankings(this));
        _features.Add(new ClubSeats(this));
        _features.Add(new ClubMembership(this));
        _features.Add(new ClubCards(this));
        _features.Add(new GiftPackages(this));
        _features.Add(new RoomGifts(this));
        _features.Add(new RoomResidents(this));
    }

    Action<Action> Guarded(Action<Action> post) => action => post(() => Do(action));

    void Do(Action action)
    {
        if (_isStopped)
            return;

        Calendar.CatchUp();
        Guard(action);
    }

    ILine? LineAt(Uri address) => _lines.GetValueOrDefault(address.AbsolutePath.TrimEnd('/'));
}
