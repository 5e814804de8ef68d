/*
 * Shows one dice at full size, with its price, its button and, while it is for sale, the offer to
 * unlock it by ads. A call of show sets these parts from the status and the ads data, so it has to
 * be repeated when either changes. The animation is separate: roll takes the art to tumble and
 * leaves price and offer alone.
 */
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>One die in a niche as large as the page, with the two ways to get it.</summary>
public sealed partial class DicepreviewView : UserControl
{
    const double rollSeconds = .6;
    const double sixEffectSeconds = 1.4;
    const double hopHeight = 90;
    const double landingSize = 1.12;

    public DicepreviewView() => InitializeComponent();

    /// <param name="ads">Null for a dice that no ads unlock.</param>
    public void show(Dices dice, Dicestatus status, Diceadsdata? ads)
    {
        bool isForSale = status == Dicestatus.forSale;
        niche.Tone = Dicetones.of(DieArt.Of(dice.imageName));
        // Keeps a gold name off a yellow niche.
        displayitemText.Tone = niche.Tone == Tone.Yellow ? Tone.Rose : Tone.Gold;
        displayitemText.Text = Words.of(dice.name);
        displayPriceTxt.IsVisible = isForSale;
        displayPriceTxt.Picture = Art.Picture(dice.pricePicture);
        displayPriceTxt.Text = dice.priceText;
        PurchaseDiceButton.Content = Words.of(status switch
        {
            Dicestatus.forSale => "Purchase",
            Dicestatus.owned => "Select",
            _ => "Selected",
        });
        PurchaseDiceButton.Tone = status switch
        {
            Dicestatus.forSale => Tone.Go,
            Dicestatus.owned => Tone.Gold,
            _ => Tone.Night,
        };
        PurchaseDiceButton.Icon = status == Dicestatus.selected ? Art.Icon("check") : null;
        adsOffer.IsVisible = isForSale && ads is not null;
        // Offer and hint take turns: the hint also shows for a dice that is for sale but has no
        // ads data.
        hint.IsVisible = !adsOffer.IsVisible;
        hint.Text = Words.of(status == Dicestatus.selected
            ? "These are your dice at every table."
            : "Everybody at the table sees your dice.");
        if (ads is not null)
            determinRemaningAdsToUnlock(dice, ads);
    }

    /// <summary>The die tumbles to its six. One with a skin of its own then shines for a moment.</summary>
    public async Task roll(Component owner, DieArt art)
    {
        var hop = new TranslateTransform();
        // Hidden until the end of the roll, so that the button can't start a second one over the
        // first.
        animationplayButton.IsVisible = false;
        sixEffect.Opacity = 0;
        die.RenderTransform = hop;
        Sounds.sounds.diceRollSound();
        await owner.Tween(rollSeconds, part =>
        {
            // The index stays below RollingPictures only while part is less than 1; at 1 the
            // resting picture takes over. The sine lifts the die from 0 to the full hopHeight at
            // half time and back to 0, negative because Y grows downwards.
            die.Source = Art.Picture(part < 1 ? art.Rolling((int)(part * DieArt.RollingPictures)) : art.AtRest);
            hop.Y = -hopHeight * Math.Sin(part * Math.PI);
        });
        // Not awaited, so that the shine starts together with the swelling.
        _ = die.Swell(landingSize);
        if (art.Skin is not null)
            await owner.Tween(sixEffectSeconds, part => sixEffect.Opacity = Math.Sin(part * Math.PI));
        animationplayButton.IsVisible = true;
    }

    void determinRemaningAdsToUnlock(Dices dice, Diceadsdata ads)
    {
        // Multiplies before it divides, because both counts are integers and 3 / 12 alone would
        // give 0. With a Maximum of 100, 3 of 12 ads fill the bar to 25. A required count of 0
        // leaves it empty instead of dividing by zero.
        diceAdsFillBar.Value = ads.requiredAdsCount > 0 ? diceAdsFillBar.Maximum * ads.adsCount / ads.requiredAdsCount : 0;
        Shows.SetWords(diceAdsFillBar, $"{ads.adsCount}/{ads.requiredAdsCount}");
        spentText.Text = Words.of(
            dice.costsCoins
                ? "Watch {0} Ads or spent {1} Coins to unlock this dice"
                : "Watch {0} Ads or spent {1} Diamonds to unlock this dice",
            ads.requiredAdsCount, dice.priceText);
    }
}
