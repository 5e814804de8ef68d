using Avalonia.Controls;

namespace Game;

/// <summary>A cinema sign, and a ticket for each video of the day.</summary>
public sealed partial class DailyvideosView : UserControl
{
    public DailyvideosView() => InitializeComponent();
}
