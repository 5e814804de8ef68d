using Avalonia.Controls;

namespace Game;

public sealed partial class WaitingroomView : UserControl
{
    public WaitingroomView() => InitializeComponent();
}
