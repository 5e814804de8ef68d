/*
 * Shows the people in the current room on a panel and keeps it in step with the host's signals.
 * The online key opens it; host.changed redraws it while it is open, and leaving or uncovering the
 * room closes it. The refresh key only sends a question: the rows change when host.changed is next
 * raised.
 */
namespace Game;

/// <summary>The list of everybody who is in the room. It follows as they come and go.</summary>
public sealed class Clubchatonlineusers : Roompart<Clubchatonlineusers>
{
    const double secondsBetweenRefreshes = 3;

    readonly PanelAnimManager<OnlineusersView> onlineUsersPanel;

    public Clubchatonlineusers() => onlineUsersPanel = new(this, Level.Room, build) { onDismiss = closeClubAllOnlineMemebersList };

    protected override void Created()
    {
        view.onlineKey.onTap(openClubAllOnlineMemebersList);
        host.changed.Listen(this, paopulateDataInClubOnlineSection);
        host.left.Listen(this, closeClubAllOnlineMemebersList);
        host.uncovered.Listen(this, closeClubAllOnlineMemebersList);
    }

    void openClubAllOnlineMemebersList()
    {
        // Rows from the last opening go first. The panel must be open before it is filled, because
        // filling returns at once on a closed one.
        onlineUsersPanel.view.onlineUserContent.Clear();
        onlineUsersPanel.open();
        paopulateDataInClubOnlineSection();
        connection.CallFireBase("display_online_persons_btn");
    }

    void closeClubAllOnlineMemebersList() => onlineUsersPanel.close();

    void paopulateDataInClubOnlineSection()
    {
        if (!onlineUsersPanel.isOpen || room is null)
            return;

        var list = onlineUsersPanel.view;
        list.theme.Source = view.theme.Source;
        list.page.Title = Words.of("Online Users: {0}", room.visiters.Count);
        // Each id comes from room.visiters itself, so visitorWith finds it. Its VIP mark also
        // counts the members' list, which the visitor's own record may lack.
        var visitors = room.visiters.Select(visitor => visitor with { isVip = visitorWith(visitor.userId)!.isVip });
        // Index starts at 0, so the first visitor gets place 1.
        list.onlineUserContent.Show(visitors.Index(), visitor => new ClubpersonKey(visitor.Item, visitor.Index + 1));
    }

    void refreshOnlineUser()
    {
        if (room is null)
            return;

        line.fireEvent("onlineClubUsers", Visitclub.of(room._id));
        onlineUsersPanel.view.refreshButton.IsEnabled = false;
        // The key comes back after three seconds whether or not an answer has arrived.
        After(secondsBetweenRefreshes, () => onlineUsersPanel.view.refreshButton.IsEnabled = true);
    }

    OnlineusersView build()
    {
        var made = new OnlineusersView();
        made.refreshButton.onTap(refreshOnlineUser);
        return made;
    }
}
