using System.Runtime.CompilerServices;
using Avalonia.Threading;
using Microsoft.Extensions.Time.Testing;

namespace Scenes;

/// <summary>
/// The real client and the real server on one thread, with the wire in memory and a clock that is moved by hand.
/// A fault that any step logs fails the test, unless the test takes it with <see cref="TakeFaults"/>.
/// </summary>
public sealed partial class Testgame : IDisposable
{
    static readonly DateTimeOffset Evening = new(2026, 3, 14, 19, 0, 0, TimeSpan.Zero);

    readonly GameThread _thread = new();
    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zozi-");
    readonly List<Exception> _faults = [];
    readonly int _seed;
    GameLoop? _loop;
    DateTimeOffset _endOfRest;

    /// <summary>The server runs; the client waits for <see cref="Launch"/>, so that a test can prepare wire and files.</summary>
    public Testgame(int seed = 1, DateTimeOffset? start = null, string? serverFile = null)
    {
        _seed = seed;
        Time = new(start ?? Evening);
        Log.Output = TextWriter.Null;
        Log.Faulted += _faults.Add;
        using var scope = new ContextScope(_thread);
        World = new ServerWorld(_thread.Post, Time, seed, serverFile);
        HasPlainServer = Environment.GetEnvironmentVariable("ZOZI_TEST_SERVER") == "plain";
        Ads.IsOn = false;
        ResidentsTalk = false;
        ResidentsLiveInRooms = false;
        ResidentsSeekCompany = false;
        World.Server.Commands.SetSeason(false);
    }

    /// <summary>The language in which a client without a stored choice starts. Scenes are drawn in both.</summary>
    public static Language FirstLanguage { get; set; }

    public FakeTimeProvider Time { get; }

    public ServerWorld World { get; }

    public GameWindow Window { get; private set; } = null!;

    public string Folder => _folder.FullName;

    public Logservice? LogService { get; set; }

    /// <summary>The client takes its server for one on another machine. Set it before the launch.</summary>
    public bool HasRemoteServer { get; init; }

    /// <summary>
    /// The client plays with a server of another make: ours, without what this project has added to the wire.
    /// ZOZI_TEST_SERVER=plain gives one to every test.
    /// </summary>
    public bool HasPlainServer
    {
        get => World.Wire.LeadsToPlainServer;
        init => World.Wire.LeadsToPlainServer = value;
    }

    /// <summary>Where the computer's region is: its store names prices in that country's money. Set it before the launch.</summary>
    public string StoreCountry { get; set; } = "US";

    /// <summary>A link of another server leads there, and is kept here. Without it every link counts as this server's.</summary>
    public List<Linkorigin>? LinksElsewhere { get; set; }

    /// <summary>The server is none of this computer's own, and has to say who it is. Set it before the launch.</summary>
    public bool AsksWhoServerIs { get; set; }

    /// <summary>Given where the computer runs its own server, which only it can reach. Set it before the launch.</summary>
    public string CommandForFriends { get; set; } = "";

    public TestNetwork Network { get; } = new();

    /// <summary>The popups that may open. Any other would lie over what a test is about, and waits in the queue.</summary>
    public HashSet<Popup> AllowedPopups { get; } = [Popup.tutorialpanel, Popup.startgameforefully];

    public double FrameSeconds { get; set; } = .05;

    /// <summary>As in a real window, frames are left out while the loop takes a <see cref="Rest"/>.</summary>
    public bool Rests { get; set; }

    /// <summary>A client at its very first start.</summary>
    public static Testgame Launched(int seed = 1) => new Testgame(seed).Launch();

    /// <summary>Starts the program. After <see cref="Kill"/> it finds its files as it left them.</summary>
    public Testgame Launch(Action<Preferences>? prepare = null)
    {
        using var scope = new ContextScope(_thread);
        _loop = new GameLoop(_thread, Time) { KeepsWorkOnItsThread = true };
        _loop.Rest.Broken += () => _endOfRest = default;
        var address = HasRemoteServer ? new("https://game.test") : World.Address;
        var folders = new ServerFolders(Path.Combine(Folder, "player-1"));
        Device.Open(new(AsksWhoServerIs ? folders.Open(address) : new DataFolder(Folder))
        {
            Chance = new LoadedChance(_seed, NextRolls),
            OwnFolder = kind => Path.Combine(Folder, $"{kind}"),
            Speaker = Speaker,
            ScreenReader = ScreenReader,
            Microphone = Microphone,
            Camera = Camera,
            Network = Network,
            Http = World.Http,
            Dial = World.Dial,
        });
        if (AsksWhoServerIs)
            Device.Web.Meet(new(Time, folders, Device.Files, address));
        if (!Device.Preferences.Has(Words.preference))
            Device.Preferences.SetInt(Words.preference, (int)FirstLanguage);
        if (!OffersTutorial)
            Device.Preferences.SetInt(Game.Main.newUserPreference, Game.Main.tutorialWasOffered);
        if (!AsksForDevices && !Devicesettings.wasAsked)
            Device.Preferences.SetInt(Devicesettings.answerKey, 0);
        prepare?.Invoke(Device.Preferences);
        Window = new GameWindow();
        Client.start(Window, new(address.ToString)
        {
            logService = LogService,
            storeCountry = StoreCountry,
            commandForFriends = CommandForFriends,
            allowsPopup = AllowedPopups.Contains,
            playElsewhere = LinksElsewhere is null ? null : LinksElsewhere.Add,
        });
        Frame();
        return this;
    }

    /// <summary>Ends the program without a farewell to the server.</summary>
    public void Kill()
    {
        using var scope = new ContextScope(_thread);
        World.Wire.Cut();
        _loop?.Dispose();
        _loop = null;
        Window?.Close();
        _thread.Settle();
    }

    /// <summary>Runs frames; nobody waits.</summary>
    public void Pass(double seconds)
    {
        for (double left = Math.Round(seconds / FrameSeconds); left > 0; left--)
            Frame();
    }

    /// <summary>Runs frames until something has happened, and returns how many seconds that took.</summary>
    public double PassUntil(Func<bool> hasHappened, double atMost = 30, [CallerArgumentExpression(nameof(hasHappened))] string what = "")
    {
        double passed = 0;
        for (; !hasHappened(); passed += FrameSeconds)
        {
            if (passed > atMost)
                throw new TimeoutException(string.Join("\n", [$"Not within {atMost} s: {what}", OnTheScreen(), .. _faults]));
            Frame();
        }

        return passed;
    }

    /// <summary>The computer sleeps: the server's time goes on, and the client gets no frame.</summary>
    public void Sleep(double seconds)
    {
        World.Wire.Cut();
        for (double left = seconds; left > 0; left -= FrameSeconds)
            MoveClock();
        Frame();
    }

    public IReadOnlyList<Exception> TakeFaults()
    {
        var faults = _faults.ToList();
        _faults.Clear();
        return faults;
    }

    public void Dispose()
    {
        Kill();
        World.Dispose();
        Dispatcher.UIThread.RunJobs();
        Log.Faulted -= _faults.Add;
        _folder.Delete(recursive: true);
        if (_faults.Concat(World.Faults).ToList() is [_, ..] faults)
            throw new AggregateException("Steps failed while the game ran.", faults.DistinctBy(fault => fault.StackTrace));
    }

    void Frame()
    {
        MoveClock();
        using var scope = new ContextScope(_thread);
        if (Time.GetUtcNow() < _endOfRest)
            return;

        _loop?.Step();
        if (Rests && _loop is not null)
            _endOfRest = Time.GetUtcNow() + _loop.Rest.Take();
        _thread.Settle();
    }

    void MoveClock()
    {
        using var scope = new ContextScope(_thread);
        _thread.Settle();
        Time.Advance(TimeSpan.FromSeconds(FrameSeconds));
        _thread.Settle();
    }
}
