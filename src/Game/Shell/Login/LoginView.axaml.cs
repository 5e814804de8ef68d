using Avalonia.Controls;

namespace Game;

public partial class LoginView : UserControl
{
    public LoginView() => InitializeComponent();
}
