using Avalonia.Controls;

namespace Game;

/// <summary>The teams of a cup, to choose one.</summary>
public sealed partial class TeampickerView : UserControl
{
    public TeampickerView() => InitializeComponent();
}
