using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>Prizes in a row, each to be had for one video.</summary>
public sealed partial class VideoofferView : UserControl
{
    public const int mostOffers = 3;

    const double widestOffer = 210;

    public VideoofferView() => InitializeComponent();

    /// <summary>The result is the key below the prize.</summary>
    public Key add(Prize prize)
    {
        var key = new Key { Tone = Tone.Blue, Icon = Art.Icon("video"), Height = 62, Margin = new Thickness(0, 12, 0, 0) };
        key.say("Watch");
        key.sayName("Watch a video for {0}", prize.InWords);
        var tile = PrizeTile.Of(prize);
        tile.Content = key;
        offers.Children.Add(tile);
        offers.Width = Math.Min(offers.Children.Count * widestOffer, Layers.PageWidth - offers.Margin.Left - offers.Margin.Right);
        return key;
    }

    public static void markTaken(Key key)
    {
        key.IsEnabled = false;
        key.Icon = Art.Icon("check");
        key.say("Taken");
    }
}
