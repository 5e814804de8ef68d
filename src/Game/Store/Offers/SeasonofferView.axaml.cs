/*
 * Builds the greeting for a season's dice. Both factories start from a fresh view filled by of and
 * then hide what belongs to the other season, so nothing hidden ever has to be shown again; the
 * caller attaches the actions of the keys.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The die of a season in a gate with lamps: under the new moon in Ramadan, under pennants and with a package at Eid.</summary>
public sealed partial class SeasonofferView : UserControl
{
    public SeasonofferView() => InitializeComponent();

    public static SeasonofferView forRamadan(Dices dice)
    {
        var view = of("Ramadan Kareem", dice);
        view.garland.IsVisible = false;
        view.stand.IsVisible = false;
        view.package.IsVisible = false;
        view.light.Tone = Tone.Teal;
        return view;
    }

    /// <summary>
    /// The package may be null, and then its part is hidden. The dice may be owned already, and
    /// then the view serves as a greeting with a package.
    /// </summary>
    public static SeasonofferView forEid(Dices dice, bool isForSale, StoreProducts? package)
    {
        var view = of("Eid Mubarak", dice);
        if (!isForSale)
            view.showOwned();
        view.night.IsVisible = false;
        view.moon.IsVisible = false;
        view.package.IsVisible = package is not null;
        view.eidpackageoldPrice.Text = package?.discountedPriceTxt;
        // False without a package as well as for one whose old price is empty.
        view.eidpackageoldPrice.IsVisible = package is { discountedPriceTxt: not "" };
        view.buyPackageKey.Content = package?.priceTxt;
        view.buyPackageKey.sayName("{0}, {1}", package?.title, package?.priceTxt);
        return view;
    }

    static SeasonofferView of(string wish, Dices dice)
    {
        var view = new SeasonofferView();
        view.greeting.Text = Words.of(wish);
        view.diceName.Text = Words.of("{0} dice", Words.of(dice.name));
        view.priceText.Picture = Art.Picture(dice.pricePicture);
        view.priceText.Text = dice.priceText;
        return view;
    }

    /// <summary>
    /// Disabling the key matters as much as its new text: the caller attaches the same tap action
    /// whether or not the dice is owned.
    /// </summary>
    void showOwned()
    {
        priceText.IsVisible = false;
        buyDiceKey.IsEnabled = false;
        buyDiceKey.Icon = Art.Icon("check");
        buyDiceKey.say("Yours");
    }
}
