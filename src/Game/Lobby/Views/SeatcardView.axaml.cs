/*
 * Builds the seat card's controls from its markup on construction.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class SeatcardView : UserControl
{
    public SeatcardView() => InitializeComponent();
}
