using Avalonia.Controls;

namespace Game;

/// <summary>Somebody at the window who asks to be let in.</summary>
public sealed partial class RequestCard : UserControl
{
    public RequestCard() => InitializeComponent();
}
