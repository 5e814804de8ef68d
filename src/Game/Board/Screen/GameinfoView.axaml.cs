/*
 * Loads the control's markup and adds no behaviour of its own.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class GameinfoView : UserControl
{
    public GameinfoView() => InitializeComponent();
}
