using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Input;

namespace Game.Tests;

/// <summary>A player who can't keep their hands still. The seed decides all that they do, and all that befalls them.</summary>
sealed partial class Restless
{
    const int DeedsAnEvening = 80;
    const int MostStepsHome = 400;
    const double SecondsOfRest = 12;

    static readonly double[] Pauses = [0, 0, .1, .4, .4, .4, .4, .7, .7, 1.5, 4];

    static readonly string[] Texts =
    [
        "", " ", "Layla", "hello there", "0", "-1", "500", "123456", "99999999999999999999", "مرحبا يا صديقي", "🎲🎲", "{0} \"<b>' \\ %",
        "layla@example.com", new('W', 300),
    ];

    static readonly string[] WaysOut =
        ["Play as guest", "Leave", "Back to the lobby", "No thanks", "Skip", "Not now", "Close", "GOT IT", "Collect", "Claim", "Back"];

    readonly Testgame _game;
    readonly Random _chance;
    readonly Curiosity _curiosity;

    public Restless(Testgame game, int seed)
    {
        _game = game;
        _chance = new(seed);
        _curiosity = new(_chance);
        game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
        game.Ads.IsOn = true;
        game.InSeason(Server.SeasonEvent.ByCalendar);
        WakeResidents();
        Launch();
    }

    static bool IsSignedIn => Connection.isAuthenticated && State.userhaveGameRules;

    static bool IsOnFreePage => Main.main_ is not null && Client.window.layers.Top is null;

    bool IsHome =>
        IsSignedIn && IsOnFreePage && Main.main_!.tab == Tab.home && !State.anyQueuePanelActive && _game.CanTap("2 Players");

    /// <summary>The scene and what lies on top of it.</summary>
    static string Place
    {
        get
        {
            var top = Client.window.layers.Top?.View;
            string? name = (top as ContentControl)?.Content is UserControl inner ? inner.GetType().Name : top?.GetType().Name;
            return $"{Scenemanager.active}:{name ?? Main.main_?.tab.ToString()}";
        }
    }

    public void SpendEvening(int day)
    {
        BeginWeather(day);
        for (int deed = 0; deed < DeedsAnEvening; deed++)
        {
            MakeMishap();
            HearFromTheWorld();
            DoSomething();
            Wait(Any(Pauses));
        }

        EndWeather();
    }

    /// <summary>By keys alone, without a restart. Home counts only if nothing takes the player away again.</summary>
    public void GoHome()
    {
        Note("goes home");
        double rested = 0;
        for (int step = 0; rested < SecondsOfRest; step++)
        {
            if (step > MostStepsHome)
                Fail("There is no way home.");
            rested = IsHome ? rested + 1 : 0;
            if (rested == 0)
                StepTowardsHome();
            Wait(1);
        }
    }

    void StepTowardsHome()
    {
        var keys = _game.Usable().Where(key => key.GetName() != Words.of("Quit")).ToList();
        ControlAutomationPeer? Named(string name) => keys.Find(key => key.GetName() == Words.of(name));
        bool isAskedToQuit = Scenemanager.inLobby && Client.window.layers.Top is { Level: Level.Alert, OnEscape: not null };
        bool isStubborn = _chance.Next(4) == 0;
        if (isAskedToQuit)
            Press(PhysicalKey.Escape);
        else if (IsOnFreePage && Main.main_!.tab != Tab.home && Named("Home") is { } home)
            Use(home);
        else if (!isStubborn && WaysOut.Select(Named).FirstOrDefault(key => key is not null) is { } wayOut)
            Use(wayOut);
        else if (isStubborn && !IsOnFreePage && keys.Count > 0 && _chance.Next(2) == 0)
            Use(Any(keys));
        else
            Press(PhysicalKey.Escape);
    }

    void DoSomething()
    {
        int deed = _chance.Next(100);
        if (deed < 3)
            Press(PhysicalKey.Escape);
        else if (deed < 5)
            Press(PhysicalKey.Enter);
        else if (deed < 25 && Adstep.isOnScreen)
            Wait(20);
        else if (deed < 25 && Scenemanager.onBoard && Client.window.layers.Top is null)
            Play();
        else if (_game.Usable() is [_, ..] keys)
            Use((deed < 25 ? KeyTowardsAGame(keys) : null) ?? _curiosity.Choose(Place, keys));
        else
            Wait(1);
    }

    /// <summary>Curiosity alone would start each kind of game once, and much happens only round a game.</summary>
    ControlAutomationPeer? KeyTowardsAGame(IReadOnlyList<ControlAutomationPeer> keys)
    {
        string[] names = [Words.of("Start"), Words.of(Any(["2 Players", "4 Players"]))];
        return names.Select(name => keys.FirstOrDefault(key => key.GetName() == name)).FirstOrDefault(key => key is not null);
    }

    void Play()
    {
        Note("plays");
        for (int step = 0; step < 10 && Scenemanager.onBoard && Client.window.layers.Top is null; step++)
        {
            _game.PlayStep();
            Wait(.5);
        }
    }

    void Use(ControlAutomationPeer key)
    {
        if (key.Owner is TextBox field)
        {
            Type(field);
            return;
        }

        Note($"taps \"{key.GetName()}\"");
        _game.Tap(key);
        bool tapsTwice = _chance.Next(12) == 0;
        if (!tapsTwice || !_game.Usable().Contains(key))
            return;

        Note("and again");
        _game.Tap(key);
    }

    void Type(TextBox field)
    {
        string text = Any(Texts);
        if (field.MaxLength > 0)
            text = string.Concat(text.Take(field.MaxLength));
        Note($"types \"{string.Concat(text.Take(20))}\"");
        _game.Type(field, text);
        if (_chance.Next(2) == 0)
            Press(PhysicalKey.Enter);
    }

    void Press(PhysicalKey key)
    {
        Note($"presses {key}");
        _game.Press(key);
    }

    void Wait(double seconds)
    {
        Watch();
        for (double left = seconds; left > 0; left -= _game.FrameSeconds)
        {
            _game.Pass(_game.FrameSeconds);
            Watch();
        }

        if (Desktop.current.hasQuit)
            Restart();
    }

    T Any<T>(IReadOnlyList<T> choices) => choices[_chance.Next(choices.Count)];
}
