using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;

namespace Kit;

/// <summary>Scrolling reuses the rows, so as controls they lie in any order. A screen reader gets them from the top down.</summary>
sealed class RowStack : VirtualizingStackPanel
{
    /// <summary>
    /// A view at the end reaches so far beyond the last row, into the list's padding. What is added begins within it, and is built with
    /// the others still there. To a row outside the view the library leaps, and builds them all anew.
    /// </summary>
    const double Brink = 1;

    public RowStack() => Margin = new Thickness(0, 0, 0, -Brink);

    protected override Size MeasureOverride(Size availableSize) => base.MeasureOverride(availableSize) + new Size(0, Brink);

    protected override AutomationPeer OnCreateAutomationPeer() => new Peer(this);

    sealed class Peer(RowStack stack) : NoneAutomationPeer(stack)
    {
        protected override IReadOnlyList<AutomationPeer> GetOrCreateChildrenCore() =>
            [.. base.GetOrCreateChildrenCore().OrderBy(row => ((ControlAutomationPeer)row).Owner.Bounds.Y)];
    }
}
