using Rules;

namespace Game.Tests;

/// <summary>One game in bad weather: it makes the mishaps, plays the own seat, and holds the client against the server.</summary>
sealed partial class Storm(Testgame game, int seed, bool hasCompany)
{
    const double LongestGame = 4 * 3600;
    const double SecondsBetweenMishaps = 90;

    /// <summary>The start and the end are over in moments, and would hardly ever be hit at the usual rate.</summary>
    const double SecondsBetweenMishapsAtTheEdges = 8;

    const int PrivateTable = 3;
    const double SecondsOfOpening = 6;
    const double SecondsToNoticeTheEnd = 120;

    static readonly Turbulence Weather = new() { Delay = .05, Drop = .02, Double = .03, Reorder = .02, Cut = .003 };

    readonly Random _chance = new(seed);
    readonly Stake _own = new(game, game.Account);
    Server.Board _board = null!;
    Server.Board? _invitedTo;
    (ScriptedPlayer Player, Stake Stake)? _company;
    int _ownSeat;
    double _offlineLeft;

    static bool IsOverOnClient => Zozigamecontroller.luocontroller is null or { isOver: true } || State.board.gameEndDispalyed;

    Server.Board? Seated => game.World.Server.Boards.Of(_own.Account);

    Server.Board? SeatOfCompany => _company is { } company ? game.World.Server.Boards.Of(company.Stake.Account) : null;

    /// <summary>From Start on, in bad weather already. No search gives three seats: those games begin at a private board.</summary>
    public void Start(Mode mode, int players, bool isTeam)
    {
        game.World.Wire.Shake(Weather);
        game.PassUntil(() => Seated is { IsStarted: true } || Seek(mode, players, isTeam), 1200);
        _board = Seated!;
        _ownSeat = _board.PlayerOf(_own.Account)!.Seat;
        if (SeatOfCompany != _board)
            _company = null;
    }

    public void PlayToTheEnd()
    {
        // By the clock, not by the frame: the server plays on while the client sleeps.
        var frame = TimeSpan.FromSeconds(game.FrameSeconds);
        using var watch = game.Time.CreateTimer(_ => NoteServer(), null, TimeSpan.Zero, frame);
        var opened = game.Time.GetUtcNow().AddSeconds(SecondsOfOpening);
        bool IsAtEdge() => _board.IsOver || game.Time.GetUtcNow() < opened;
        game.PassUntil(() => Step(IsAtEdge() ? SecondsBetweenMishapsAtTheEdges : SecondsBetweenMishaps) && Seated is null, LongestGame);
        Reconnect();
        game.PassUntil(() => Step(double.PositiveInfinity) && IsOverOnClient, SecondsToNoticeTheEnd);
        game.PassUntil(() => Step(double.PositiveInfinity) && SeatOfCompany is null, LongestGame);
    }

    /// <summary>By the key of the result page. A client that has missed its result must find the way by itself.</summary>
    public void GoHome()
    {
        game.World.Wire.Mend();
        game.Pass(5);
        if (Scenemanager.onBoard)
        {
            Assert.InRange(State.users.coins, _own.CoinsDue(_board) - _own.LevelCoins, _own.CoinsDue(_board));
            var key = game.Find<ResultView>().joinlobbbutton;
            Assert.True(key.IsEffectivelyVisible);
            game.Click(key);
        }

        game.Pass(15);
        Assert.True(Scenemanager.inLobby);
    }

    bool Seek(Mode mode, int players, bool isTeam)
    {
        if (Seated is { IsFull: false } waiting && hasCompany && waiting.Id != _invitedTo?.Id)
            Invite(waiting);
        KeepCompanyOnline();
        bool isAtHome = Connection.isAuthenticated && State.userhaveGameRules && Lobby.lobby.stage == Joinstage.none;
        if (isAtHome && Seated is null && Gametypehandler.handler is { } setUp)
        {
            setUp.open(players == PrivateTable ? Seats.Count : players, mode.Name(), isTeam, isPrivate: players == PrivateTable);
            setUp.startGame();
        }

        if (Seated is { Terms.IsPrivate: true } room)
            GatherAndStart(room);
        MakeMishap(SecondsBetweenMishapsAtTheEdges);
        return false;
    }

    /// <summary>Residents come by themselves only to a player who is alone, so the other person invites the third.</summary>
    void GatherAndStart(Server.Board room)
    {
        if (_chance.Next(20) > 0)
            return;
        if (room.Players.Count < PrivateTable && SeatOfCompany == room)
            InviteResident(_company!.Value.Player);
        else if (room.Players.Count == PrivateTable && Scenemanager.onBoard && game.CanTap("Start"))
            game.Tap("Start");
    }

    void InviteResident(ScriptedPlayer inviter)
    {
        var resident = game.World.Server.Residents.All[0];
        game.World.Server.Feature<Server.Buddies>().Join(inviter.Account, resident);
        inviter.Emit("challengeFriend", $$"""{"inviteeId":"{{resident.Id}}"}""");
    }

    /// <summary>Another person, on a sound line: an opponent, or in a team the partner. A search that broke off gets a new one.</summary>
    void Invite(Server.Board waiting)
    {
        _company?.Player.Disconnect();
        var person = game.World.Join();
        (_invitedTo, _company) = (waiting, (person, new(game, person.Account)));
        person.Seat.PlayByItself();
        if (!waiting.Terms.IsSearch)
            person.Emit(waiting.Terms.IsTeam ? "joinTeam" : "joinPrivateBoard", $$"""{"code":{{waiting.Code}}}""");
        else
            person.Seek(waiting.Terms.Mode.Name(), waiting.Terms.SeatCount, waiting.Terms.Bet);
    }

    void KeepCompanyOnline()
    {
        if (_company is { Player: { Link.IsOpen: false } person })
            person.Connect();
    }

    void Reconnect() => game.World.Wire.IsOffline = game.World.Wire.IsBlackHole = false;

    bool Step(double secondsBetweenMishaps)
    {
        NoteServer();
        KeepCompanyOnline();
        WatchForStandstill();
        if (Zozigamecontroller.luocontroller is { isRunning: true } client)
        {
            Compare(client);
            Play();
        }

        MakeMishap(secondsBetweenMishaps);
        return true;
    }

    /// <summary>Like a person: not in the very first frame, and now and then with an undo.</summary>
    void Play()
    {
        bool mayUndo = game.Table.bar.undoKey.IsVisible && State.users.diamonds >= Dice.UndoPrice(State.board.undoCounterInGame);
        if (mayUndo && _chance.Next(200) == 0)
            game.Click(game.Table.bar.undoKey);
        else if (_chance.Next(6) == 0)
            game.PlayStep();
    }

    void MakeMishap(double secondsBetween)
    {
        _offlineLeft -= game.FrameSeconds;
        if (_offlineLeft <= 0)
            Reconnect();
        if (_chance.NextDouble() >= game.FrameSeconds / secondsBetween)
            return;
        _offlineLeft = 20 * _chance.NextDouble();
        switch (_chance.Next(10))
        {
            case < 3:
                game.World.Wire.IsOffline = true;
                break;
            case < 5:
                game.World.Wire.IsBlackHole = true;
                break;
            case < 7:
                game.Sleep(6 + _offlineLeft);
                break;
            case < 9:
                game.World.Restart();
                break;
            default:
                game.Kill();
                game.Launch();
                break;
        }
    }
}
