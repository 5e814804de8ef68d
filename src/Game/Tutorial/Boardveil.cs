using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>Darkens only the board behind a card: the sentence above it and the skip key stay clear and within reach.</summary>
public sealed class Boardveil : Decorator
{
    const double lip = 10;

    public Boardveil(Control card)
    {
        (card.Margin, card.VerticalAlignment) = (new Thickness(24), VerticalAlignment.Center);
        (Width, Height, VerticalAlignment) = (Board.Side, Board.Side + lip, VerticalAlignment.Top);
        Margin = new Thickness(0, TableView.boardTop, 0, 0);
        Child = new Border { Background = Glass.Night, CornerRadius = new CornerRadius(35), Child = card };
    }
}
