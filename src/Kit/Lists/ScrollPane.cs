using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>What of a list is in view. The wheel moves it, also sideways where the list goes so.</summary>
public sealed class ScrollPane : ScrollContentPresenter
{
    /// <summary>The window library goes half as far.</summary>
    const double Notch = 100;

    /// <summary>At its end it leaves the wheel to the list round it, and so does a line of text.</summary>
    protected override void OnPointerWheelChanged(PointerWheelEventArgs e)
    {
        if (this.FindAncestorOfType<TextBox>() is not null)
        {
            base.OnPointerWheelChanged(e);
            return;
        }

        var (x, y) = e.Delta * Notch;
        double aside = FlowDirection == FlowDirection.RightToLeft ? y - x : y + x;
        var before = Offset;
        SetCurrentValue(OffsetProperty, before - (CanVerticallyScroll ? new Vector(0, y) : new Vector(aside, 0)));
        e.Handled = Offset != before;
    }
}
