using Avalonia.Threading;
using Rules;

namespace Game.Tests;

// What befalls the player: the weather on the wire, restarts, nights, and other people.
sealed partial class Restless
{
    const int DeedsBetweenMishaps = 30;
    const int DeedsBetweenNews = 25;
    const int LongestOutageInDeeds = 12;

    static readonly Turbulence Rough = new() { Delay = .08, Cut = .004 };
    static readonly Turbulence Stormy = new() { Delay = .05, Drop = .02, Double = .03, Reorder = .02, Cut = .003 };

    /// <summary>They take turns by day. A fair evening has no restart either, so no fresh profile hides a wrong purse.</summary>
    static readonly Turbulence?[] Weathers = [null, Stormy, Rough];

    Turbulence? _weather;
    int _outageLeft;

    FaultyWire Wire => _game.World.Wire;

    Server.Commands Commands => _game.World.Server.Commands;

    /// <summary>The server is off. The program is ended, or sleeps with the computer.</summary>
    public void SpendNight()
    {
        bool sleeps = _chance.Next(3) == 0;
        Note(sleeps ? "sleeps through the night" : "ends the program for the night");
        if (!sleeps)
            Kill();
        _game.World.Stop();
        _game.Time.Advance(TimeSpan.FromDays(1));
        _game.World.Start();
        WakeResidents();
        if (!sleeps)
            Launch();
    }

    void WakeResidents()
    {
        _game.ResidentsTalk = true;
        _game.ResidentsLiveInRooms = true;
        _game.ResidentsSeekCompany = true;
    }

    void BeginWeather(int day)
    {
        _weather = Weathers[day % Weathers.Length];
        Note($"begins day {day}");
        EndOutage();
    }

    void EndOutage()
    {
        Wire.Mend();
        _game.Act(Commands.EndMaintenance);
        if (_weather is not null)
            Wire.Shake(_weather);
    }

    /// <summary>A real connection that has lost a message breaks in the end, and only that tells the two ends.</summary>
    void EndWeather()
    {
        bool hasLostMessages = _weather == Stormy || Wire.IsBlackHole;
        _weather = null;
        _outageLeft = 0;
        EndOutage();
        if (hasLostMessages)
            Wire.Cut();
    }

    void MakeMishap()
    {
        if (_outageLeft > 0 && --_outageLeft == 0)
        {
            if (Wire.IsBlackHole)
                Wire.Cut();
            EndOutage();
        }

        if (_weather is null || _chance.Next(DeedsBetweenMishaps) > 0)
            return;

        _outageLeft = 1 + _chance.Next(LongestOutageInDeeds);
        var line = Any(Enum.GetValues<LineKind>());
        Happen(
            ("is offline", () => Wire.IsOffline = true),
            ("is in a black hole", () => Wire.IsBlackHole = true),
            ($"loses the line {line}", () => Wire.Cut(line)),
            ($"can't reach the line {line}", () => Wire.TakeDown(line)),
            ("sleeps", () => _game.Sleep(6 + _chance.Next(60))),
            ("meets a maintenance", () => _game.Act(() => Commands.BeginMaintenance())),
            ("loses the server", RestartServer),
            ("crashes", Restart));
    }

    void HearFromTheWorld()
    {
        if (!IsSignedIn || _game.World.Server.Accounts.Find(Connection.getuserId()) is not { } account)
            return;
        if (_game.SeatedAt is { IsStarted: true, IsOver: false } board && _chance.Next(DeedsBetweenNews) == 0)
            BringNearTheEnd(board);
        if (_chance.Next(DeedsBetweenNews) > 0)
            return;

        var resident = Any(_game.World.Server.Residents.All);
        Happen(
            ("gets a letter", () => _game.Befriend(resident).Receive(resident, "Shall we play?")),
            ("is asked to be a buddy", () => _game.BeAskedBy(resident)),
            ("gets coins", () => _game.Own(Server.Reward.Coins(account.Coins + 20_000))),
            ("gets gems", () => _game.Own(Server.Reward.Diamonds(account.Diamonds + 200))),
            ("gets points", () => _game.Own(Server.Reward.Points(5_000))),
            ("has the token refused", () => _game.Act(() => Commands.Refuse(account))),
            ("reads a message", () => _game.Act(() => Commands.ShowMessage("Good evening"))),
            ("gets a chest", () => _game.Own(Server.Reward.Chests(1))),
            ("earns XP", () => _game.Earn(xp: 300)),
            ("brings a friend", () => _game.Refer("Omar")));
    }

    /// <summary>Whole games have tests of their own. Here it counts what comes after one, won or lost.</summary>
    void BringNearTheEnd(Server.Board board)
    {
        Note("is near the end of the game");
        int pawnsHome = board.Terms.Mode == Mode.Quick ? 0 : Seats.PawnsEach - 1;
        int[] SquaresOf(int seat) => [Squares.Final(seat) - 1, .. Enumerable.Repeat(Squares.Final(seat), pawnsHome)];
        bool IsPlaying(int seat) => board.PlayerAt(seat) is not null;
        if (board.Position.ToArray().Where((square, pawn) => square == Squares.Final(Seats.SeatOf(pawn))).Any())
            return;

        _game.ServerBoard = board;
        int[] seats = [.. Enumerable.Range(0, Seats.Count)];
        _game.Arrange(new Turn(board.Turn.Seat), [.. seats.Select(seat => IsPlaying(seat) ? SquaresOf(seat) : [])], seats);
    }

    void Happen(params (string What, Action Do)[] events)
    {
        var chosen = Any(events);
        Note(chosen.What);
        chosen.Do();
    }

    void RestartServer()
    {
        _game.World.Restart();
        WakeResidents();
    }

    void Restart()
    {
        Kill();
        Launch();
    }

    void Kill()
    {
        _game.Kill();
        Dispatcher.UIThread.RunJobs();
    }

    /// <summary>The game's own gallery would show the files of the machine that runs the test.</summary>
    void Launch()
    {
        _game.Launch();
        Desktop.current.hasFileDialog = () => true;
    }
}
