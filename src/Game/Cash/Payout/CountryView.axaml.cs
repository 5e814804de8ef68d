using Avalonia.Controls;

namespace Game;

/// <summary>The one choice of the country in which the player withdraws.</summary>
public sealed partial class CountryView : UserControl
{
    public CountryView() => InitializeComponent();
}
