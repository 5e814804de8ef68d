using Avalonia.Controls;

namespace Game;

/// <summary>What a player gains by signing in.</summary>
public sealed partial class BenefitsView : UserControl
{
    public BenefitsView() => InitializeComponent();
}
