using Avalonia.Controls;

namespace Game;

public sealed partial class TeamcodeView : UserControl
{
    public TeamcodeView() => InitializeComponent();
}
