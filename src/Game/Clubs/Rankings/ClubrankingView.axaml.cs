using Avalonia.Controls;

namespace Game;

/// <summary>A ranking of a club: two periods, the list, and a key for its rules.</summary>
public sealed partial class ClubrankingView : UserControl
{
    public ClubrankingView() => InitializeComponent();
}
