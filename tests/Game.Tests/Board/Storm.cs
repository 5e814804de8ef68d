using Rules;
using Server;

namespace Game.Tests;

/// <summary>One game in bad weather: it makes the mishaps, plays the own seat, and holds the client against the server.</summary>
sealed class Storm(Testgame game, int seed)
{
    const double LongestGame = 4 * 3600;
    const double SecondsBetweenMishaps = 90;
    const double SecondsToNoticeTheEnd = 120;

    /// <summary>A delayed turn change may be this many turns behind the server.</summary>
    const int TurnsInFlight = 6;

    static readonly Turbulence Weather = new() { Delay = .05, Drop = .02, Double = .03, Reorder = .02, Cut = .003 };

    readonly Random _chance = new(seed);
    readonly List<(int seat, Position position)> _turnStarts = [];
    readonly string _accountId = game.Account.Id;
    readonly long _coinsBefore = game.Account.Coins;
    readonly int _levelBefore = game.Account.Level;
    Server.Board _board = null!;
    int _ownSeat;
    int _lastSeatOnClient = -1;
    double _offlineLeft;

    public int TurnsCompared { get; private set; }

    /// <summary>What the player must own after the game, by the bet, the place and the levels reached.</summary>
    public long CoinsDue
    {
        get
        {
            var (count, terms) = (_board.Players.Count, _board.Terms);
            int place = _board.Places.ToList().IndexOf(_ownSeat) / (terms.IsTeam ? 2 : 1);
            long share = Tables.PrizeShares(count, terms.IsTeam).ElementAtOrDefault(place);
            long prize = share * terms.Bet * count / (terms.IsTeam ? 200 : 100);
            return _coinsBefore - terms.Bet + prize + LevelCoins;
        }
    }

    long LevelCoins => Enumerable.Range(_levelBefore + 1, Account.Level - _levelBefore)
        .SelectMany(Levels.Rewards).Where(reward => reward.Name == Server.Reward.CoinsName).Sum(reward => (long)reward.Quantity);

    static bool IsOverOnClient => Zozigamecontroller.luocontroller is null or { isOver: true };

    Account Account => game.World.Server.Accounts.Find(_accountId)!;

    Server.Board? Seated => game.World.Server.Boards.Of(Account);

    /// <summary>From Start on, in bad weather already. No search gives three seats: there the server seats the player.</summary>
    public void Start(Mode mode, int players, bool isTeam)
    {
        if (players == 3)
            game.SitDown(mode, players, seat: seed / 12 % players);
        game.World.Wire.Shake(Weather);
        game.PassUntil(() => Seated is { IsStarted: true } || PressStart(mode, players, isTeam), 600);
        _board = Seated!;
        _ownSeat = _board.PlayerOf(Account)!.Seat;
    }

    public void PlayToTheEnd()
    {
        // By the clock, not by the frame: the server plays on while the client sleeps.
        var frame = TimeSpan.FromSeconds(game.FrameSeconds);
        using var watch = game.Time.CreateTimer(_ => NoteServer(), null, TimeSpan.Zero, frame);
        game.PassUntil(() => Step(makesMishaps: true) && Seated is null, LongestGame);
        Reconnect();
        game.PassUntil(() => Step(makesMishaps: false) && IsOverOnClient, SecondsToNoticeTheEnd);
    }

    public void GoHome()
    {
        game.World.Wire.Mend();
        game.Pass(5);
        if (Scenemanager.onBoard)
        {
            if (Multiplayersettings.instance.gameEndDispalyed)
                Assert.InRange(Multiplayersettings.instance.users.coins, CoinsDue - LevelCoins, CoinsDue);
            Uicontroller.uicontroller!.joinLobby(isLobbyBtn: true);
        }

        game.Pass(15);
        Assert.True(Scenemanager.inLobby);
    }

    bool PressStart(Mode mode, int players, bool isTeam)
    {
        if (Lobby.lobby.stage != Joinstage.none || Seated is not null || Gametypehandler.handler is not { } setUp)
            return false;
        setUp.open(players, mode.Name(), isTeam, isPrivate: false);
        setUp.startGame();
        return false;
    }

    void NoteServer()
    {
        _board = Seated ?? _board;
        var now = (_board.Turn.Seat, _board.Position);
        if (_turnStarts is not [.., var last] || last.seat != now.Seat || (IsAtStart(_board.Turn) && last != now))
            _turnStarts.Add(now);
    }

    void Reconnect() => game.World.Wire.IsOffline = game.World.Wire.IsBlackHole = false;

    bool Step(bool makesMishaps)
    {
        NoteServer();
        if (Zozigamecontroller.luocontroller is { isRunning: true } client)
        {
            Compare(client);
            Play();
        }

        if (makesMishaps)
            MakeMishap();
        return true;
    }

    static bool IsAtStart(Turn turn) => turn is { Due: Due.Roll, Hand.Count: 0 };

    /// <summary>A client that has noticed a loss and is asking for the board state must still have every pawn on its square.</summary>
    void Compare(Zozigamecontroller client)
    {
        bool hasPassed = client.turn.Seat != _lastSeatOnClient;
        _lastSeatOnClient = client.turn.Seat;
        if (!hasPassed || !IsAtStart(client.turn) || !WasAnnounced(client.turn.Seat))
            return;
        TurnsCompared++;
        bool isAsking = Reconnecting.reconnecting!.isfetchingBoardState;
        bool Agrees((int seat, Position position) start) =>
            start.seat == client.turn.Seat
            && (isAsking ? start.position.ToArray().SequenceEqual(client.gameboardState()) : start.position == client.position);
        var recent = _turnStarts.TakeLast(TurnsInFlight);
        if (!recent.Any(Agrees))
            Assert.Fail($"Client: {client.turn} {client.position}\nServer: {string.Join('\n', recent)}\n{LastMessages()}");
        if (Listnerqueue.listnerqueue!.isIdle)
            Assert.Equal(client.gameboardState(), Enumerable.Range(0, Seats.AllPawns).Select(client.table.destinationOf));
    }

    /// <summary>A client that learns of a turn only from a step in its middle has no start to compare.</summary>
    bool WasAnnounced(int seat) =>
        game.World.Wire.Delivered.LastOrDefault(message => message.Name is "turnPassed" or "boardStateSent" or "boardStateLiteSent")
            ?.Body["locationId"].Int == seat;

    string LastMessages() => string.Join('\n', game.World.Wire.Delivered.TakeLast(16).Select(message =>
        $"{message.At:mm:ss.ff} {message.Way} {message.Name} {(message.IsAck ? "ack" : string.Concat(message.Body.Json.Take(150)))}"));

    /// <summary>Like a person: not in the very first frame, and now and then with an undo.</summary>
    void Play()
    {
        var state = Multiplayersettings.instance;
        bool mayUndo = game.Table.bar.undoKey.IsVisible && state.users.diamonds >= Dice.UndoPrice(state.undoCounterInGame);
        if (mayUndo && _chance.Next(200) == 0)
            game.Click(game.Table.bar.undoKey);
        else if (_chance.Next(6) == 0)
            game.PlayStep();
    }

    void MakeMishap()
    {
        _offlineLeft -= game.FrameSeconds;
        if (_offlineLeft <= 0)
            Reconnect();
        if (_chance.NextDouble() > game.FrameSeconds / SecondsBetweenMishaps)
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
