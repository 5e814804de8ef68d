using Rules;

namespace Game.Tests;

sealed partial class Storm
{
    /// <summary>A delayed turn change may be this many turns behind the server.</summary>
    const int TurnsInFlight = 6;

    /// <summary>Room for several requests in a row whose answers are lost or late.</summary>
    const double LongestStandstill = 45;

    readonly List<(int seat, Position position)> _turnStarts = [];
    int _lastSeatOnClient = -1;
    int _turnsCompared;

    /// <summary>Turns that began while the client was there to see them.</summary>
    int _turnsToSee;

    /// <summary>Own turns that the server played although nothing had gone wrong since the last one.</summary>
    int _turnsTakenAway;
    bool _isDisturbed;
    int _lossesNoted;
    double _standstill;

    /// <summary>How often a turn change made the client ask for the board state at once.</summary>
    int RepairsAtTurnChanges => game.World.Wire.Delivered.Zip(game.World.Wire.Delivered.Skip(1))
        .Count(pair => pair is ({ Name: "turnPassed" }, { Name: "sendBoardStateLite" }) && pair.First.At == pair.Second.At);

    /// <summary>
    /// The server ends any game, even for a client that is stuck, and each turn change brings the true squares. So agreement says
    /// little unless the client worked out most turns without asking, and left no turn to the server that its player could have had.
    /// </summary>
    public void CheckThatTheClientTookPart()
    {
        Assert.InRange(_turnsCompared, _turnsToSee / 2, int.MaxValue);
        Assert.InRange(RepairsAtTurnChanges, 0, 3 + _turnsToSee / 8);
        Assert.Equal(0, _turnsTakenAway);
    }

    public void CheckAccounts()
    {
        _own.Check(_board);
        Assert.Equal((_own.Account.Coins, _own.Account.Diamonds), (State.users.coins, State.users.diamonds));
        if (_company is not { } company)
            return;
        company.Stake.Check(_board);
        Assert.Empty(company.Player.Seat.Disagreements);
    }

    void NoteServer()
    {
        _board = Seated ?? SeatOfCompany ?? _board;
        if (Seated is null)
            return;
        _isDisturbed |= _offlineLeft > 0 || game.World.Wire.Losses > _lossesNoted || !Connection.isAuthenticated;
        _lossesNoted = game.World.Wire.Losses;
        var now = (_board.Turn.Seat, _board.Position);
        var last = _turnStarts.LastOrDefault((seat: -1, now.Position));
        if (last.seat != now.Seat)
            NoteNewTurn(last.seat);
        else if (!IsAtStart(_board.Turn) || last == now)
            return;
        _turnStarts.Add(now);
    }

    void NoteNewTurn(int lastSeat)
    {
        // For an early finisher the board is closed.
        var player = _board.PlayerOf(_own.Account)!;
        if (player.IsSettled)
            return;
        if (_offlineLeft <= 0)
            _turnsToSee++;
        if (lastSeat != _ownSeat)
            return;
        if (player.IsAutoPlay && !_isDisturbed)
            _turnsTakenAway++;
        _isDisturbed = false;
    }

    void WatchForStandstill()
    {
        bool isHeldUp = Scenemanager.onBoard ? State.board.isPaused || Reconnecting.reconnecting!.isPanelShown : Seated is not null;
        _standstill = isHeldUp && _offlineLeft <= 0 ? _standstill + game.FrameSeconds : 0;
        if (_standstill > LongestStandstill)
            Assert.Fail($"The player is kept from the game.\n{LastMessages()}");
    }

    static bool IsAtStart(Turn turn) => turn is { Due: Due.Roll, Hand.Count: 0 };

    /// <summary>A client that has noticed a loss and is asking for the board state must still have every pawn on its square.</summary>
    void Compare(Zozigamecontroller client)
    {
        bool hasPassed = client.turn.Seat != _lastSeatOnClient;
        _lastSeatOnClient = client.turn.Seat;
        if (!hasPassed || !IsAtStart(client.turn) || !WasAnnounced(client.turn.Seat))
            return;
        bool isAsking = Reconnecting.reconnecting!.isfetchingBoardState;
        _turnsCompared++;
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
}
