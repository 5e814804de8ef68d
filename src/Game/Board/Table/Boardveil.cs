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
        Width = Board.Side;
        Height = Board.Side + lip;
        VerticalAlignment = VerticalAlignment.Top;
        Margin = new Thickness(0, TableView.boardTop, 0, 0);
        Padding = new Thickness(24);
        Background = Glass.Night;
        CornerRadius = new CornerRadius(35);
    }

    public Boardveil(Control card) : this()
    {
        card.VerticalAlignment = VerticalAlignment.Center;
        Child = card;
    }
}
