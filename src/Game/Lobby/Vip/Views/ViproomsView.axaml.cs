/*
 * Builds the VIP rooms view's controls from its markup on construction.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class ViproomsView : UserControl
{
    public ViproomsView() => InitializeComponent();
}
