using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Media;

namespace Kit;

/// <summary>An arrow key takes the next choice in its direction, as on every desktop.</summary>
static class ChoiceKeys
{
    public static void Follow() => InputElement.KeyDownEvent.AddClassHandler<RadioButton>((choice, press) =>
    {
        int step = StepOf(press.Key, choice);
        if (step == 0 || choice.Parent is not Panel row)
            return;

        press.Handled = true;
        var choices = row.Children.OfType<RadioButton>().Where(other => other is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true }).ToList();
        var next = choices[(choices.IndexOf(choice) + step + choices.Count) % choices.Count];

        // A screen reader then says at once that it is chosen.
        next.SetCurrentValue(ToggleButton.IsCheckedProperty, true);
        next.Focus(NavigationMethod.Tab);
    });

    static int StepOf(Avalonia.Input.Key key, RadioButton choice)
    {
        int towardsTheEnd = choice.FlowDirection == FlowDirection.RightToLeft ? -1 : 1;
        return key switch
        {
            Avalonia.Input.Key.Down => 1,
            Avalonia.Input.Key.Up => -1,
            Avalonia.Input.Key.Right => towardsTheEnd,
            Avalonia.Input.Key.Left => -towardsTheEnd,
            _ => 0,
        };
    }
}
