/*
 * Loads its own markup; SocialKitScenes fills Framed and Gift before showing it.
 */
using Avalonia.Controls;

namespace Scenes;

public partial class CallSheet : UserControl
{
    public CallSheet() => InitializeComponent();
}
