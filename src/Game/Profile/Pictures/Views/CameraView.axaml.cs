using Avalonia.Controls;

namespace Game;

/// <summary>What the camera sees, and its release.</summary>
public sealed partial class CameraView : UserControl
{
    public CameraView() => InitializeComponent();
}
