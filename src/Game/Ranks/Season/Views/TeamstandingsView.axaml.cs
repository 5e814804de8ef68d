using Avalonia.Controls;

namespace Game;

/// <summary>How the teams of a cup stand.</summary>
public sealed partial class TeamstandingsView : UserControl
{
    public TeamstandingsView() => InitializeComponent();
}
