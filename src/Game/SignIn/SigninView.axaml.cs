using Avalonia.Controls;

namespace Game;

/// <summary>The page of the game's own sign-in service: who is known here, a new person, or a key from another computer.</summary>
public sealed partial class SigninView : UserControl
{
    public SigninView() => InitializeComponent();
}
