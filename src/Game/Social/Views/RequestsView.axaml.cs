using Avalonia.Controls;

namespace Game;

/// <summary>Those who want to be the player's game buddies.</summary>
public sealed partial class RequestsView : UserControl
{
    public RequestsView() => InitializeComponent();
}
