using Avalonia.Controls;

namespace Game;

/// <summary>The languages that a club can name.</summary>
public sealed partial class ClublanguagesView : UserControl
{
    public ClublanguagesView() => InitializeComponent();
}
