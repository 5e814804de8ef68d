/*
 * Adds one dimmed pawn for each Seat value when constructed; showPawns then sets each to full or
 * dim. A pawn's position among the children is taken as its seat number, so their order must not
 * change.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class WaitingroomView : UserControl
{
    const double pawnHeight = 108;
    const double absentOpacity = .3;

    public WaitingroomView()
    {
        InitializeComponent();
        foreach (var seat in Enum.GetValues<Seat>())
        {
            var pawn = new ContentControl { Classes = { "piece" }, Height = pawnHeight, Opacity = absentOpacity };
            Shows.SetPicture(pawn, Art.Picture(SeatArt.Pawn(seat)));
            pawns.Children.Add(pawn);
        }
    }

    /// <summary>The pawn of a free seat is only a shade, until its player comes.</summary>
    public void showPawns(Func<int, bool> isTaken)
    {
        foreach (var (seat, pawn) in pawns.Children.Index())
        {
            // The opacity is still the old one here, so only a pawn that was dim until now pops,
            // and only once the view is loaded.
            if (isTaken(seat) && pawn.Opacity < 1 && IsLoaded)
                pawn.Pop();
            pawn.Opacity = isTaken(seat) ? 1 : absentOpacity;
        }
    }
}
