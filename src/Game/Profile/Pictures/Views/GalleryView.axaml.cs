using Avalonia.Controls;

namespace Game;

/// <summary>The folders and pictures of one folder of this computer.</summary>
public sealed partial class GalleryView : UserControl
{
    public GalleryView() => InitializeComponent();
}
