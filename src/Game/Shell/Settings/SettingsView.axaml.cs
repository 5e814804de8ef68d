/*
 * Loads the settings page from the markup that belongs to it.
 */
using Avalonia.Controls;

namespace Game;

public partial class SettingsView : UserControl
{
    public SettingsView() => InitializeComponent();
}
