using Avalonia.Controls;

namespace Game;

/// <summary>Everybody who is in the room.</summary>
public sealed partial class OnlineusersView : UserControl
{
    public OnlineusersView() => InitializeComponent();
}
