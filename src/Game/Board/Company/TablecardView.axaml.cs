using Avalonia.Controls;

namespace Game;

public sealed partial class TablecardView : UserControl
{
    public TablecardView() => InitializeComponent();
}
