/*
 * The constructor loads the tray's markup; Friendsandbuddyinviteinprivate fills its tabs and rows.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class InviteView : UserControl
{
    public InviteView() => InitializeComponent();
}
