using Avalonia.Controls;

namespace Game;

/// <summary>The page of the account form. Its fields come from the server.</summary>
public sealed partial class BankformView : UserControl
{
    public BankformView() => InitializeComponent();
}
