using Avalonia.Controls;

namespace Game;

/// <summary>The Rewards tab: the cinema sign, and below it a door to each other kind of reward.</summary>
public sealed partial class RewardstabView : UserControl
{
    public RewardstabView() => InitializeComponent();
}
