/*
 * Checks the friends page end to end by signing a client into a test world and tapping through its
 * pages. The friends are players of that world: they emit their own updates, and the client has to
 * learn of them by push or through a fresh list. The results are read from what can be tapped,
 * from the client's State and from the requests that the wire received.
 */
namespace Game.Tests;

public sealed class FriendsTests
{
    const string Phone = "the-friends-phone-0123";

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_friends_new_name_and_picture_show_at_once_or_with_the_next_list(bool isListening)
    {
        using var game = Testgame.AtHome();
        var friend = game.World.Join(Phone);
        new ServicePerson(game.World, "Omar").SignIn(Phone);
        game.SignInAsNew("Layla").TapEach("Social", "Friends");
        Assert.True(game.CanTap("Invite Omar"));
        // Without the chat line the updates have no push to arrive by, so this case asks for the
        // list again below.
        if (!isListening)
            game.World.Wire.TakeDown(LineKind.Chat);

        friend.Emit("updateProfile", """{"name":"Sultan"}""");
        friend.Emit("updateProfile", $$"""{"image":"{{Convert.ToBase64String(TestPictures.TwoColours(64, 64))}}"}""");
        if (!isListening)
            State.requestFriends();
        game.Pass(.5);

        Assert.True(game.CanTap("Invite Sultan"));
        Assert.EndsWith(".txt", State.facebookfriends[friend.Id].picture);
    }

    [AvaloniaFact]
    public void The_finder_shares_a_win_and_leads_from_a_name_to_a_challenge()
    {
        using var game = Testgame.AtHome();
        game.Account.Stats.FourPlayerWon = 1;
        game.SignInAsNew("Layla").TapEach("Social", "Friends", "Friend finder", "Tell of my win");
        Assert.True(game.Sees("I just won the 4-players\nChallange Complete\nCome and play this awesome game o yea"));
        game.TapEach("Done");

        var friends = State.facebookfriends.Values.ToList();
        // The name is typed in capitals although the row shows it as written, so a search that
        // minds case would lose the first friend; the second has to vanish.
        game.Type("Whom would you like to invite?", friends[0].name.ToUpperInvariant());
        game.Pass(.5);
        Assert.False(game.CanTap("Invite " + friends[1].name));
        game.TapEach("Invite " + friends[0].name, "Start");

        string? invited = Assert.Single(game.World.Wire.Received("createPrivateBoard"))["inviteeId"].Text;
        Assert.Equal(friends[0].serverId, invited);
    }
}
