using Avalonia.Controls;

namespace Game;

/// <summary>What is shared, as a letter or as a photo.</summary>
public sealed partial class SharesheetView : UserControl
{
    public SharesheetView() => InitializeComponent();
}
