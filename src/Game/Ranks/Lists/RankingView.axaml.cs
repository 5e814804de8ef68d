using Avalonia.Controls;

namespace Game;

/// <summary>One whole ranking.</summary>
public sealed partial class RankingView : UserControl
{
    public RankingView() => InitializeComponent();
}
