/*
 * Loads its own markup; the kit-sheet scene focuses its FocusedField.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class KitSheet : UserControl
{
    public KitSheet() => InitializeComponent();
}
