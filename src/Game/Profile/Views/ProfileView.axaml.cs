using Avalonia.Controls;

namespace Game;

/// <summary>A whole page about one player: the own one, with its keys to edit, or anybody else.</summary>
public sealed partial class ProfileView : UserControl
{
    public ProfileView() => InitializeComponent();
}
