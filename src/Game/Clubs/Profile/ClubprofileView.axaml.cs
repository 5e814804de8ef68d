using Avalonia.Controls;

namespace Game;

/// <summary>A club before its own theme: who it is, and who belongs to it.</summary>
public sealed partial class ClubprofileView : UserControl
{
    public ClubprofileView() => InitializeComponent();
}
