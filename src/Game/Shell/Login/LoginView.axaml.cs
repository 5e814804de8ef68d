/*
 * Loads the login page's markup and explains the Enter key.
 */
using Avalonia.Controls;

namespace Game;

public partial class LoginView : UserControl
{
    public LoginView()
    {
        InitializeComponent();
        this.Explain(() => Words.of("Press Enter to play as guest"));
    }
}
