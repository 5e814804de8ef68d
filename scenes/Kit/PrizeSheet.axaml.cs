/*
 * Loads its own markup, which the kit-prizes scene shows without adding anything.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class PrizeSheet : UserControl
{
    public PrizeSheet() => InitializeComponent();
}
