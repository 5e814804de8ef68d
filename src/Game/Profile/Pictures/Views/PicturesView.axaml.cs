using Avalonia.Controls;

namespace Game;

/// <summary>The picture as it will be, the ways to a new one, and what the change costs.</summary>
public sealed partial class PicturesView : UserControl
{
    public PicturesView() => InitializeComponent();
}
