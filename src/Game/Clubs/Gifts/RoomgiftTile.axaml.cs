/*
 * Shows one catalogue entry as a tile. show sets its parts anew at each call, so it can be called
 * again when the entry's state or the choice changes.
 */
using System.Globalization;
using Avalonia.Automation;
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
        // Only loading locks the key. After a failure it can still be tapped, with the missing
        // mark shown.
        key.IsEnabled = gift.loadState != GiftLoadingState.loading;
        key.say(AutomationProperties.NameProperty, () => Rewarditem.priced(Words.of(item.itemName), item.priceOfOne, item.isPaidInCoins));
        waiting.IsVisible = gift.loadState == GiftLoadingState.loading;
        missing.IsVisible = gift.loadState == GiftLoadingState.failed;
        chosen.IsVisible = isChosen;
        giftName.Text = Words.of(item.itemName);
        price.Picture = Art.Picture(item.isPaidInCoins ? "coin" : "gem");
        price.Text = item.price.quantity.ToString(CultureInfo.InvariantCulture);
    }
}
