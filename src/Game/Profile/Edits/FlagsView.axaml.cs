using Avalonia.Controls;

namespace Game;

/// <summary>All countries, to choose one.</summary>
public sealed partial class FlagsView : UserControl
{
    public FlagsView() => InitializeComponent();
}
