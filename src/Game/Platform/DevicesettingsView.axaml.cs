/*
 * Loads the view's markup; the code that builds it wires its controls.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class DevicesettingsView : UserControl
{
    public DevicesettingsView() => InitializeComponent();
}
