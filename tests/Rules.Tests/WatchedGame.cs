/*
 * Plays one random game to its end and stops at the first disagreement. Step picks what the
 * server's turn allows and passes it to all three; after each step the server's state is compared
 * with the client's and the referee's. The client gets only hands, paths, seats and now and then a
 * whole board, so agreement shows that these are enough to follow a game.
 */
using System.Runtime.InteropServices;

namespace Rules.Tests;

/// <summary>A random game, played three times in step: by the server's <see cref="Match"/>, by a client, and by the referee.</summary>
sealed class WatchedGame(Mode mode, bool isTeam, int[] seats, int seed)
{
    /// <summary>
    /// Far more than a game should need; reaching it is reported as a game without end.
    /// </summary>
    const int MostSteps = 50_000;
    const int StepsPerUndo = 12;
    const int TurnsPerBoardState = 40;

    /// <summary>
    /// The one source of chance, so a seed reported by a failure replays the same game. An added or
    /// removed draw changes everything after it.
    /// </summary>
    readonly Random _random = new(seed);
    readonly Match _server = new(mode, isTeam, seats);
    readonly Onlooker _client = new(mode, isTeam, seats);
    readonly Referee _referee = new(mode, isTeam, seats);
    int _steps;

    public void Play()
    {
        while (!_server.IsOver)
        {
            Step();
            Check(++_steps < MostSteps, "The game does not end");
            Check(ClientAgrees(_server.Turn, _client.Turn), "The client differs");
            Check(RefereeAgrees(_server.Turn), "The referee differs");
        }
        Check(_referee.Finished.SequenceEqual(_server.Finishers), "The places differ");
    }

    void Step()
    {
        // Comes first because an undo may be open whatever is due, even when a third six calls for
        // a pass.
        if (_server.Turn.MayUndo && _random.Next(StepsPerUndo) == 0)
            Undo(Dice.Reroll(_random, [_server.Turn.Hand.Last]));
        else if (_server.Turn.Due == Due.Roll)
            Roll(Dice.Roll(_random, _client.Turn.Sixes, _client.Turn.Hand.Count));
        else if (_server.Turn.Due == Due.Move)
            Move(ClientsChoice());
        else
            Pass();
    }

    void Roll(int value)
    {
        _server.Roll(value);
        // The server must roll first, since the client is told the hand that results.
        _client.DiceRolled(_server.Turn.Hand);
        _referee.Roll(value);
    }

    void Undo(int newValue)
    {
        _server.Undo(newValue);
        _client.DiceRolled(_server.Turn.Hand);
        _referee.Undo(newValue);
    }

    /// <summary>
    /// Called only when a move is due, so there is at least one to pick. The choice is made from
    /// the client's board.
    /// </summary>
    Move ClientsChoice()
    {
        Span<Move> legal = stackalloc Move[Moves.Most];
        legal = legal[..Moves.Legal(_client.Position, _client.Position.OwnerFor(_client.Turn.Seat), _client.Turn.Hand, legal)];
        Check(legal.SequenceEqual(CollectionsMarshal.AsSpan(_referee.Options())), "The legal moves differ");
        return legal[_random.Next(legal.Length)];
    }

    void Move(Move move)
    {
        // Both paths must be taken before anyone moves, as they start from the old square.
        int[] path = Moves.Path(_client.Position, move);
        Check(path.SequenceEqual(CollectionsMarshal.AsSpan(_referee.Walk(move))), "The paths differ");
        // This check also makes the move, on the server and then on the client, and compares the
        // two results.
        Check(_server.Move(move) == _client.PawnMoved(move, path), "The replay differs");
        _referee.Move(move);
    }

    void Pass()
    {
        _server.Pass();
        // Read after the server's pass, so this is the new seat.
        _client.TurnPassed(_server.Turn.Seat);
        _referee.Pass();
        // About one pass in 40 replaces the client's board with the server's squares and captors.
        // Play then goes on from it, which would expose anything lost in the conversion.
        if (_random.Next(TurnsPerBoardState) == 0)
            _client.BoardStateSent(_server.Position.ToArray(), seats.Where(_server.Position.HasCaptured));
    }

    /// <summary>The count of sixes matters only for the next roll.</summary>
    bool ClientAgrees(Turn truth, Turn seen) =>
        _client.Position == _server.Position
        && (seen.Seat, seen.Due, seen.Hand) == (truth.Seat, truth.Due, truth.Hand)
        && (truth.Due != Due.Roll || seen.Sixes == truth.Sixes);

    /// <summary>
    /// Hands are compared in order, not just by content, because an undo takes back the last value.
    /// </summary>
    bool RefereeAgrees(Turn truth) =>
        (truth.Seat, truth.Due, truth.MayUndo, _server.IsOver) == (_referee.OnTurn, _referee.Due, _referee.MayUndo, _referee.IsOver)
        && _server.Position.ToArray().SequenceEqual(_referee.Board)
        && truth.Hand.ToArray().SequenceEqual(CollectionsMarshal.AsSpan(_referee.Values));

    void Check(bool holds, string fault)
    {
        if (holds)
            return;
        Assert.Fail($"""
            {fault} in game {seed}, step {_steps}.
            Server:  {_server.Turn} {_server.Position}
            Client:  {_client.Turn} {_client.Position}
            Referee: seat {_referee.OnTurn}, {_referee.Due}, [{string.Join(' ', _referee.Values)}] [{string.Join(' ', _referee.Board)}]
            """);
    }
}
