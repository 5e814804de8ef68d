using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>Darkens only the board behind a card: the seats and keys round it stay clear and within reach.</summary>
public sealed class Boardveil : Border
{
    const double lip = 10;

    public Boardveil()
    {
        (Width, Height, VerticalAlignment) = (Board.Side, Board.Side + lip, VerticalAlignment.Top);
        (Margin, Padding) = (new Thickness(0, TableView.boardTop, 0, 0), new Thickness(24));
        (Background, CornerRadius) = (Glass.Night, new CornerRadius(35));
    }

    public Boardveil(Control card) : this() => (card.VerticalAlignment, Child) = (VerticalAlignment.Center, card);
}
