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
            ("gameBuddyRequestRejected", _ => Log.Line("Game buddy rejected")),
        ]);
    }

    static void onGameBuddyAcceptedReceiver(Payload news)
    {
        string id = news.NeedText("inviteeId");
        string image = Faces.textPicture(news.NeedText("image")) ?? "";
        bool isOnline = news["isOnline"].Flag == true;
        state.gamebuddys.TryAdd(id, new(id, news.NeedText("buddyName"), countryId: 0, image, social: null, isOnline, isPlaying: false));
        state.doubtFriends();
        Multiplayersettings.friendsChanged.Raise();
    }
}
