using Avalonia.Controls;

namespace Game;

/// <summary>A look through an arch at a club's table, and the key that leads there.</summary>
public sealed partial class ClubspromotionView : UserControl
{
    public ClubspromotionView() => InitializeComponent();
}
