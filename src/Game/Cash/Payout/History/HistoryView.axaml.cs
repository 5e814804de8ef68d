using Avalonia.Controls;

namespace Game;

/// <summary>The list of withdrawals.</summary>
public sealed partial class HistoryView : UserControl
{
    public HistoryView() => InitializeComponent();
}
