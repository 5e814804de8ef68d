using System.Runtime.Intrinsics;

namespace Rules;

/// <summary>Where the sixteen pawns stand, who has captured, and by which rules they move. A value: every change gives a new one.</summary>
public readonly record struct Position
{
    const int PawnsOfSeatZero = 0b1111;

    public Mode Mode { get; private init; }

    public bool IsTeam { get; private init; }

    Vector128<byte> Places { get; init; }

    int Capturers { get; init; }

    public int this[int pawnId] => Places[pawnId];

    public int this[int seat, int pawn] => Places[Seats.PawnId(seat, pawn)];

    public static Position Start(Mode mode, bool isTeam, IEnumerable<int> seats)
    {
        var position = new Position { Mode = mode, IsTeam = isTeam, Places = Vector128.CreateSequence<byte>(Squares.FirstNest, 1) };
        return mode == Mode.Quick ? seats.Aggregate(position, (before, seat) => before.With(seat, 0, Squares.Start(seat))) : position;
    }

    /// <summary>A position from a board state. Any nest number means the pawn's own nest.</summary>
    /// <exception cref="ArgumentException">There are not sixteen squares, or a pawn stands where it never could.</exception>
    public static Position From(IReadOnlyList<int> squares, Mode mode, bool isTeam = false, IEnumerable<int>? haveCaptured = null)
    {
        if (!IsBoardState(squares))
            throw new ArgumentException($"Not a board state: {string.Join(' ', squares)}", nameof(squares));
        var position = Start(mode, isTeam, []);
        for (int id = 0; id < Seats.AllPawns; id++)
        {
            if (!Squares.IsNest(squares[id]))
                position = position.With(Seats.SeatOf(id), Seats.PawnOf(id), squares[id]);
        }
        return (haveCaptured ?? []).Aggregate(position, (before, seat) => before.WithCapture(seat));
    }

    public static bool IsBoardState(IReadOnlyList<int> squares) =>
        squares.Count == Seats.AllPawns
        && squares.Index().All(at => Squares.IsNest(at.Item) || Routes.Holds(Seats.SeatOf(at.Index), Seats.PawnOf(at.Index), at.Item));

    public int[] ToArray()
    {
        int[] squares = new int[Seats.AllPawns];
        for (int id = 0; id < squares.Length; id++)
            squares[id] = this[id];
        return squares;
    }

    public Position With(int seat, int pawn, int square) =>
        this with { Places = Places.WithElement(Seats.PawnId(seat, pawn), (byte)square) };

    public Position WithCapture(int seat) => this with { Capturers = Capturers | 1 << seat };

    public Position WithPawnInNest(int pawnId) => With(Seats.SeatOf(pawnId), Seats.PawnOf(pawnId), Squares.FirstNest + pawnId);

    /// <summary>A seat that is out of the game: a finisher keeps the pawns that are home, all others go to their nests.</summary>
    public Position WithSeatCleared(int seat)
    {
        var cleared = this;
        for (int pawn = 0; pawn < Seats.PawnsEach; pawn++)
        {
            if (!HasFinished(seat) || this[seat, pawn] != Squares.Final(seat))
                cleared = cleared.WithPawnInNest(Seats.PawnId(seat, pawn));
        }
        return cleared;
    }

    public bool HasCaptured(int seat) => (Capturers >> seat & 1) != 0;

    public bool IsColumnOpen(int seat) => Mode != Mode.Quick || HasCaptured(seat);

    public int PawnsHome(int seat) => int.PopCount(PawnsOn(Squares.Final(seat), seat));

    public bool HasFinished(int seat) => PawnsHome(seat) >= (Mode == Mode.Quick ? 1 : Seats.PawnsEach);

    public bool HasTeamWon(int seat) => IsTeam && HasFinished(seat) && HasFinished(Seats.Partner(seat));

    /// <summary>Whose pawns a player moves: their own, or in a team the partner's once their own seat has finished.</summary>
    public int OwnerFor(int seat) => IsTeam && HasFinished(seat) ? Seats.Partner(seat) : seat;

    public bool AreOpponents(int seat, int other) => IsTeam ? Seats.Team(seat) != Seats.Team(other) : seat != other;

    /// <summary>A seat's pawns on a square, a bit for each: pawn 0 is the lowest.</summary>
    public int PawnsOn(int square, int seat) => AllOn(square) >> seat * Seats.PawnsEach & PawnsOfSeatZero;

    /// <summary>How many pawns of a seat's opponents stand on a square.</summary>
    public int OpponentsOn(int square, int seat) =>
        int.PopCount(AllOn(square) & ~(PawnsOf(seat) | (IsTeam ? PawnsOf(Seats.Partner(seat)) : 0)));

    public override string ToString() => $"{Mode}{(IsTeam ? " teams" : "")} [{string.Join(' ', ToArray())}] captured {Capturers:b4}";

    static int PawnsOf(int seat) => PawnsOfSeatZero << seat * Seats.PawnsEach;

    int AllOn(int square) => (int)Vector128.Equals(Places, Vector128.Create((byte)square)).ExtractMostSignificantBits();
}
