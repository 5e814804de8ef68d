/*
 * Carries news of friends from signals and the connection into the shared state, and shows nothing
 * itself. Profile, sign-out and online news go straight to methods of state. The two acceptance
 * messages build a buddy from the message, add it to state.gamebuddys and raise friendsChanged, on
 * which open lists redraw.
 */
namespace Game;

/// <summary>What the main line says of friends and game buddies, in any scene.</summary>
sealed class Friendsnews : Component
{
    protected override void Created()
    {
        Signals.ownProfile.Listen(this, state.takeFriendsOfProfile);
        Signals.identityForgotten.Listen(this, state.forgetFriends);
        connection.listen(this,
        [
            ("friendOnline", news => state.changeFriendOnlineStatus(news.NeedText("userId"))),
            ("gameBuddyAcceptedReceiver", onGameBuddyAcceptedReceiver),
            ("gameBuddyAccepted", onGameBuddyAccepted),
            ("gameBuddyRequestRejected", onGameBuddyRequestRejected),
        ]);
    }

    static void onGameBuddyRequestRejected(Payload _) => Log.Note("Game buddy rejected");

    /// <summary>A request made at a board may be accepted after the player has left it.</summary>
    static void onGameBuddyAccepted(Payload news)
    {
        string id = news.NeedText("inviteeId");
        // Null when that player isn't at the current board. The buddy is then made without what
        // the seat would tell of the social account.
        var seated = state.board.boardPlayers.FirstOrDefault(player => player.id == id);
        string image = Faces.textPicture(news["image"].Text) ?? "";
        var social = Socialaccount.read(seated?.raw["FB"] ?? default, known: null);
        var buddy = new Friends(id, news.NeedName("buddyName"), image, social, isOnline: true, isPlaying: false);
        // TryAdd leaves an entry that is already there untouched, so a repeated message doesn't
        // overwrite it.
        state.gamebuddys.TryAdd(id, buddy);
        Multiplayersettings.friendsChanged.Raise();
    }

    static void onGameBuddyAcceptedReceiver(Payload news)
    {
        string id = news.NeedText("inviteeId");
        string image = Faces.textPicture(news.NeedText("image")) ?? "";
        bool isOnline = news["isOnline"].Flag == true;
        state.gamebuddys.TryAdd(id, new(id, news.NeedName("buddyName"), image, social: null, isOnline, isPlaying: false));
        // This message brings no social account, so the lists are marked as out of date. They are
        // fetched at once if the social tab is open.
        state.doubtFriends();
        Multiplayersettings.friendsChanged.Raise();
    }
}
