using Avalonia.Controls;

namespace Game;

/// <summary>The slim card beside a board's notice: what an ad pays, or how long it is until the next one.</summary>
public sealed partial class RewardedintView : UserControl
{
    const double amountSize = 17;

    int shownSeconds;

    public RewardedintView()
    {
        InitializeComponent();
        ClipToBounds = false;
    }

    public void show(IEnumerable<Rewarditem> items) => rewards.Children.AddRange(items.Select(item =>
        new Amount { Picture = Art.Picture(item.kind?.picture ?? "gift"), Text = $"x{item.quantity}", FontSize = amountSize }));

    public void showWait(Countdown wait)
    {
        bool isWaiting = wait.IsRunning;
        key.IsHitTestVisible = !isWaiting;
        key.Focusable = !isWaiting;
        key.Tone = isWaiting ? Tone.Night : Tone.Gold;
        rewards.IsVisible = !isWaiting;
        nextAdIn.IsVisible = isWaiting;
        int seconds = wait.WholeSecondsLeft;
        if (isWaiting && seconds != shownSeconds)
            nextAdIn.say("Next Ad in {0} sec", seconds);
        shownSeconds = seconds;
    }
}
