using Avalonia.Controls;

namespace Game;

public sealed partial class Xpbanner : UserControl
{
    public Xpbanner() => InitializeComponent();
}
