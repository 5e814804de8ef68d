/*
 * Loads the home page's markup; Main and Navigationbar fill its controls.
 */
using Avalonia.Controls;

namespace Game;

public partial class HomeView : UserControl
{
    public HomeView() => InitializeComponent();
}
