using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>One theme or frame, large, with its price.</summary>
public sealed partial class ClubitemView : UserControl
{
    public ClubitemView() => InitializeComponent();

    /// <summary>A frame is tried on the own club, where that is known.</summary>
    public void show(IImage? item, bool isFrame)
    {
        picture.Source = isFrame ? null : item;
        fitting.IsVisible = isFrame;
        if (!isFrame)
            return;

        var own = Clubsdatamanager.instance.myClub;
        card.Frame = item ?? Art.Picture("card-plain");
        card.Text = own?.name ?? state.users.username;
        card.Detail = own?.description;
        Faceloader.loader.load(card, Widget.PictureProperty, own?.picture, Clubsdatamanager.dummy);
    }
}
