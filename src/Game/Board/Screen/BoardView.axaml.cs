using Avalonia.Controls;

namespace Game;

public sealed partial class BoardView : UserControl
{
    public BoardView() => InitializeComponent();
}
