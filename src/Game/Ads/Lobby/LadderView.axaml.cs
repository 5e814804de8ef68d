using Avalonia.Controls;

namespace Game;

/// <summary>Two ladders side by side, one of coins and one of gems.</summary>
public sealed partial class LadderView : UserControl
{
    public LadderView() => InitializeComponent();
}
