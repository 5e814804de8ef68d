/*
 * Fills one card in either of two ways. showPackage and showBonus both go through fill, which
 * replaces the title, picture, old price and item list, and then set the badge and the key
 * themselves, so a card can be refilled when the shop's section changes.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The wide card above the goods: a package, or the bonus for a first purchase.</summary>
public sealed partial class PackagetileView : UserControl
{
    const double amountSize = 18;

    public PackagetileView() => InitializeComponent();

    public void showPackage(StoreProducts package)
    {
        fill(package.title, package.picture, package.newItems, package.discountedPriceTxt);
        discount.IsVisible = package.discount > 0;
        // Rounded to whole percents: 33.4 shows as -33%.
        discount.Content = $"-{package.discount:0}%";
        key.Content = package.priceTxt;
        key.Tone = Tone.Go;
        key.sayName("{0}, {1}", package.title, package.priceTxt);
    }

    public void showBonus(IReadOnlyList<Rewarditem> bonus)
    {
        fill(Words.of("First purchase"), "chest-open", bonus, was: "");
        discount.IsVisible = false;
        key.Content = Words.of("See the bonus");
        key.Tone = Tone.Gold;
        key.sayName("See the bonus");
    }

    void fill(string name, string pictureName, IEnumerable<Rewarditem> goods, string was)
    {
        title.Text = name;
        picture.Source = Art.Picture(pictureName);
        oldPrice.Text = was;
        oldPrice.IsVisible = was != "";
        items.Children.Clear();
        // OfType leaves out whatever is not a Control, null included, so an item without a picture
        // of its amount takes no place.
        items.Children.AddRange(goods.Select(item => item.asAmount(amountSize, StoreManager.textInPackage(item))).OfType<Control>());
    }
}
