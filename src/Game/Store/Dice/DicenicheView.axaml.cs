/*
 * Builds the niche of one dice from its status and from whether ads can unlock it. All parts are
 * set once, in of, so a changed status needs another call.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>A die in its niche. The lamp of the niche is lit once the die is owned.</summary>
public sealed partial class DicenicheView : UserControl
{
    const double unlitOpacity = .6;

    public DicenicheView() => InitializeComponent();

    public static DicenicheView of(Dices dice, Dicestatus status, bool hasAds)
    {
        var view = new DicenicheView();
        var art = DieArt.Of(dice.imageName);
        // A selected dice counts as owned too, so the choices below must ask for isSelected first,
        // or it would look like one that is merely owned.
        bool isOwned = status != Dicestatus.forSale;
        bool isSelected = status == Dicestatus.selected;
        view.picture.Source = Art.Picture(art.AtRest);
        view.nameText.Text = Words.of(dice.name);
        view.key.sayName(isSelected ? "{0}, selected" : isOwned ? "{0}, yours" : "{0}, locked", Words.of(dice.name));
        view.niche.Tone = isOwned ? Dicetones.of(art) : Tone.Deep;
        view.plate.Tone = isSelected ? Tone.Go : isOwned ? Tone.Gold : Tone.Night;
        view.stand.Opacity = isOwned ? 1 : unlitOpacity;
        view.light.IsVisible = isOwned;
        view.padlock.IsVisible = !isOwned;
        view.tick.IsVisible = isSelected;
        view.adsIcon.IsVisible = hasAds && !isOwned;
        return view;
    }
}
