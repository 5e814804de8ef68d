/*
 * Keeps its own board, hand and turn state and derives from them which moves are legal and what is
 * due next. A turn starts with Roll, which Undo may replace; Move walks a pawn, lands it and
 * settles captures, arrows and finishing; Pass hands over to the next seat. Squares 0 to 51 are
 * the track, 52 to 75 the four home columns, and 76 to 91 the nests, one per pawn.
 */
namespace Rules.Tests;

/// <summary>The rules once more, written out plainly and sharing no code with the real ones: it walks square by square.</summary>
sealed class Referee
{
    static readonly int[] Safe = [0, 8, 13, 21, 26, 34, 39, 47];
    /// <summary>
    /// The track square after which each seat turns into its home column: blue goes from 50 to 52,
    /// red from 11 to 58.
    /// </summary>
    static readonly int[] Entries = [50, 11, 24, 37];
    static readonly int[] Finals = [57, 63, 69, 75];

    readonly Mode _mode;
    readonly bool _isTeam;
    readonly int[] _seats;
    readonly List<Move> _options = [];
    readonly List<int> _path = [];
    int _sixes;
    int _undos;
    bool _hasJustRolled;

    public Referee(Mode mode, bool isTeam, int[] seats)
    {
        (_mode, _isTeam, _seats) = (mode, isTeam, seats);
        // In Quick the first pawn of each seat starts on the track, not in its nest.
        foreach (int seat in mode == Mode.Quick ? seats : [])
            Board[seat * 4] = seat * 13;
    }

    /// <summary>
    /// Indexed by seat * 4 + pawn; a pawn's nest is 76 plus that index.
    /// </summary>
    public int[] Board { get; } = [.. Enumerable.Range(76, 16)];

    public HashSet<int> Captors { get; } = [];

    public List<int> Values { get; } = [];

    public List<int> Finished { get; } = [];

    public int OnTurn { get; private set; }

    public Due Due { get; private set; }

    /// <summary>
    /// A team needs both partners finished; alone, the game ends when one player is left.
    /// </summary>
    public bool IsOver => _isTeam ? HasWon(0) || HasWon(1) : Finished.Count == _seats.Length - 1;

    public bool MayUndo => _hasJustRolled && _undos < 2;

    /// <summary>Valid until the next call: a million games leave no time for new lists.</summary>
    public List<Move> Options()
    {
        // A seat that has finished moves its partner's pawns: ^ 2 swaps 0 with 2 and 1 with 3.
        int owner = Finished.Contains(OnTurn) ? OnTurn ^ 2 : OnTurn;
        _options.Clear();
        for (int index = 0; index < Values.Count; index++)
        {
            // A repeated value is offered once, at its first place in the hand. The order, by
            // value and then pawn, matters because WatchedGame compares the lists as sequences.
            for (int pawn = 0; pawn < 4 && Values.IndexOf(Values[index]) == index; pawn++)
            {
                if (Walk(new Move(owner, pawn, Values[index])) != null)
                    _options.Add(new Move(owner, pawn, Values[index]));
            }
        }
        return _options;
    }

    /// <summary>Valid until the next call.</summary>
    public List<int>? Walk(Move move)
    {
        int square = Board[move.Seat * 4 + move.Pawn];
        _path.Clear();
        _path.Add(square);
        // A nested pawn comes out only with a six, onto its start square.
        if (square > 75)
        {
            _path.Add(move.Seat * 13);
            return move.Value == 6 ? _path : null;
        }
        while (_path.Count <= move.Value)
        {
            // Steps are left but the column has ended: from 55 a blue pawn cannot use a 3.
            if (square == Finals[move.Seat])
                return null;
            // In Quick the column stays shut until the seat has captured, so a pawn goes round
            // again.
            bool turnsIn = square == Entries[move.Seat] && IsOpen(move.Seat);
            square = turnsIn ? 52 + move.Seat * 6 : square == 51 ? 0 : square + 1;
            _path.Add(square);
        }
        return _path;
    }

    public void Roll(int value)
    {
        Values.Add(value);
        _hasJustRolled = true;
        // The third six in a row ends the turn instead of giving another roll.
        if (value == 6)
            Due = ++_sixes == 3 ? Due.Pass : Due.Roll;
        else
            Due = Options().Count > 0 ? Due.Move : Due.Pass;
    }

    /// <summary>
    /// The new value must not be a six, because _sixes still counts the roll that is taken back.
    /// </summary>
    public void Undo(int newValue)
    {
        Values.RemoveAt(Values.Count - 1);
        _undos++;
        Roll(newValue);
    }

    public void Move(Move move)
    {
        // The move must be legal, as Walk gives null otherwise.
        int square = Walk(move)![^1];
        Values.Remove(move.Value);
        (_sixes, _hasJustRolled) = (0, false);
        bool again = Land(move, square);
        // One pawn at home is enough in Quick; the other modes need all four.
        if (square == Finals[move.Seat] && (_mode == Mode.Quick || Board.AsSpan().Count(square) == 4))
        {
            Finish(move.Seat);
            Due = _isTeam && !IsOver ? Due.Roll : Due.Pass;
        }
        else
        {
            Due = again ? Due.Roll : Options().Count > 0 ? Due.Move : Due.Pass;
        }
    }

    public void Pass()
    {
        do
            OnTurn = (OnTurn + 1) % 4;
        while (!_seats.Contains(OnTurn) || !_isTeam && Finished.Contains(OnTurn));
        (Due, _sixes, _undos, _hasJustRolled) = (Due.Roll, 0, 0, false);
        Values.Clear();
    }

    bool HasWon(int team) => Finished.Contains(team) && Finished.Contains(team + 2);

    bool IsOpen(int seat) => _mode != Mode.Quick || Captors.Contains(seat);

    /// <summary>
    /// The order matters: a capture adds the seat to Captors, which may open its own arrow on this
    /// same square. An arrow's head is never another arrow's tail, so the recursion goes one level
    /// deep.
    /// </summary>
    bool Land(Move move, int square)
    {
        Board[move.Seat * 4 + move.Pawn] = square;
        bool captured = Board.AsSpan().Count(square) > 1 && !Safe.Contains(square) && Capture(move.Seat, square);
        // A capture or a pawn brought home gives the undos back; an arrow ride alone does not.
        if (captured || square == Finals[move.Seat])
            _undos = 0;
        bool isOwnArrow = square == Entries[move.Seat] && IsOpen(move.Seat);
        int head = square is 5 or 18 or 31 or 44 ? square + 4 : isOwnArrow ? Finals[move.Seat] - 3 : -1;
        if (_mode == Mode.Classic || head < 0)
            return captured || square == Finals[move.Seat];
        Land(move, head);
        return true;
    }

    bool Capture(int seat, int square)
    {
        // Pairs protect each other. Groups come in id order, so the lowest seat's lowest pawn is
        // taken.
        var odd = Enumerable.Range(0, 16)
            .Where(id => Board[id] == square && id / 4 != seat && !(_isTeam && id / 4 == (seat ^ 2)))
            .GroupBy(id => id / 4)
            .Where(pawns => pawns.Count() % 2 == 1)
            .ToList();
        if (odd.Count == 0 || _isTeam && odd.Count > 1)
            return false;
        Board[odd[0].First()] = 76 + odd[0].First();
        Captors.Add(seat);
        return true;
    }

    void Finish(int seat)
    {
        Finished.Add(seat);
        // Pawns not yet home return to their nests, which happens in Quick.
        for (int id = seat * 4; id < seat * 4 + 4; id++)
            Board[id] = Board[id] == Finals[seat] ? Board[id] : 76 + id;
        // In a team game that goes on, the remaining values stay for the partner's pawns.
        if (!_isTeam || IsOver)
            Values.Clear();
    }
}
