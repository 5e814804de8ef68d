/*
 * Plays a whole evening of random deeds, with mishaps and news between them. The constructor
 * readies the game and launches it; then each day calls SpendEvening, which wraps 80 rounds of
 * mishap, news, deed and pause in the day's weather, and GoHome, which fails the run if home can't
 * be reached.
 */
using Avalonia.Automation.Peers;
using Avalonia.Input;

namespace Game.Tests;

/// <summary>A player who can't keep their hands still, and all that befalls them.</summary>
sealed partial class Restless : Player
{
    const int DeedsAnEvening = 80;

    /// <summary>
    /// Repeated entries weigh the draw: .4 stands four times among eleven, 4 only once.
    /// </summary>
    static readonly double[] Pauses = [0, 0, .1, .4, .4, .4, .4, .7, .7, 1.5, 4];

    readonly Curiosity _curiosity;

    public Restless(Testgame game, int seed)
        : base(game, seed)
    {
        _curiosity = new(Chance);
        game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
        game.Ads.IsOn = true;
        game.InSeason(Server.SeasonEvent.ByCalendar);
        WakeResidents();
        Launch();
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

    public void GoHome()
    {
        if (!FindHome())
            Fail("There is no way home.");
    }

    void DoSomething()
    {
        // One roll serves the whole chain: 0 to 2 is Escape, 3 and 4 Enter, 5 to 24 an ad or the
        // board. If neither is there, those 5 to 24 look for a key towards a game, and from 25 on
        // curiosity chooses.
        int deed = Chance.Next(100);
        if (deed < 3)
            Press(PhysicalKey.Escape);
        else if (deed < 5)
            Press(PhysicalKey.Enter);
        else if (deed < 25 && Adstep.isOnScreen)
            Wait(20);
        else if (deed < 25 && Scenemanager.onBoard && Client.window.layers.Top is null)
            Play();
        else if (Game.Usable() is [_, ..] keys)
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
        // At most ten steps with half a second after each; a popup or the end of the board stops
        // it sooner.
        for (int step = 0; step < 10 && Scenemanager.onBoard && Client.window.layers.Top is null; step++)
        {
            Game.PlayStep();
            Wait(.5);
        }
    }
}
