using Avalonia.Controls;

namespace Game;

/// <summary>The two steps of proving an address: asking for the code, and typing it.</summary>
public sealed partial class VerificationView : UserControl
{
    public VerificationView() => InitializeComponent();
}
