using Avalonia.Automation.Peers;
using Avalonia.Controls;

namespace Kit;

/// <summary>Scrolling reuses the rows, so as controls they lie in any order. A screen reader gets them from the top down.</summary>
sealed class RowStack : VirtualizingStackPanel
{
    protected override AutomationPeer OnCreateAutomationPeer() => new Peer(this);

    sealed class Peer(RowStack stack) : NoneAutomationPeer(stack)
    {
        protected override IReadOnlyList<AutomationPeer> GetOrCreateChildrenCore() =>
            [.. base.GetOrCreateChildrenCore().OrderBy(row => ((ControlAutomationPeer)row).Owner.Bounds.Y)];
    }
}
