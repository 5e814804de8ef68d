using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Threading;
using Rules;

namespace Game.Tests;

/// <summary>
/// What every random player can do: use a key, wait, start the program anew, and find the way home. The seed decides all that they do.
/// Whoever has one says what must hold in each frame, and keeps no step from the diary.
/// </summary>
abstract class Player(Testgame game, int seed)
{
    const int MostStepsHome = 400;
    const double SecondsOfRest = 12;

    static readonly string[] Texts =
    [
        "", " ", "Layla", "hello there", "0", "-1", "500", "123456", "99999999999999999999", "مرحبا يا صديقي", "🎲🎲", "{0} \"<b>' \\ %",
        "layla@example.com", new('W', 300),
    ];

    static readonly string[] WaysOut =
        ["Play as guest", "Leave", "Back to the lobby", "No thanks", "Skip", "Not now", "Close", "GOT IT", "Collect", "Claim", "Back", "Home"];

    public Testgame Game => game;

    protected Random Chance { get; } = new(seed);

    protected List<string> Diary { get; } = [];

    public FaultyWire Wire => game.World.Wire;

    protected static bool IsSignedIn => Connection.isAuthenticated && State.userhaveGameRules;

    protected static bool IsOnFreePage => Main.main_ is not null && Client.window.layers.Top is null;

    public bool IsHome =>
        IsSignedIn && IsOnFreePage && Main.main_!.tab == Tab.home && !State.anyQueuePanelActive && game.CanTap("2 Players");

    /// <summary>The scene and what lies on top of it.</summary>
    protected static string Place
    {
        get
        {
            var top = Client.window.layers.Top?.View;
            string? name = (top as ContentControl)?.Content is UserControl inner ? inner.GetType().Name : top?.GetType().Name;
            return $"{Scenemanager.active}:{name ?? Main.main_?.tab.ToString()}";
        }
    }

    /// <summary>By keys alone, without a restart. Home counts only if nothing takes the player away again.</summary>
    protected bool FindHome()
    {
        Note("goes home");
        double rested = 0;

        // A purchase whose answer was lost may be delivered in the last second.
        for (int step = 0; (rested < SecondsOfRest || !IsHome) && step < MostStepsHome; step++)
        {
            rested = IsHome ? rested + 1 : 0;
            if (rested == 0)
                StepTowardsHome();
            Wait(1);
        }

        return rested >= SecondsOfRest;
    }

    /// <summary>Looks at the game in each frame.</summary>
    protected abstract void Watch();

    public virtual void Note(string deed) => Diary.Add($"{game.Time.GetUtcNow():dd HH:mm:ss.ff} {Place} {deed}");

    protected void Fail(string what)
    {
        var messages = Wire.Delivered.Where(message => !message.IsAck).TakeLast(14).Select(message =>
            $"{message.At:HH:mm:ss.ff} {message.Line} {message.Way} {message.Name} {string.Concat(message.Body.Json.Take(100))}");
        Assert.Fail(string.Join('\n', [what, .. Diary.TakeLast(25), .. messages, $"On the screen: {string.Join(" | ", game.Names())}"]));
    }

    public void Use(ControlAutomationPeer key)
    {
        if (key.Owner is TextBox field)
        {
            Type(field);
            return;
        }

        Note($"taps \"{key.GetName()}\"");
        game.Tap(key);
        bool tapsTwice = Chance.Next(12) == 0;
        if (!tapsTwice || !game.Usable().Contains(key))
            return;

        Note("and again");
        game.Tap(key);
    }

    protected void Press(PhysicalKey key)
    {
        Note($"presses {key}");
        game.Press(key);
    }

    public void Wait(double seconds)
    {
        Watch();
        for (double left = seconds; left > 0; left -= game.FrameSeconds)
        {
            game.Pass(game.FrameSeconds);
            Watch();
        }

        if (Desktop.current.hasQuit)
            Restart();
    }

    public void Restart()
    {
        Kill();
        Launch();
    }

    protected void Kill()
    {
        game.Kill();
        Dispatcher.UIThread.RunJobs();
    }

    /// <summary>The game's own gallery would show the files of the machine that runs the test.</summary>
    protected void Launch()
    {
        game.Launch();
        Desktop.current.hasFileDialog = () => true;
    }

    protected void WakeResidents()
    {
        game.ResidentsTalk = true;
        game.ResidentsLiveInRooms = true;
        game.ResidentsSeekCompany = true;
    }

    /// <summary>Whole games have tests of their own. Here it counts what comes after one, won or lost.</summary>
    protected void BringNearTheEnd(Server.Board board)
    {
        int pawnsHome = board.Terms.Mode == Mode.Quick ? 0 : Seats.PawnsEach - 1;
        int[] SquaresOf(int seat) => [Squares.Final(seat) - 1, .. Enumerable.Repeat(Squares.Final(seat), pawnsHome)];
        bool IsPlaying(int seat) => board.PlayerAt(seat) is not null;
        if (board.Position.ToArray().Where((square, pawn) => square == Squares.Final(Seats.SeatOf(pawn))).Any())
            return;

        game.ServerBoard = board;
        int[] seats = [.. Enumerable.Range(0, Seats.Count)];
        game.Arrange(new Turn(board.Turn.Seat), [.. seats.Select(seat => IsPlaying(seat) ? SquaresOf(seat) : [])], seats);
    }

    protected T Any<T>(IReadOnlyList<T> choices) => choices[Chance.Next(choices.Count)];

    void StepTowardsHome()
    {
        var keys = game.Usable().Where(key => key.GetName() != Words.of("Quit")).ToList();
        ControlAutomationPeer? Named(string name) => keys.Find(key => key.GetName().Split(". ")[0] == Words.of(name));
        bool isAskedToQuit = Scenemanager.inLobby && Client.window.layers.Top is { Level: Level.Alert, OnEscape: not null };
        bool isStubborn = Chance.Next(4) == 0;
        if (isAskedToQuit)
            Press(PhysicalKey.Escape);
        else if (IsOnFreePage && Main.main_!.tab != Tab.home && Named("Home") is { } home)
            Use(home);
        else if (!isStubborn && WaysOut.Select(Named).FirstOrDefault(key => key is not null) is { } wayOut)
            Use(wayOut);
        else if (isStubborn && !IsOnFreePage && keys.Count > 0 && Chance.Next(2) == 0)
            Use(Any(keys));
        else
            Press(PhysicalKey.Escape);
    }

    void Type(TextBox field)
    {
        string text = Any(Texts);
        if (field.MaxLength > 0)
            text = string.Concat(text.Take(field.MaxLength));
        Note($"types \"{string.Concat(text.Take(20))}\"");
        game.Type(field, text);
        if (Chance.Next(2) == 0)
            Press(PhysicalKey.Enter);
    }
}
