/*
 * Builds the about view's controls from its markup on construction.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class VipaboutView : UserControl
{
    public VipaboutView() => InitializeComponent();
}
