using Avalonia.Controls;

namespace Game;

/// <summary>The friends at the sign-in service who play, found by name.</summary>
public sealed partial class FriendfinderView : UserControl
{
    public FriendfinderView() => InitializeComponent();
}
