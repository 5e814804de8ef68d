using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>The Shop tab: a tab for each kind of goods, a package above them, and the membership.</summary>
public sealed partial class StoreView : UserControl
{
    public StoreView() => InitializeComponent();

    /// <summary>A member's card says what the membership makes of it: twice as much, or no need for video credits.</summary>
    public static Panel cardOf(StoreProducts product, bool isMember, Action buy)
    {
        bool isUnlimited = isMember && product.category?.section == Shopsection.video;
        var card = new Package
        {
            Picture = Art.Picture(product.picture),
            Text = product.rewardText,
            Price = product.priceTxt,
            Label = product.isBestValue ? Words.of("Best value") : product.isBestSeller ? Words.of("Popular") : null,
            LabelTone = product.isBestValue ? Tone.Gold : Tone.Violet,
            IsEnabled = !isUnlimited,
        };
        card.Click += (_, _) => Log.Guard(buy);
        var mark = new Chip
        {
            Margin = new(0, 76, 4, 0),
            HorizontalAlignment = isUnlimited ? HorizontalAlignment.Center : HorizontalAlignment.Right,
            VerticalAlignment = VerticalAlignment.Top,
            Picture = Art.Picture("crown"),
            Text = isUnlimited ? Words.of("Unlimited") : "2x",
            IsVisible = isMember,
        };
        return new() { Children = { card, mark } };
    }

    /// <summary>What is below the goods: what a time is good for, and what a member gets.</summary>
    public void explain(Shopsection section, bool isMember)
    {
        bool isVideo = section == Shopsection.video;
        about.IsVisible = isVideo || section == Shopsection.boosters;
        aboutPicture.Source = Art.Picture(isVideo ? "call" : "star");
        aboutText.say(isVideo
            ? "With video credits you see and hear the others at the table."
            : "An XP booster doubles the XP that you earn.");
        vipText.say(isVideo ? "Members get unlimited video calls." : "Members get twice as much for the same price.");
        vipKey.IsVisible = !isMember;
    }
}
