using Avalonia.Controls;

namespace Game;

/// <summary>The letters of the game, under its bell.</summary>
public sealed partial class SystemtalkView : UserControl
{
    public SystemtalkView() => InitializeComponent();
}
