using Avalonia.Controls;

namespace Game;

/// <summary>The ways to all rankings.</summary>
public sealed partial class RankingsView : UserControl
{
    public RankingsView() => InitializeComponent();
}
