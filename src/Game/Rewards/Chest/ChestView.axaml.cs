using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The chest on its stage: shut, or open with one item in the light above it.</summary>
public sealed partial class ChestView : UserControl
{
    const double squashedSize = .92;
    const double quakeReach = 6;
    const double riseSeconds = .35;
    const double riseHeight = 380;

    public ChestView() => InitializeComponent();

    public void enableTapAgain(bool mayTap)
    {
        rewardOpeningButton.IsEnabled = mayTap;
        taptoOpen.IsVisible = mayTap;
    }

    /// <summary>The chest ducks under the tap and bursts open.</summary>
    public async Task delayinchestOpening()
    {
        title.IsVisible = false;
        closeChesPanelButton.IsVisible = false;
        userearnedrewardInBox.IsVisible = false;
        Idle.SetMotion(rewardBox, IdleMotion.None);
        await rewardBox3d.Swell(squashedSize);
        rewardBox.Source = Art.Picture("grand-chest-open");
        _ = rewardBox3d.Quake(quakeReach);
    }

    /// <summary>The item rises out of the chest, in a light of its own and with crumbs round it.</summary>
    public async Task reveal(Component owner, Rewarditem item)
    {
        rays.Tone = item.name == Rewarditem.coins ? Tone.Gold : Tone.Rose;
        light.Margin = new(-180, -240);
        spray.show(item.kind!.picture);
        itemPicture.Source = item.asPrize()!.Picture;
        userearnedrewardInBox.IsVisible = true;
        Rewarditem.readOut(item);
        taptoOpen.say("Tap Again To Open Chest");
        _ = spray.Pop();
        _ = itemAmount.Count(0, item.quantity, amount => itemAmount.Text = textOf(item with { quantity = (int)amount }));

        var size = new ScaleTransform();
        var shift = new TranslateTransform();
        itemPicture.RenderTransform = new TransformGroup { Children = { size, shift } };
        await owner.Tween(riseSeconds, part =>
        {
            size.ScaleX = part;
            size.ScaleY = part;
            shift.Y = (1 - part) * riseHeight;
        }, new BackEaseOut());
    }

    static string textOf(Rewarditem item) => item.name == Rewarditem.diamonds ? $"{item.quantity}" : item.text;
}
