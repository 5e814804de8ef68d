using Avalonia.Controls;

namespace Game;

/// <summary>The usual questions about the membership.</summary>
public sealed partial class FaqView : UserControl
{
    public FaqView() => InitializeComponent();
}
