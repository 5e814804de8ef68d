/*
 * Fills the strip with the two texts of a house ad and its first three pictures.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The banner: a house advertisement in one line.</summary>
public sealed partial class AdstripView : UserControl
{
    public AdstripView() => InitializeComponent();

    public void show(Housead ad)
    {
        headline.say(ad.headline);
        line.say(ad.line);
        // Read by index, so an ad needs at least three pictures; later ones go unused here.
        star.Source = Art.Picture(ad.pictures[0]);
        near.Source = Art.Picture(ad.pictures[1]);
        far.Source = Art.Picture(ad.pictures[2]);
    }
}
