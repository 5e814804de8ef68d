using Avalonia.Controls;

namespace Game;

/// <summary>Two friends with their gift, and the way to invite and earn.</summary>
public sealed partial class ReferralnoticeView : UserControl
{
    public ReferralnoticeView() => InitializeComponent();
}
