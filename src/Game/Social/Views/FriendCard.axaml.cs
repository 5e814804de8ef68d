/*
 * Fills one friend's card entirely in its constructor and wires its keys to the components that do
 * the work.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>A friend at a window, which is lit while the friend is at the game.</summary>
public sealed partial class FriendCard : UserControl
{
    /// <summary>
    /// The presence is read once, so a change shows only when PeopleView builds a new card. The
    /// keys for messages and removal do nothing while their component is absent.
    /// </summary>
    internal FriendCard(Friends friend, bool isBuddy)
    {
        InitializeComponent();
        face.showPlayer(friend.serverId, friend.picture);
        friendName.Text = friend.name;
        show(friend.presence);
        profileKey.sayName("Profile of {0}", friend.name);
        profileKey.onTap(() => OnViewProfile(friend));
        inviteKey.sayName("Invite {0}", friend.name);
        inviteKey.onTap(() => Friendsmanager.SendFriendInvite(friend.serverId));
        messageKey.sayName("Write to {0}", friend.name);
        messageKey.onTap(() => Chatsystemui.instance?.threads.OnMessageFriend(friend.serverId));
        removeKey.IsVisible = isBuddy;
        removeKey.sayName("Remove {0}", friend.name);
        removeKey.onTap(() => Gamebuddymanager.gamebuddymanager?.OnBuddyRemove(friend));
    }

    static void OnViewProfile(Friends friend) => Signals.profileWanted.Raise(new(friend.serverId, friend.name, friend.picture));

    /// <summary>
    /// Away gives the Night tone, a Violet invite key and no status. Any other presence lights the
    /// window: Lobby reads "LOBBY" in the Go tone, and the rest read "PLAYING" in Gold.
    /// </summary>
    void show(Presence presence)
    {
        bool isHere = presence != Presence.Away;
        window.IsVisible = isHere;
        card.Tone = isHere ? Tone.Card : Tone.Night;
        inviteKey.Tone = isHere ? Tone.Teal : Tone.Violet;
        status.IsVisible = isHere;
        status.Tone = presence == Presence.Lobby ? Tone.Go : Tone.Gold;
        statusText.say(Lettering.TextProperty, () => presence == Presence.Lobby ? Words.of("LOBBY") : Words.of("PLAYING"));
    }
}
