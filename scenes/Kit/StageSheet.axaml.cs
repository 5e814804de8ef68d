/*
 * Loads its own markup; PrizeScenes adds three prize tiles to Tiles.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class StageSheet : UserControl
{
    public StageSheet() => InitializeComponent();
}
