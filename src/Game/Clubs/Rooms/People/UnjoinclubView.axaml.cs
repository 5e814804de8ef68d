using Avalonia.Controls;

namespace Game;

/// <summary>Asks a member whether they also want to stop following.</summary>
public sealed partial class UnjoinclubView : UserControl
{
    public UnjoinclubView() => InitializeComponent();
}
