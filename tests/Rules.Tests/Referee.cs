namespace Rules.Tests;

/// <summary>The rules once more, written out plainly and sharing no code with the real ones: it walks square by square.</summary>
sealed class Referee
{
    static readonly int[] Safe = [0, 8, 13, 21, 26, 34, 39, 47];
    static readonly int[] Entries = [50, 11, 24, 37];
    static readonly int[] Finals = [57, 63, 69, 75];

    readonly Mode _mode;
    readonly bool _isTeam;
    readonly int[] _seats;
    int _sixes;

    public Referee(Mode mode, bool isTeam, int[] seats)
    {
        (_mode, _isTeam, _seats) = (mode, isTeam, seats);
        foreach (int seat in mode == Mode.Quick ? seats : [])
            Board[seat * 4] = seat * 13;
    }

    public int[] Board { get; } = [.. Enumerable.Range(76, 16)];

    public HashSet<int> Captors { get; } = [];

    public List<int> Values { get; } = [];

    public List<int> Finished { get; } = [];

    public int OnTurn { get; private set; }

    public Due Due { get; private set; }

    public bool IsOver => _isTeam ? Finished.Any(seat => Finished.Contains(seat ^ 2)) : Finished.Count == _seats.Length - 1;

    public List<Move> Options()
    {
        int owner = Finished.Contains(OnTurn) ? OnTurn ^ 2 : OnTurn;
        List<Move> options = [];
        foreach (int value in Values.Distinct())
        {
            for (int pawn = 0; pawn < 4; pawn++)
            {
                if (Walk(new Move(owner, pawn, value)) != null)
                    options.Add(new Move(owner, pawn, value));
            }
        }
        return options;
    }

    public List<int>? Walk(Move move)
    {
        int square = Board[move.Seat * 4 + move.Pawn];
        if (square > 75)
            return move.Value == 6 ? [square, move.Seat * 13] : null;
        List<int> path = [square];
        while (path.Count <= move.Value)
        {
            if (square == Finals[move.Seat])
                return null;
            bool turnsIn = square == Entries[move.Seat] && IsOpen(move.Seat);
            square = turnsIn ? 52 + move.Seat * 6 : square == 51 ? 0 : square + 1;
            path.Add(square);
        }
        return path;
    }

    public void Roll(int value)
    {
        Values.Add(value);
        if (value == 6)
            Due = ++_sixes == 3 ? Due.Pass : Due.Roll;
        else
            Due = Options().Count > 0 ? Due.Move : Due.Pass;
    }

    public void Move(Move move)
    {
        int square = Walk(move)![^1];
        Values.Remove(move.Value);
        bool again = Land(move, square);
        if (square == Finals[move.Seat] && (_mode == Mode.Quick || Board.Count(at => at == square) == 4))
        {
            Finish(move.Seat);
            Due = _isTeam && !IsOver ? Due.Roll : Due.Pass;
        }
        else
        {
            Due = again ? Due.Roll : Options().Count > 0 ? Due.Move : Due.Pass;
        }
        _sixes = 0;
    }

    public void Pass()
    {
        int[] playing = [.. _seats.Where(seat => _isTeam || !Finished.Contains(seat))];
        OnTurn = playing.FirstOrDefault(seat => seat > OnTurn, playing[0]);
        (Due, _sixes) = (Due.Roll, 0);
        Values.Clear();
    }

    bool IsOpen(int seat) => _mode != Mode.Quick || Captors.Contains(seat);

    bool Land(Move move, int square)
    {
        Board[move.Seat * 4 + move.Pawn] = square;
        bool captured = Capture(move.Seat, square);
        bool isOwnArrow = square == Entries[move.Seat] && IsOpen(move.Seat);
        int head = square is 5 or 18 or 31 or 44 ? square + 4 : isOwnArrow ? Finals[move.Seat] - 3 : -1;
        if (_mode == Mode.Classic || head < 0)
            return captured || square == Finals[move.Seat];
        Land(move, head);
        return true;
    }

    bool Capture(int seat, int square)
    {
        var odd = Enumerable.Range(0, 16)
            .Where(id => Board[id] == square && id / 4 != seat && !(_isTeam && id / 4 == (seat ^ 2)))
            .GroupBy(id => id / 4)
            .Where(pawns => pawns.Count() % 2 == 1)
            .ToList();
        if (Safe.Contains(square) || odd.Count == 0 || _isTeam && odd.Count > 1)
            return false;
        Board[odd[0].First()] = 76 + odd[0].First();
        Captors.Add(seat);
        return true;
    }

    void Finish(int seat)
    {
        Finished.Add(seat);
        for (int id = seat * 4; id < seat * 4 + 4; id++)
            Board[id] = Board[id] == Finals[seat] ? Board[id] : 76 + id;
        if (!_isTeam || IsOver)
            Values.Clear();
    }
}
