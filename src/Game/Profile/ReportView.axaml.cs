using Avalonia.Controls;

namespace Game;

/// <summary>Why a player is reported: nine reasons, the last with a text of the reporter's own.</summary>
public sealed partial class ReportView : UserControl
{
    public ReportView() => InitializeComponent();
}
