/*
 * Loads its own markup, which the kit-ranks scene shows without adding anything.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class RankSheet : UserControl
{
    public RankSheet() => InitializeComponent();
}
