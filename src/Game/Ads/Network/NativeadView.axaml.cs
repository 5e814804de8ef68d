/*
 * Copies a native ad's texts, pictures and rating into the card, hiding the price or store when
 * blank.
 */
using System.Globalization;
using Avalonia.Controls;

namespace Game;

/// <summary>A native ad as a card, for the questions on leaving.</summary>
public sealed partial class NativeadView : UserControl
{
    public NativeadView() => InitializeComponent();

    public void show(Nativead ad)
    {
        adHeader.say(ad.headline);
        adIcon.Source = Art.Picture(ad.icon);
        // Zip stops at the shorter side: of six pictures three are used, and with two the last
        // place is left alone.
        foreach (var (place, picture) in new[] { adPicture, near, far }.Zip(ad.pictures))
            place.Source = Art.Picture(picture);
        rating.Text = ad.rating.ToString(CultureInfo.InvariantCulture);
        price.say(ad.price);
        price.IsVisible = ad.price != "";
        store.say(ad.store);
        store.IsVisible = ad.store != "";
    }
}
