/*
 * Loads the markup of the set-up panel, which Gametypehandler wires and fills.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class GametypeView : UserControl
{
    public GametypeView() => InitializeComponent();
}
