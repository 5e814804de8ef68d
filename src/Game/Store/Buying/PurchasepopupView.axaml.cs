using Avalonia.Controls;

namespace Game;

/// <summary>A small card over the board: what is missing, and one product that brings it.</summary>
public sealed partial class PurchasepopupView : UserControl
{
    public PurchasepopupView() => InitializeComponent();
}
