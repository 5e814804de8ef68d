/*
 * Lists the player's friends by name, narrowed by a search field, and sends a challenge to the one
 * who is tapped. getFiends resets the view, asks the server for the lists and opens the panel at
 * once with the friends that are already known. Typing and the friendsChanged signal both lead to
 * showFoundFriends, so the list fills up when the answer comes. Two more keys share a post and
 * open a page.
 */
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>The two dialogs that a phone gets from the sign-in service: the friend finder, and a post for the player's feed.</summary>
public sealed class Friendfinder : Component
{
    readonly PanelAnimManager<FriendfinderView> friendFinder;

    public Friendfinder() => friendFinder = new(this, Level.Tray, buildFinder) { closesOnDismiss = true };

    /// <summary>Null outside the lobby.</summary>
    public static Friendfinder? instance { get; private set; }

    public void getFiends()
    {
        var view = friendFinder.view;
        view.search.Text = "";
        // The post speaks of a won 4-players challenge, so its key shows only after at least one
        // such win.
        view.postKey.IsVisible = state.users.fourPlayerWon > 0;
        view.pageLink.IsVisible = Client.addresses.friendFinder != "";
        state.requestFriends();
        // The panel must be open before showFoundFriends is called, because that method does
        // nothing while it is closed.
        friendFinder.open();
        showFoundFriends();
        view.search.takeKeyboard();
    }

    protected override void Created()
    {
        instance = this;
        Multiplayersettings.friendsChanged.Listen(this, showFoundFriends);
    }

    protected override void Destroyed() => instance = null;

    static void openUrlOfApp() => Desktop.current.openURL(Client.addresses.friendFinder);

    static void FacebookGameRequest()
    {
        string[] lines =
            [Words.of("I just won the 4-players"), Words.of("Challange Complete"), Words.of("Come and play this awesome game o yea")];
        string link = Client.addresses.download is { Length: > 0 } storePage ? storePage : Gamelink.ofReferral().deepLink;
        // Any result but Done is handed on as null, which HandleResult takes as cancelled and
        // leaves out of the log.
        SocialSharing.sharePost(string.Join('\n', lines), link, result => HandleResult(result == Shareresult.Done ? "post" : null));
    }

    /// <param name="answer">Null for a dialog that was cancelled.</param>
    static void HandleResult(string? answer)
    {
        if (answer is not null)
            Log.Note("invitation sent " + answer);
    }

    FriendfinderView buildFinder()
    {
        var view = new FriendfinderView();
        view.search.onTyped(showFoundFriends);
        view.postKey.onTap(FacebookGameRequest);
        view.pageLink.onTap(openUrlOfApp);
        return view;
    }

    void showFoundFriends()
    {
        // friendsChanged also arrives while the panel is closed. Nothing is lost by leaving then,
        // as getFiends draws the list at each opening.
        if (!friendFinder.isOpen)
            return;
        var view = friendFinder.view;
        // Spaces at the ends are dropped and case is ignored, so " an " finds both Anna and Joan.
        string wanted = view.search.Text?.Trim() ?? "";
        var found = state.facebookfriends.Values.Where(friend => friend.name.Contains(wanted, StringComparison.OrdinalIgnoreCase));
        view.rows.Show(found.OrderBy(friend => friend.name, StringComparer.OrdinalIgnoreCase), rowOf);
    }

    Key rowOf(Friends friend)
    {
        var face = new Face { Width = 72 };
        face.showPlayer(friend.serverId, friend.picture);
        var name = new Lettering { FontSize = 17, Text = friend.name };
        var content = new StackPanel { VerticalAlignment = VerticalAlignment.Center, Spacing = 4, Children = { face, name } };
        var key = new Key { Classes = { "card" }, Height = 126, Tone = Tone.Card, Content = content };
        key.sayName("Invite {0}", friend.name);
        key.onTap(() =>
        {
            friendFinder.close();
            Friendsmanager.SendFriendInvite(friend.serverId);
            HandleResult(friend.serverId);
        });
        return key;
    }
}
