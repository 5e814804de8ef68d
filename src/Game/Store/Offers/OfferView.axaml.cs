using Avalonia.Controls;

namespace Game;

/// <summary>A treasure that spills over the top of its frame, what is in it, and one price.</summary>
public sealed partial class OfferView : UserControl
{
    const int mostItems = 6;
    const double narrowTile = 146;
    const double wideTile = 190;

    public OfferView() => InitializeComponent();

    /// <param name="priceAlone">What an item would cost as a single product; empty for one that is not sold alone.</param>
    public void show(StoreProducts package, Func<Rewarditem, string>? priceAlone = null)
    {
        title.Text = package.title;
        picture.Source = Art.Picture(package.picture);
        priceButtonwas.Text = package.discountedPriceTxt;
        priceButtonwas.IsVisible = package.discountedPriceTxt != "";
        buyKey.Content = package.priceTxt;
        buyKey.sayName("Buy for {0}", package.priceTxt);
        var goods = package.newItems.Where(item => item.kind is not null).Take(mostItems).ToList();
        items.ItemWidth = goods.Count % 2 == 0 && goods.Count < mostItems ? wideTile : narrowTile;
        items.Children.Clear();
        items.Children.AddRange(goods.Select(item => tileOf(item, priceAlone?.Invoke(item))));
    }

    /// <summary>Where nothing can be bought, the key only closes.</summary>
    public void hidePrices()
    {
        priceButtonwas.IsVisible = false;
        buyKey.Classes.Remove("costly");
        buyKey.say("OK");
        buyKey.sayName("OK");
    }

    static PrizeTile tileOf(Rewarditem item, string? alone)
    {
        var tile = PrizeTile.Of(item.asPrize()! with { Text = StoreManager.textInPackage(item) });
        if (alone is not null)
            tile.Content = new Lettering { Classes = { "amount" }, Height = 34, Foreground = Inks.Lamp, Text = alone };
        return tile;
    }
}
