namespace Rules;

/// <summary>A whole game: the position, the turn, who has finished and who has left. Its steps must be allowed by the turn.</summary>
public sealed class Match
{
    readonly int[] _seats;
    readonly List<int> _finishers;
    readonly List<int> _leavers;

    public Match(Mode mode, bool isTeam, IReadOnlyList<int> seats)
        : this(Position.Start(mode, isTeam, seats), new Turn(seats.Min()), seats, [], [])
    {
    }

    /// <summary>A game that goes on from where it stood.</summary>
    public Match(Position position, Turn turn, IEnumerable<int> seats, IEnumerable<int> finishers, IEnumerable<int> leavers)
    {
        Position = position;
        Turn = turn;
        _seats = [.. seats.Order()];
        _finishers = [.. finishers];
        _leavers = [.. leavers];
        IsOver = IsDecided();
    }

    public Position Position { get; private set; }

    public Turn Turn { get; private set; }

    public bool IsOver { get; private set; }

    public IReadOnlyList<int> SeatsInPlay => _seats;

    /// <summary>In the order in which they finished.</summary>
    public IReadOnlyList<int> Finishers => _finishers;

    /// <summary>In the order in which they left.</summary>
    public IReadOnlyList<int> Leavers => _leavers;

    /// <summary>Of a team game that is over: 0 for team A, 1 for team B.</summary>
    public int WinningTeam => Position.HasTeamWon(0) || (!Position.HasTeamWon(1) && HasTeamLeft(1)) ? 0 : 1;

    /// <summary>The seats of a game that is over, the best first. Leavers come last, the first of them last of all.</summary>
    public int[] Ranking()
    {
        int[] seats = [.. _finishers.Union(_seats.Except(_leavers)).Union(Leavers.Reverse())];
        return Position.IsTeam ? [.. seats.OrderBy(seat => Seats.Team(seat) != WinningTeam)] : seats;
    }

    public bool TakesTurns(int seat) =>
        _seats.Contains(seat) && !_leavers.Contains(seat) && (Position.IsTeam || !_finishers.Contains(seat));

    public void Roll(int value)
    {
        Require(Turn.AllowsRoll(value));
        Turn = Turn.AfterRoll(Position, value);
    }

    public void Undo(int newValue)
    {
        Require(Turn.AllowsUndo(newValue));
        Turn = Turn.AfterUndo(Position, newValue);
    }

    public MoveResult Move(Move move)
    {
        Require(Turn.Allows(Position, move));
        var result = Moves.Play(Position, move);
        Position = result.After;
        Turn = Turn.AfterMove(result, move.Value);
        if (result.Finished)
        {
            _finishers.Add(move.Seat);
            IsOver = IsDecided();
        }
        return result;
    }

    public void Pass()
    {
        Require(Turn.Due == Due.Pass);
        int seat = Turn.Seat;
        do
            seat = (seat + 1) % Seats.Count;
        while (!TakesTurns(seat));
        Turn = new Turn(seat);
    }

    /// <summary>In a team the partner who stays has to bring the leaver's pawns home too: leaving never helps a team.</summary>
    public void Leave(int seat)
    {
        Require(_seats.Contains(seat) && !_leavers.Contains(seat));
        _leavers.Add(seat);
        Position = Position.WithSeatCleared(seat);
        IsOver = IsDecided();
        if (Turn.Seat == seat)
            Turn = new Turn(seat, Due.Pass);
        else if (Turn.Due == Due.Move)
            Turn = Turn.Offering(Position);
    }

    bool IsDecided() =>
        Position.IsTeam
            ? Position.HasTeamWon(0) || Position.HasTeamWon(1) || HasTeamLeft(0) || HasTeamLeft(1)
            : _seats.Count(TakesTurns) <= 1;

    bool HasTeamLeft(int seat) => _leavers.Contains(seat) && _leavers.Contains(Seats.Partner(seat));

    void Require(bool isAllowed)
    {
        if (IsOver || !isAllowed)
            throw new InvalidOperationException($"The rules do not allow this step: {Turn}, {Position}");
    }
}
