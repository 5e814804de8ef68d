using Avalonia.Controls;

namespace Game;

/// <summary>Where a new picture is to come from: a file or the camera.</summary>
public sealed partial class SourceView : UserControl
{
    public SourceView() => InitializeComponent();
}
