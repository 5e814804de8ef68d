using Avalonia.Controls;

namespace Game;

/// <summary>The choice between the three things a profile can say of its player's gender.</summary>
public sealed partial class GenderView : UserControl
{
    public GenderView() => InitializeComponent();
}
