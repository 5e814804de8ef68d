/*
 * Loads its layout from XAML; Main wires the keys.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class FirstgameView : UserControl
{
    public FirstgameView() => InitializeComponent();
}
