/*
 * Loads the waiting cover's markup; Joinpanels fills in its text and back button.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class JoincoverView : UserControl
{
    public JoincoverView() => InitializeComponent();
}
