/*
 * Gives the restless player its bad luck, drawn by chance between the deeds of an evening.
 * BeginWeather picks the day's turbulence and EndWeather takes it off again; in between,
 * MakeMishap starts and ends outages, and HearFromTheWorld lets the server and its residents act
 * on the player. The state that binds them is _weather, null on a fair day, and _outageLeft, the
 * deeds until the wire is mended. SpendNight comes after the evening and moves the clock by a day
 * while the server is stopped.
 */
namespace Game.Tests;

// What befalls the player: the weather on the wire, restarts, nights, and other people.
sealed partial class Restless
{
    /// <summary>
    /// One in so many: a deed on a day with weather brings a mishap with a chance of 1 in 30, so
    /// about 2 or 3 in an evening of 80 deeds.
    /// </summary>
    const int DeedsBetweenMishaps = 30;
    const int DeedsBetweenNews = 25;
    const int LongestOutageInDeeds = 12;

    static readonly Turbulence Rough = new() { Delay = .08, Cut = .004 };
    static readonly Turbulence Stormy = new() { Delay = .05, Drop = .02, Double = .03, Reorder = .02, Cut = .003 };

    /// <summary>They take turns by day. A fair evening has no restart either, so no fresh profile hides a wrong purse.</summary>
    static readonly Turbulence?[] Weathers = [null, Stormy, Rough];

    Turbulence? _weather;
    int _outageLeft;

    Server.Commands Commands => Game.World.Server.Commands;

    /// <summary>The server is off. The program is ended, or sleeps with the computer.</summary>
    public void SpendNight()
    {
        bool sleeps = Chance.Next(3) == 0;
        Note(sleeps ? "sleeps through the night" : "ends the program for the night");
        if (!sleeps)
            Kill();
        Game.World.Stop();
        Game.Time.Advance(TimeSpan.FromDays(1));
        Game.World.Start();
        WakeResidents();
        if (!sleeps)
            Launch();
    }

    void BeginWeather(int day)
    {
        // Day 0 is fair, day 1 stormy, day 2 rough, and day 3 fair again. It must be set before
        // EndOutage, which shakes the wire by it.
        _weather = Weathers[day % Weathers.Length];
        Note($"begins day {day}");
        EndOutage();
    }

    void EndOutage()
    {
        // Mending comes first, so that the day's weather is laid on a whole wire. On a fair day
        // the wire is left mended.
        Wire.Mend();
        Game.Act(Commands.EndMaintenance);
        if (_weather is not null)
            Wire.Shake(_weather);
    }

    /// <summary>A real connection that has lost a message breaks in the end, and only that tells the two ends.</summary>
    void EndWeather()
    {
        // Asked before the next lines, which clear the weather and mend the wire.
        bool hasLostMessages = _weather == Stormy || Wire.IsBlackHole;
        _weather = null;
        _outageLeft = 0;
        EndOutage();
        if (hasLostMessages)
            Wire.Cut();
    }

    void MakeMishap()
    {
        // A count of 1 ends the outage at the next deed, a count of 12 after twelve. A new mishap
        // during an outage sets the count anew.
        if (_outageLeft > 0 && --_outageLeft == 0)
        {
            if (Wire.IsBlackHole)
                Wire.Cut();
            EndOutage();
        }

        if (_weather is null || Chance.Next(DeedsBetweenMishaps) > 0)
            return;

        _outageLeft = 1 + Chance.Next(LongestOutageInDeeds);
        var line = Any(Enum.GetValues<LineKind>());
        Happen(
            ("is offline", () => Wire.IsOffline = true),
            ("is in a black hole", () => Wire.IsBlackHole = true),
            ($"loses the line {line}", () => Wire.Cut(line)),
            ($"can't reach the line {line}", () => Wire.TakeDown(line)),
            ("sleeps", () => Game.Sleep(6 + Chance.Next(60))),
            ("meets a maintenance", () => Game.Act(() => Commands.BeginMaintenance())),
            ("loses the server", RestartServer),
            ("crashes", Restart));
    }

    void HearFromTheWorld()
    {
        if (!IsSignedIn || Game.World.Server.Accounts.Find(Connection.getuserId()) is not { } account)
            return;
        if (Game.SeatedAt is { IsStarted: true, IsOver: false } board && Chance.Next(DeedsBetweenNews) == 0)
        {
            // This roll is apart from the one below, so a deed can bring both the near end and a
            // piece of news.
            Note("is near the end of the game");
            BringNearTheEnd(board);
        }

        if (Chance.Next(DeedsBetweenNews) > 0)
            return;

        var resident = Any(Game.World.Server.Residents.All);
        Happen(
            ("gets a letter", () => Game.Befriend(resident).Receive(resident, "Shall we play?")),
            ("is asked to be a buddy", () => Game.BeAskedBy(resident)),
            ("gets coins", () => Game.Own(Server.Reward.Coins(account.Coins + 20_000))),
            ("gets gems", () => Game.Own(Server.Reward.Diamonds(account.Diamonds + 200))),
            ("gets points", () => Game.Own(Server.Reward.Points(5_000))),
            ("has the token refused", () => Game.Act(() => Commands.Refuse(account))),
            ("reads a message", () => Game.Act(() => Commands.ShowMessage("Good evening"))),
            ("gets a chest", () => Game.Own(Server.Reward.Chests(1))),
            ("earns XP", () => Game.Earn(xp: 300)),
            ("brings a friend", () => Game.Refer("Omar")));
    }

    void Happen(params (string What, Action Do)[] events)
    {
        var chosen = Any(events);
        // Noted before it is done, so that the diary already names the event if doing it fails.
        Note(chosen.What);
        chosen.Do();
    }

    void RestartServer()
    {
        Game.World.Restart();
        WakeResidents();
    }
}
