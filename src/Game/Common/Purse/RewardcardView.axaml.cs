using Avalonia.Controls;

namespace Game;

/// <summary>One great thing on a stage, the prizes below it, and the keys to take them.</summary>
public sealed partial class RewardcardView : UserControl
{
    const double widestTile = 160;

    public RewardcardView() => InitializeComponent();

    public void show(IEnumerable<Prize?> prizes)
    {
        tiles.Children.Clear();
        tiles.Children.AddRange(prizes.OfType<Prize>().Select(PrizeTile.Of));
        tiles.Width = Math.Min(tiles.Children.Count * widestTile, Layers.PageWidth - tiles.Margin.Left - tiles.Margin.Right);
    }

    /// <summary>Beside the offer to double, collecting is the quiet way. Enter takes it all the same.</summary>
    public void offerDouble(bool isOffered)
    {
        doubleKey.IsVisible = isOffered;
        collectKey.Classes.Set("quiet", isOffered);
        collectKey.Classes.Set("main", !isOffered);
        collectKey.IsDefault = true;
    }
}
