/*
 * Builds the host view's controls from its markup on construction.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class ViphostView : UserControl
{
    public ViphostView() => InitializeComponent();
}
