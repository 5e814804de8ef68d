using Avalonia.Controls;

namespace Game;

/// <summary>The small card of somebody in a club.</summary>
public sealed partial class VisitorcardView : UserControl
{
    public VisitorcardView() => InitializeComponent();
}
