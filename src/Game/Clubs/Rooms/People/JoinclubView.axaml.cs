using Avalonia.Controls;

namespace Game;

/// <summary>What joining a club costs.</summary>
public sealed partial class JoinclubView : UserControl
{
    public JoinclubView() => InitializeComponent();
}
