using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>A new level: its number on the winged star, its rewards, and after them the extra ones for videos.</summary>
public sealed partial class LevelupView : UserControl
{
    const double landingSeconds = .32;
    const double sizeFromAfar = 1.6;
    const double quakeReach = 5;

    public LevelupView()
    {
        InitializeComponent();
        Adstep.explain(freeGemsAdBtn);
    }

    /// <summary>The emblem is stamped on the stage, and the confetti falls.</summary>
    public async Task land(Component owner)
    {
        var size = new ScaleTransform();
        emblem.RenderTransform = size;
        await owner.Tween(landingSeconds, part =>
        {
            size.ScaleX = double.Lerp(sizeFromAfar, 1, part);
            size.ScaleY = size.ScaleX;
        }, new CubicEaseIn());
        _ = emblem.Quake(quakeReach);
        confetti.IsVisible = true;
    }

    /// <summary>The next rung of the ladder; null when the last one is paid.</summary>
    public void showExtra(Rewarditem? next, int adsLeft)
    {
        freeGemsAdBtn.Badge = Badge.TextOf(adsLeft);
        freeGemsAdBtn.IsEnabled = next is not null;
        extraAmount.IsVisible = next is not null;
        watchMark.IsVisible = next is not null;
        noneLeft.IsVisible = next is null;
        if (next is null)
        {
            claimAdBtn.say("GOT IT");
            return;
        }

        extraPicture.Source = next.asPrize()?.Picture ?? Art.Picture("gift");
        extraAmount.Text = $"+{next.text}";
    }

    public void showFinalKeys(bool areShown)
    {
        closelevelupButton.IsVisible = areShown;
        finalKeys.IsVisible = areShown;
    }
}
