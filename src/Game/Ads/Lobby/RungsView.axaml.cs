using Avalonia.Controls;

namespace Game;

/// <summary>One ladder: its rungs from the ground up, the next one lit, and on top all that it holds.</summary>
public sealed partial class RungsView : UserControl
{
    const double rungHeight = 66;
    const double amountSize = 30;
    const double climbedOpacity = .55;

    public RungsView()
    {
        InitializeComponent();
        ClipToBounds = false;
    }

    /// <summary>Counted from the ground.</summary>
    public Control rung(int number) => rungs.Children[rungs.Children.Count - 1 - number];

    public void show(IReadOnlyList<Rewarditem> steps, int climbed)
    {
        upto.say("UPTO {0}", steps.Sum(step => (long)step.quantity));
        rungs.Children.Clear();
        rungs.Children.AddRange(steps.Select((step, number) => rungOf(step, number - climbed)).Reverse());
        adButton.IsEnabled = climbed < steps.Count;
        adButton.Badge = climbed < steps.Count ? $"{steps.Count - climbed}" : null;
    }

    /// <param name="ahead">0 for the next rung, less for those that are climbed.</param>
    static Slab rungOf(Rewarditem step, int ahead)
    {
        var line = new StackPanel { Classes = { "row" }, Children = { step.asAmount(amountSize)! } };
        if (ahead < 0)
        {
            line.Children[0].Opacity = climbedOpacity;
            line.Children.Add(new PathIcon { Data = Art.Icon("check"), Width = amountSize });
        }

        var tone = ahead switch
        {
            < 0 => Tone.Green,
            0 => Tone.Cream,
            _ => Tone.Night,
        };
        return new() { Height = rungHeight, CornerRadius = new(rungHeight / 3), Tone = tone, Child = line };
    }
}
