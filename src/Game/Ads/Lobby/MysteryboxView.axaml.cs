using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The offer before a game: a shut box among all that it may hold, then the one thing that it held.</summary>
public sealed partial class MysteryboxView : UserControl
{
    const int shakes = 3;
    const double secondsToSink = .2;
    const double secondsForLid = .4;

    /// <summary>From where the lid comes to lie, back to its place on the box.</summary>
    const double lidWay = 175;
    const double lidTilt = -32;
    const double lidArc = 130;

    public MysteryboxView() => InitializeComponent();

    public async Task showMysteryBoxReward(Component owner, Rewarditem reward)
    {
        keys.IsVisible = false;
        Idle.SetMotion(box, IdleMotion.None);
        for (int shake = 1; shake <= shakes; shake++)
        {
            Sounds.sounds.playToySound(Engine.Clip.Dice);
            await box.Shake(reach: 5 * shake);
        }

        await owner.Tween(secondsToSink, part => chances.RenderTransform = new ScaleTransform(1 - part, 1 - part));
        Sounds.sounds.playToySound(Engine.Clip.Boom);
        box.Source = Art.Picture("mystery-box-open");
        prizePicture.Source = reward.asPrize()!.Picture;
        prizeText.Text = Mysterybox.textOf(reward);
        offer.IsVisible = false;
        reveal.IsVisible = true;
        Rewarditem.readOut(reward);
        _ = prizePicture.Pop();
        _ = prizeText.Pop();
        await owner.Tween(secondsForLid, throwLid, new CubicEaseOut());
        Sounds.sounds.playStarSound();
    }

    void throwLid(double part) => lid.RenderTransform = new TransformGroup
    {
        Children = [new RotateTransform(lidTilt * part), new TranslateTransform(lidWay * (1 - part), -lidArc * Math.Sin(part * Math.PI))],
    };
}
