using Avalonia.Controls;

namespace Game;

/// <summary>Takes an e-mail address while the programme is closed.</summary>
public sealed partial class CashsoonView : UserControl
{
    public CashsoonView() => InitializeComponent();
}
