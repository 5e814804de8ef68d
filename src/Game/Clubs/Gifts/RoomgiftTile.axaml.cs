using System.Globalization;
using Avalonia.Controls;

namespace Game;

/// <summary>A gift to choose. It plays when it is chosen.</summary>
public sealed partial class RoomgiftTile : UserControl
{
    public RoomgiftTile() => InitializeComponent();

    public void show(Catalogueentry<Film> gift, bool isChosen)
    {
        var item = gift.giftData;
        stage.Film = gift.content;
        key.IsEnabled = gift.content is not null;
        key.sayName(item.itemName);
        waiting.IsVisible = gift.content is null;
        chosen.IsVisible = isChosen;
        giftName.Text = Words.of(item.itemName);
        price.Picture = Art.Picture(item.price.name == Rewarditem.coins ? "coin" : "gem");
        price.Text = item.price.quantity.ToString(CultureInfo.InvariantCulture);
    }
}
