using Avalonia.Controls;

namespace Game;

/// <summary>A page of what was found: the clubs of a country or of a name, or the countries themselves.</summary>
public sealed partial class ClubresultsView : UserControl
{
    public ClubresultsView() => InitializeComponent();
}
