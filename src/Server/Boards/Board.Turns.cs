using System.Text.Json.Nodes;
using Rules;

namespace Server;

public sealed partial class Board
{
    /// <summary>Without a limit one player could hold the table for ever.</summary>
    const int MostRenewalsOfAStep = 3;

    readonly List<int> _rolledInTurn = [];
    Match? _match;
    DateTimeOffset _startedAt;
    DateTimeOffset _quietUntil;

    /// <summary>The server plays this turn to its end, even if its owner switches auto play off meanwhile.</summary>
    bool _isTakenOver;

    /// <summary>How often the running clock has been started anew.</summary>
    int _renewals;

    DateTimeOffset _clockEnd;

    /// <summary>Read from the disk and not yet missed by anybody: no clock runs until one of its people is back.</summary>
    bool _isAsleep;

    public Position Position => _match?.Position ?? Position.Start(Terms.Mode, Terms.IsTeam, _players.Select(player => player.Seat));

    public Turn Turn => _match?.Turn ?? new(0);

    public bool IsOver => _match?.IsOver == true;

    /// <summary>Started, and nobody has rolled yet.</summary>
    public bool IsUntouched { get; private set; }

    Match Match => _match ?? throw new InvalidOperationException($"Board {Id} has not started.");

    Player OnTurn => PlayerAt(Turn.Seat)!;

    bool IsServerOnTurn => _isTakenOver || !OnTurn.IsPerson;

    /// <summary>
    /// At most one person is looking on, who has nobody to talk to meanwhile and whose client keeps up. Whom the server plays for
    /// needs the time to notice that and to switch it off.
    /// </summary>
    bool IsBrisk => Audience.FindAll(IsPresent) switch
    {
        [] => true,
        [{ IsAutoPlay: false } player] => _server.Main.SessionOf(player.Account.Id) is not { ShowsBriskly: false },
        _ => false,
    };

    Tempo Tempo => (IsBrisk, OnTurn.IsPerson) switch
    {
        (true, false) => Tempo.Brisk,
        (true, true) when !_isTakenOver => Tempo.BriskByHand,
        _ => Tempo.Calm,
    };

    double SecondsLeft => (_clockEnd - _server.Now).TotalSeconds;

    bool HasLessThanRing => SecondsLeft < Pace.Ring;

    double QuietSeconds => (_quietUntil - _server.Now).TotalSeconds;

    public bool HasLeft(Player player) => _match?.Leavers.Contains(player.Seat) == true;

    /// <summary>
    /// Starts the game with those who are seated. Clients can show two players only on seats 0 and 2, and three only on 0, 1 and 2:
    /// where somebody left a gap in the waiting room the others close up, and if they can't, a resident sits down.
    /// </summary>
    public void Start() => Start(latecomer: null);

    /// <param name="latecomer">Somebody whose client knows nothing of this board: it needs the whole snapshot instead.</param>
    internal void Start(Player? latecomer)
    {
        if (!IsWaiting)
            throw new InvalidOperationException($"Board {Id} can't start again.");
        CloseUp();
        while (_players.Count < (Terms.IsTeam ? Seats.Count : 2) || Seats.InPlay(_players.Count).Any(seat => PlayerAt(seat) is null))
            SeatResident();
        _match = new Match(Terms.Mode, Terms.IsTeam, [.. _players.Select(player => player.Seat)]);
        _startedAt = _server.Now;
        _quietUntil = _startedAt.AddSeconds(IsServerOnTurn ? Pace.OpeningForBot : Pace.Opening);
        IsUntouched = true;
        foreach (var player in _players.Where(player => player.Extras.Mystery is not null))
            Change(player, account => player.MysteryPaid = player.Extras.PayMystery(_server, account));
        GoOn(0, Pace.FirstStep);
        foreach (var player in People)
            Send(player, player == latecomer ? "boardStateSent" : "gameStarted", player == latecomer ? Snapshot : Started);
        _hall.OnStarted(this);
    }

    /// <summary>
    /// Only in a waiting room do people leave gaps. Not every client follows its player to another seat, and in a team the seats say
    /// who plays with whom.
    /// </summary>
    void CloseUp()
    {
        if (Terms.IsTeam || !Terms.IsPrivate)
            return;

        int[] seats = Seats.InPlay(_players.Count);
        foreach (int gap in seats.Where(seat => PlayerAt(seat) is null).ToList())
        {
            if (_players.Find(player => !seats.Contains(player.Seat) && (player.FollowsSeat || !player.IsPerson)) is { } mover)
                mover.Seat = gap;
        }

        _players.Sort((one, other) => one.Seat - other.Seat);
    }

    /// <summary>Goes on from another position and turn, and shows that to everybody.</summary>
    public void Arrange(Position position, Turn turn)
    {
        _match = new Match(position, turn, Match.SeatsInPlay, Match.SeatsInPlay.Where(position.HasFinished), Match.Leavers);
        BeginTurn();
        _rolledInTurn.AddRange(turn.Hand.ToArray());
        IsUntouched = false;
        GoOn(Pace.AfterLeaving);
        SendToAll("boardStateLiteSent", LightSnapshot());
    }

    /// <summary>A person of this board has signed in: their client starts its ring anew, and so does the server.</summary>
    internal void WelcomeBack(Player player)
    {
        if (!_isAsleep)
        {
            RenewClock(player, Pace.StepAfterReturn);
            return;
        }

        _isAsleep = false;
        _quietUntil = _server.Now.AddSeconds(Pace.Returning);
        GoOn(0, Pace.StepAfterReturn);
    }

    /// <summary>A client starts a full ring on each board state that names no time. The clock must not end before that ring.</summary>
    internal void MakeTimeForRing(Player player)
    {
        if (IsStarted && HasLessThanRing)
            RenewClock(player, Pace.Step);
    }

    void RenewClock(Player player, double seconds)
    {
        int renewals = _renewals;
        if (IsOver || player != OnTurn || IsServerOnTurn || Turn.Due == Due.Pass || renewals == MostRenewalsOfAStep)
            return;
        GoOn(0, seconds);
        _renewals = renewals + 1;

        // The others would see a ring that has run out, and then take the long silence for a lost connection.
        SendToOthers(player, "boardStateLiteSent", LightSnapshot());
    }

    /// <summary>Writes the last step down and plans the next.</summary>
    /// <param name="shown">The seconds until the clients have shown the last step.</param>
    /// <param name="allowed">The seconds that a person has for the next one.</param>
    void GoOn(double shown, double allowed = Pace.Step)
    {
        double pause = Math.Max(shown, QuietSeconds);
        _renewals = 0;
        _clockEnd = _server.Now.AddSeconds(allowed);
        if (IsOver)
            Plan(pause, AnnounceEnd);
        else if (Turn.Due == Due.Pass)
            Plan(pause, Pass);
        else if (IsServerOnTurn)
            Plan(pause + Tempo.Thinking(Position, Turn, _server.Chance), PlayStep);
        else
            Plan(allowed, TimeOut);
        Save();
    }

    void TimeOut()
    {
        OnTurn.IsAutoPlay = true;
        _isTakenOver = true;
        PlayStep();
    }

    void PlayStep()
    {
        if (Turn.Due == Due.Roll)
            Roll(Dice.Roll(_server.Chance, Turn.Sixes, Turn.Hand.Count, OnTurn.HasFreeSix));
        else
            Move(Bot.Choose(Position, Turn));
    }

    void Pass()
    {
        int last = Turn.Seat;
        Match.Pass();
        BeginTurn();
        GoOn(0);
        SendToAll("turnPassed", TurnPassed(last));
    }

    void BeginTurn()
    {
        _rolledInTurn.Clear();
        _isTakenOver = OnTurn.IsAutoPlay;
        OnTurn.LastRequest = null;
    }

    void Roll(int value)
    {
        Match.Roll(value);
        OnTurn.HasFreeSix = false;
        IsUntouched = false;
        _rolledInTurn.Add(value);
        GoOn(Tempo.AfterRoll(Turn, isByHand: !IsServerOnTurn));
        Relay("diceRolled", DiceRolled(isUndo: false));
    }

    void Undo(int newValue)
    {
        Match.Undo(newValue);
        int price = Dice.UndoPrice(OnTurn.UndoCount++);
        Book(OnTurn, Reasons.Undo, take: Reward.Diamonds(price));
        _rolledInTurn[^1] = newValue;
        GoOn(Tempo.AfterRoll(Turn, isByHand: true));
        Send(OnTurn, "undoSuccess");
        Relay("diceRolled", DiceRolled(isUndo: true));
    }

    void Move(Move move)
    {
        var mover = OnTurn;
        var tempo = Tempo;
        int[] path = Moves.Path(Position, move);
        var result = Match.Move(move);
        double landed = tempo.Walk(path);
        RewardCapture(mover, move.Seat, result.Captured, landed);
        RewardCapture(mover, move.Seat, result.CapturedAtHead, landed + tempo.Walk(result.ArrowPath));
        if (result.CameHome)
            RewardHome(mover, landed);
        if (result.Finished)
            Finish(mover, landed);
        GoOn(tempo.AfterMove(path, result) + (result.Finished ? Pace.NewsOfFinish : 0));
        Relay("pawnMoved", PawnMoved(move, path));
    }

    /// <summary>A client that hears of its own roll or move takes that to mean that the server plays for it.</summary>
    void Relay(string name, JsonObject step)
    {
        if (Tempo == Tempo.Brisk)
            step["isBrisk"] = true;
        if (IsServerOnTurn)
            SendToAll(name, step);
        else
            SendToOthers(OnTurn, name, step);
    }

    void RewardCapture(Player mover, int owner, int? victim, double landed)
    {
        if (victim is not { } pawnId)
            return;
        Change(mover, account => _hall.CountCaptures(account, 1));
        int xp = GiveXp(mover, Tables.XpForCapture);
        After(landed, () =>
        {
            SendToAll("pawnKilled", PawnKilled(mover, owner, pawnId, xp));
            _hall.OnCaptured(this, mover, PlayerAt(Seats.SeatOf(pawnId))!);
        });
    }

    void RewardHome(Player mover, double landed)
    {
        int xp = GiveXp(mover, Tables.XpForHome);
        After(landed, () => SendToAll("xpsUpdated", XpsUpdated(mover, xp)));
    }

    int GiveXp(Player player, int points)
    {
        int xp = player.Account.HasXpBooster(_server.Now) ? 2 * points : points;
        Book(player, Reasons.Play, give: Reward.Xp(xp));
        return xp;
    }
}
