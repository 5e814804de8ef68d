/*
 * The constructor loads the view's markup, and nothing else happens here.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class WinnerView : UserControl
{
    public WinnerView() => InitializeComponent();
}
