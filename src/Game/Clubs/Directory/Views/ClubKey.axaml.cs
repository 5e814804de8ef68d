/*
 * Fills a club's card once, in the constructor, and hands taps to the action it was given. Only
 * the frame can come later: while the card is on screen it listens to the catalogue of frames and
 * looks its own up after each change.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The card of a club in any grid. It puts on its frame as soon as that has been loaded.</summary>
public sealed partial class ClubKey : UserControl
{
    const int lettersOfShortDescription = 28;

    readonly Clubsdata club;
    readonly Clubcatalogue<IImage>? frames;

    public ClubKey(Clubsdata club, Action<string> onSelect, bool isCut = true, bool hasFrame = true)
    {
        InitializeComponent();
        this.club = club;
        // Null means a card without a frame, and the listening and the lookup below are then
        // skipped.
        frames = hasFrame ? Clubshopmanager.instance.cards : null;
        card.Text = club.name;
        card.Flag = Clubsdatamanager.getCountryFlag(club.countryId);
        card.Detail = isCut ? TypedText.StartOf(club.description, lettersOfShortDescription, "....") : club.description;
        Faceloader.loader.load(card, Widget.PictureProperty, club.picture, Clubsdatamanager.dummy);
        int count = Clubsdatamanager.instance.peopleIn(club._id);
        people.Text = $"{count}";
        // An empty club shows no number instead of a 0.
        people.IsVisible = count > 0;
        AutomationProperties.SetName(key, club.name);
        key.Explain(() => club.description);
        key.onTap(() => onSelect(club._id));
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        frames?.changed += showFrame;
        // The frame may have been loaded before the card began to listen, and then no further
        // change need come.
        showFrame();
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        // Otherwise the catalogue's event would keep holding a card that has left the screen.
        frames?.changed -= showFrame;
    }

    void showFrame()
    {
        // A frame that is not there yet leaves the card as it is; the next change tries again.
        if (frames?.getItemById(club.card) is { } frame)
            card.Frame = frame;
    }
}
