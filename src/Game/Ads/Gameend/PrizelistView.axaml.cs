/*
 * Fills the tile panel and sizes it by count: three tiles give 498, four or more stop at 510.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class PrizelistView : UserControl
{
    const double widestTile = 166;
    const double widestRow = 510;

    public PrizelistView() => InitializeComponent();

    public void show(IEnumerable<Prize> prizes)
    {
        tiles.Children.AddRange(prizes.Select(PrizeTile.Of));
        tiles.Width = Math.Min(tiles.Children.Count * widestTile, widestRow);
    }
}
