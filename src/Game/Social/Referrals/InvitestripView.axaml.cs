using Avalonia.Controls;

namespace Game;

/// <summary>The shop's way to invite and earn. It follows the next invite's worth by itself.</summary>
public sealed partial class InvitestripView : UserControl
{
    Referralstate? shown;

    public InvitestripView()
    {
        InitializeComponent();
        inviteKey.onTap(() => Refferalui.refferalui?.openRefferalFromProfile("shop_section_invite_earn"));
        AttachedToVisualTree += (_, _) => refresh();
        Idle.FollowWhileSeen(this, refresh);
    }

    void refresh()
    {
        if (ReferenceEquals(shown, Referralrewards.instance.data))
            return;
        shown = Referralrewards.instance.data;
        refferalOneInviteInShop.say(TextBlock.TextProperty, () => Referralrewards.instance.inviteText);
    }
}
