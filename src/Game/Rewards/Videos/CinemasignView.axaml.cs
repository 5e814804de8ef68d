using Avalonia.Controls;

namespace Game;

/// <summary>The sign of the daily videos, between a camera and a sack of coins.</summary>
public sealed partial class CinemasignView : UserControl
{
    public CinemasignView() => InitializeComponent();
}
