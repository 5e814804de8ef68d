/*
 * Loads its own markup; KitScenes also uses it as the page under popups.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class PieceSheet : UserControl
{
    public PieceSheet() => InitializeComponent();
}
