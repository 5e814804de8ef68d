using Avalonia.Controls;

namespace Game;

/// <summary>The busiest clubs: the first three on a podium, and all as cards.</summary>
public sealed partial class HotView : UserControl
{
    public HotView() => InitializeComponent();
}
