using Avalonia.Controls;

namespace Game;

/// <summary>The picked picture behind a round window, to be moved and scaled.</summary>
public sealed partial class CropView : UserControl
{
    public CropView() => InitializeComponent();
}
