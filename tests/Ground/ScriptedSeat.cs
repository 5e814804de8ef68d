/*
 * Keeps a player's own picture of the game and, if asked, plays its turns. The player's messages
 * enter through Follow, which starts, restores or advances Position and Turn. Roll, Undo and Move
 * work out their effect here first and then emit the request. When the seat plays by itself, Plan
 * sets a timer on the world's clock and Step acts once, then plans the next step. Each turnPassed
 * compares the worked-out board with the server's and adopts the server's.
 */
using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Ground;

/// <summary>A scripted player at a board. It follows the game from the messages alone, and can play by itself.</summary>
public sealed class ScriptedSeat
{
    const double SecondsForOpening = 3;
    const double SecondsBetweenSteps = 1;
    const double SecondsPerSquare = 0.2;
    /// <summary>
    /// The turnState in which Restore lets the seat move; in any other state a roll is due.
    /// </summary>
    const int MustMove = 2;

    readonly ServerWorld _world;
    readonly ScriptedPlayer _player;
    readonly Random _chance;
    bool _playsByItself;
    bool _isRunning;
    /// <summary>
    /// True while the server plays for this seat; planned steps then do nothing.
    /// </summary>
    bool _isTakenOver;
    /// <summary>
    /// Number of the latest plan. A timer that carries an older number does nothing when it rings.
    /// </summary>
    int _plans;

    internal ScriptedSeat(ServerWorld world, ScriptedPlayer player)
    {
        _world = world;
        _player = player;
        // The seed comes from the letters of the id, so the same id rolls the same dice in every
        // run. A string's hash code would differ between processes.
        _chance = new(player.Id.Sum(letter => letter));
        // Only this player feeds the seat. Its connections on other lines share the seat but raise
        // a Hears of their own.
        player.Hears += Follow;
    }

    public int Number { get; private set; }

    public Position Position { get; private set; }

    /// <summary>
    /// Rolls and moves of other seats do not advance it; for them it changes with turnPassed or a
    /// snapshot.
    /// </summary>
    public Turn Turn { get; private set; }

    /// <summary>The turns at whose start the server showed another board than the one this seat had worked out.</summary>
    public List<string> Disagreements { get; } = [];

    /// <summary>From now on it rolls and moves at a person's pace, and takes its seat back from auto play.</summary>
    public void PlayByItself(bool plays = true)
    {
        _playsByItself = plays;
        // Called when switching off too, as that makes a step already waiting out of date.
        Plan(SecondsBetweenSteps);
    }

    public void Roll(int value)
    {
        // A roll the rules forbid leaves the turn alone but is still sent, so a test can see the
        // server's answer. The turn is advanced before sending because Emit settles the world, and
        // replies may be handled before it returns.
        if (Turn.Seat == Number && Turn.AllowsRoll(value))
            Turn = Turn.AfterRoll(Position, value);
        SendRoll(value, undoCount: 0);
    }

    public void Undo(int newValue)
    {
        if (Turn.Seat == Number && Turn.AllowsUndo(newValue))
            Turn = Turn.AfterUndo(Position, newValue);
        SendRoll(newValue, undoCount: 1);
    }

    /// <summary>Moves an own pawn, or the partner's once the own seat has finished.</summary>
    public void Move(int pawn, int value)
    {
        var move = new Move(Position.OwnerFor(Number), pawn, value);
        // The path has to be found before Take, which replaces the position it starts from.
        int[] path = Moves.Path(Position, move);
        Take(Moves.Play(Position, move), value);
        _player.Emit("movePawn", new JsonObject
        {
            ["pawnId"] = pawn,
            ["locationId"] = move.Seat,
            ["pawnPath"] = Server.Json.List(path),
            ["boardState"] = new JsonArray(),
            ["diceNumberUsed"] = Server.Json.List([value]),
        });
    }

    void SendRoll(int value, int undoCount) =>
        _player.Emit("rollDice", new JsonObject { ["locationId"] = Number, ["number"] = value, ["undoCount"] = undoCount });

    void Follow(Message message)
    {
        var body = message.Body;
        switch (message.Name)
        {
            case "gameStarted":
                Begin(body);
                break;
            // A snapshot with any other status changes nothing here.
            case "boardStateSent" or "boardStateLiteSent" when body["status"].Int == 1:
                Restore(body);
                break;
            case "gameEnded" or "gameEndedForWinner" or "notInGame":
                _isRunning = false;
                break;
            case var name when _isRunning:
                FollowGame(name, body);
                break;
        }
    }

    void FollowGame(string name, Payload body)
    {
        switch (name)
        {
            case "diceRolled":
                // A roll for the own seat that comes from the server is taken as auto play's. The
                // flag then holds until the own next turn, a snapshot or a new game sets it.
                _isTakenOver |= body["locationId"].Int == Number;
                break;
            case "pawnMoved":
                var result = Moves.Replay(Position, body.NeedInt("locationId"), body.NeedInt("pawnId"), body.NeedInts("pawnPath"));
                Position = result!.Value.After;
                break;
            case "turnPassed":
                BeginTurn(body);
                break;
            case "userLeft":
                _isRunning = body["locationId"].Int != Number;
                Position = Position.WithSeatCleared(body.NeedInt("locationId"));
                break;
        }
    }

    void Begin(Payload board)
    {
        var players = board["players"].Items;
        Number = players.Single(entry => entry["id"].Text == _player.Id).NeedInt("locationId");
        var mode = Modes.Parse(board.NeedText("modeType"))!.Value;
        Position = Position.Start(mode, board["isTeam"].Flag == true, players.Select(entry => entry.NeedInt("locationId")));
        (Turn, _isRunning, _isTakenOver) = (new(0), true, false);
        // The turn starts at seat 0, so only the player there plans a step now; the others wait
        // for turnPassed.
        Plan(SecondsForOpening);
    }

    void Restore(Payload snapshot)
    {
        // Begin supplies the seat number, mode and team flag used below. The plan it makes is
        // overruled by the one at the end.
        Begin(snapshot);
        var players = snapshot["players"].Items;
        // Who has captured is read from the players' entries and handed over beside the squares.
        var captors = players.Where(entry => entry["hasPawnKilled"].Flag == true).Select(entry => entry.NeedInt("locationId"));
        Position = Position.From(snapshot.NeedInts("boardState"), Position.Mode, Position.IsTeam, captors);
        int[] values = snapshot.NeedInts("diceNumbers");
        int state = snapshot.NeedInt("turnState");
        // In state 1 the dice held count as sixes: [6, 6] restores a turn with two sixes and a
        // roll due.
        var turn = new Turn(snapshot.NeedInt("locationId"), Due.Roll, Hand.Of(values), Sixes: state == 1 ? values.Length : 0);
        // In the moving state, [6, 6, 6] leaves only a pass, for which Step does nothing. Other
        // dice, such as [6, 4], are offered against the restored position.
        Turn = state != MustMove ? turn : values is [6, 6, 6] ? turn with { Due = Due.Pass } : turn.Offering(Position);
        _isTakenOver = players.Single(entry => entry["id"].Text == _player.Id)["isAutoPlay"].Flag == true;
        Plan(SecondsBetweenSteps);
    }

    void BeginTurn(Payload passed)
    {
        int[] squares = passed.NeedInts("boardState");
        // Compared before the server's squares are adopted, so that one difference is not reported
        // again on every later turn.
        if (!squares.SequenceEqual(Position.ToArray()))
            Disagreements.Add($"{Position}, but the server has [{string.Join(' ', squares)}]");
        // The squares come from the message, but the captors are carried over from the old
        // position.
        Position = Position.From(squares, Position.Mode, Position.IsTeam, Seats.InPlay(Seats.Count).Where(Position.HasCaptured));
        Turn = new(passed.NeedInt("locationId"));
        // Only the own turn says whether auto play is still on. Until then, a seat that plays by
        // itself asks for its place back at each turn of another.
        if (Turn.Seat == Number)
            _isTakenOver = passed["isAutoPlay"].Flag == true;
        else if (_isTakenOver && _playsByItself)
            _player.Emit("updateAutoPlay", "");
        Plan(SecondsBetweenSteps);
    }

    void Take(MoveResult result, int value)
    {
        Position = result.After;
        Turn = Turn.AfterMove(result, value);
    }

    void Plan(double seconds)
    {
        // Counted before the early return, so even a call that plans nothing cancels the step
        // before it.
        int plan = ++_plans;
        if (!_playsByItself || Turn.Seat != Number)
            return;
        _world.After(seconds, () =>
        {
            // Checked when the timer rings, since the game, the connection or the plan may have
            // changed during the wait.
            if (plan == _plans && _isRunning && !_isTakenOver && _player.IsSignedIn)
                Step();
        });
    }

    void Step()
    {
        if (Turn.Due == Due.Roll)
        {
            int value = Dice.Roll(_chance, Turn.Sixes, Turn.Hand.Count);
            Roll(value);
            // After a six the wait is 2 seconds instead of 1.
            Plan(value == Dice.Six ? 2 * SecondsBetweenSteps : SecondsBetweenSteps);
        }
        else if (Turn.Due == Due.Move)
        {
            var move = Bot.Choose(Position, Turn);
            Move(move.Pawn, move.Value);
            // The wait grows with the distance: a move of 5 takes 1 + 5 × 0.2 = 2 seconds. If the
            // turn has passed on by then, Plan sets no timer.
            Plan(SecondsBetweenSteps + move.Value * SecondsPerSquare);
        }
    }
}
