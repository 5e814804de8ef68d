/*
 * Loads one result row; ResultView fills its named parts for each non-winner.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class PlaceView : UserControl
{
    public PlaceView() => InitializeComponent();
}
