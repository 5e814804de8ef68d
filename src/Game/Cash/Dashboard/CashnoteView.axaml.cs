using Avalonia.Controls;

namespace Game;

/// <summary>A picture with a title and a sentence or two.</summary>
public sealed partial class CashnoteView : UserControl
{
    public CashnoteView() => InitializeComponent();
}
