/*
 * Keeps the pawns' squares, names and readiness for taps in step with the game. Both put and the
 * end of a motion lead to setDown, which places the pawn, renames it and recounts those at home.
 * offer decides which pawns are enabled, then passes on the keyboard focus and closes a bubble
 * whose pawn is no longer among them. A pawn's id is its index in board.Pawns.
 */
using Avalonia.Automation;
using Avalonia.Input;
using Rules;

namespace Game;

// Where the pawns stand, which of them can be tapped, and what they are called.
public sealed partial class TableView
{
    public event Action<int>? pawnTapped;

    public bool anyMoving => board.Pawns.Any(pawn => pawn.IsMoving);

    public Pawn pawn(int id) => board.Pawns[id];

    public int squareOf(int id) => pawn(id).Square;

    public bool isMoving(int id) => pawn(id).IsMoving;

    public void showPawns(int seat, bool areShown)
    {
        for (int index = 0; index < Seats.PawnsEach; index++)
            showPawn(Seats.PawnId(seat, index), areShown);
    }

    public void showPawn(int id, bool isShown)
    {
        if (pawn(id).IsVisible == isShown)
            return;
        pawn(id).IsVisible = isShown;
        board.Lay(atOnce: true);
    }

    /// <summary>At once, whatever the pawn was doing.</summary>
    public void put(int id, int square)
    {
        motions[id]?.Stop();
        // A pawn stopped on its way is set down even if its square is already the wanted one, for
        // it is still drawn elsewhere.
        if (isMoving(id) || squareOf(id) != square)
            setDown(id, square, atOnce: true);
    }

    public void putAll(IReadOnlyList<int> squares)
    {
        foreach (var (id, square) in squares.Index())
            put(id, square);
    }

    /// <summary>Exactly these pawns are lit and take taps.</summary>
    public void offer(IReadOnlyCollection<int> ids)
    {
        // A screen reader would say the pawn that has the keyboard again, with its new square, before it tells of the others.
        if (ids.Count == 0 && window?.FocusManager.GetFocusedElement() is null or Pawn or DieKey)
            leadKeysQuietlyTo(rest);
        // An unchanged offer ends here, so neither the focus nor an open bubble is touched.
        if (board.Pawns.Index().All(each => each.Item.IsEnabled == ids.Contains(each.Index)))
            return;
        foreach (var (id, piece) in board.Pawns.Index())
            piece.IsEnabled = ids.Contains(id);
        board.Lay();
        // Comes after the enabling, since a disabled control can't take the focus.
        focusFirstOf(ids);
        if (bubblePawn is { } owner && !ids.Contains(owner))
            closeBubble();
    }

    static string nameOfPawn(int id, int square)
    {
        int seat = Seats.SeatOf(id);
        int number = Seats.PawnOf(id) + 1;
        string pawn = (Seat)seat switch
        {
            Seat.Blue => Words.of("Blue pawn {0}", number),
            Seat.Red => Words.of("Red pawn {0}", number),
            Seat.Green => Words.of("Green pawn {0}", number),
            _ => Words.of("Yellow pawn {0}", number),
        };
        if (Squares.IsNest(square))
            return Words.of("{0} in the nest", pawn);
        return square == Squares.Final(seat) ? Words.of("{0} at home", pawn) : Words.of("{0} on square {1}", pawn, square);
    }

    void hookPawns()
    {
        foreach (var (id, piece) in board.Pawns.Index())
        {
            piece.onTap(() => pawnTapped?.Invoke(id), clicks: false);
            // focusFirstOf may have put news before the name, and this restores the plain one. The
            // check waits for the next turn of the clock, so a pawn that has regained the focus by
            // then keeps its news.
            piece.LostFocus += (_, _) => clock.After(0, () =>
            {
                if (!piece.IsFocused)
                    namePawn(id);
            });
            namePawn(id);
        }
    }

    void namePawn(int id, params string[] news) =>
        pawn(id).say(AutomationProperties.NameProperty, () => string.Join(". ", [.. news, nameOfPawn(id, squareOf(id))]));

    void setDown(int id, int square, bool atOnce = false)
    {
        board.SetDown(pawn(id), square, atOnce);
        namePawn(id);
        int owner = Seats.SeatOf(id);
        // Counted afresh and not added up, so putting a pawn twice or taking it back out of the
        // final square can't falsify the number.
        seat(owner).pawnsHome = board.Pawns.Count(piece => piece.Square == Squares.Final(owner));
    }
}
