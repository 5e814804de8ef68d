/*
 * Loads its markup when constructed and adds no behaviour.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class GiftsView : UserControl
{
    public GiftsView() => InitializeComponent();
}
