using Avalonia.Controls;

namespace Game;

/// <summary>What a player can do who waits for the server.</summary>
public sealed partial class CoverkeysView : UserControl
{
    public CoverkeysView() => InitializeComponent();
}
