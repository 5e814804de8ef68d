/*
 * Loads its own markup; the kit-widgets scene focuses its FocusedKey.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class WidgetSheet : UserControl
{
    public WidgetSheet() => InitializeComponent();
}
