using Avalonia.Controls;

namespace Game;

public sealed partial class VersusView : UserControl
{
    public VersusView() => InitializeComponent();
}
