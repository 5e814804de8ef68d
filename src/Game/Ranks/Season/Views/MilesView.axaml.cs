using Avalonia.Controls;

namespace Game;

/// <summary>How far all players together have come.</summary>
public sealed partial class MilesView : UserControl
{
    public MilesView() => InitializeComponent();
}
