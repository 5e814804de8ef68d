/*
 * Plays through the life of a game buddy: request, acceptance, presence, challenge, invitation and
 * removal. The tests tap their way through the social pages with Testgame while simulated players,
 * or events fed in with Hear, act from the other side. Results are checked on the screen, in
 * client state such as State.gamebuddys and Chatthreadsmanager, and on the server. Where a request
 * must fail or stay unanswered, the wire is prepared before the tap that sends it.
 */
namespace Game.Tests;

public sealed class BuddyTests
{
    [AvaloniaFact]
    public void A_player_alone_gets_a_buddy_an_answer_and_a_game()
    {
        using var game = new Testgame { ResidentsSeekCompany = true }.GoHome();
        game.TapEach("Social", "Friend Requests", "Accept ", "Back");
        // Which resident asks is not known beforehand, so the name is read from the only buddy and
        // used from here on.
        string name = Assert.Single(State.gamebuddys).Value.name;
        game.TapEach($"{name}: You are game buddies now");
        game.SendMessage("Shall we play?");
        // The message is answered with an offer to play, which is what can be accepted here.
        game.PassUntil(() => game.CanTap("Accept"), 6);
        game.Tap("Accept");
        game.PassUntil(() => Scenemanager.onBoard && game.CanTap("Start"), 5);
        game.Tap("Start");

        game.PassUntil(() => State.board.gameStarted, 2);
        // The game must be with that same buddy and not with just anyone at the board.
        Assert.Contains(State.board.boardPlayers, player => player.name == name);
    }

    [AvaloniaFact]
    public void Requests_are_accepted_once_a_second_and_the_counters_follow()
    {
        using var game = Testgame.AtHome();
        // The first three residents ask; the test relies on their being Layla, Noor and Salma.
        game.World.Server.Residents.All.Take(3).ToList().ForEach(game.BeAskedBy);
        game.TapEach("Social", "Friend Requests", "Accept Layla", "Accept Noor");
        // The tap on Noor came too soon after the one on Layla and had no effect, so her card is
        // still there. It is accepted later, after Salma is declined.
        Assert.True(game.CanTap("Accept Noor"));
        game.TapEach("Decline Salma", "Accept Noor", "Back");

        var chat = Chatthreadsmanager.instance;
        // No request is left, there are two buddies, and each of them counts as one unread
        // conversation.
        Assert.Equal((0, 2, 2), (chat.totalFriendRequestCount, chat.gameBuddies, chat.myUnreadCount));
        Assert.Equal(["Layla", "Noor"], game.World.Server.Feature<Server.Buddies>().Of(game.Account).Select(buddy => buddy.Name));
    }

    [AvaloniaFact]
    public void A_refused_accept_is_said_and_its_card_returns()
    {
        using var game = Testgame.AtHome();
        game.BeAskedBy(game.World.Server.Residents.All[0]);
        // The server never gets the request and cannot answer by itself; the error below is the
        // only reply.
        game.World.Wire.Drop("acceptGameBuddy");
        game.TapEach("Social", "Friend Requests", "Accept Layla");
        game.Hear("acceptGameBuddyError", """{"message":"Too many buddies"}""").Pass(.2);

        Assert.True(game.Sees("Too many buddies") && game.CanTap("Accept Layla"));
        // The count must go back up along with the card.
        Assert.Equal(1, Chatthreadsmanager.instance.totalFriendRequestCount);
    }

    [AvaloniaFact]
    public void A_request_that_is_accepted_after_the_game_brings_the_buddy_to_the_open_list()
    {
        using var game = Testgame.AtHome();
        // The list is open before the event arrives, so Kim can appear only if the open page is
        // updated.
        game.TapEach("Social", "Game buddies");
        game.Hear("gameBuddyAccepted", """{"inviteeId":"u7","buddyName":"Kim","image":""}""").Pass(.2);

        Assert.True(game.CanTap("Write to Kim"));
    }

    [AvaloniaFact]
    public void A_card_shows_where_the_buddy_is_while_the_list_is_fetched_only_every_five_minutes()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar");
        // Counts the profile requests that ask for friends, over everything sent since the start.
        int Fetches() => game.World.Wire.Received("sendProfile").Count(request => request.NeedText("fields").EndsWith("friends"));
        game.TapEach("Social", "Game buddies");
        Assert.True(game.Sees("LOBBY"));
        omar.Seek();
        game.PassUntil(() => game.Sees("PLAYING"));
        // The board is closed before Omar disconnects, so neither of the two states may remain on
        // his card.
        game.World.Server.Boards.Of(omar.Account)!.Close();
        omar.Cut();
        game.Pass(.3);
        Assert.False(game.Sees("LOBBY") || game.Sees("PLAYING"));

        game.TapEach("Home", "Social", "Home");
        // Three changes of state and a second visit to the page have cost no further fetch.
        Assert.Equal(1, Fetches());
        // 300 seconds are the five minutes after which opening the page fetches again.
        game.Pass(300);
        game.TapEach("Social");
        Assert.Equal(2, Fetches());
    }

    /// <summary>Capitals are here, in the order in which they became buddies.</summary>
    [AvaloniaTheory]
    [InlineData("a b C", "C b a")]
    [InlineData("A b C", "A C b")]
    [InlineData("a B c D", "B D c a")]
    public void Whoever_is_here_changes_places_with_the_first_who_is_not(string buddies, string shown)
    {
        using var game = Testgame.AtHome();
        var entries = buddies.Split(' ').Select(name =>
            $$"""{"_id":"{{name}}","name":"{{name}}","isOnline":{{(char.IsUpper(name[0]) ? "true" : "false")}}}""");
        game.TapEach("Social", "Game buddies");
        game.Hear("profileSent", $$$"""{"friends":{"gameBuddies":[{{{string.Join(',', entries)}}}]}}""");

        const string Key = "Write to ";
        // The names are read from the buttons in the order in which the page lists them.
        Assert.Equal(shown, string.Join(' ', game.Names().Where(name => name.StartsWith(Key)).Select(name => name[Key.Length..])));
    }

    [AvaloniaFact]
    public void A_buddy_who_comes_online_can_be_challenged_and_the_next_private_board_is_for_nobody()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar");
        omar.Cut();
        game.Pass(61);
        omar.Connect();
        game.PassUntil(() => game.Sees("OMAR"), 1);
        // The challenge is opened and closed again before a private board is made in the ordinary
        // way.
        game.TapEach("Challenge", "Close", "Private", "Start");
        game.PassUntil(() => Scenemanager.onBoard);
        // Omar must not be invited, or the dropped challenge would still cling to the new board.
        Assert.Empty(omar.All("invitationSent"));

        game.Pass(.5);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby && game.CanTap("Social"));
        game.TapEach("Social", "Game buddies", "Invite Omar", "Start");
        // The counterpart: a buddy who is invited from the list does get the invitation, with this
        // player as its sender.
        Assert.Equal(game.Account.Id, omar.Last("invitationSent")["inviter"].Text);
    }

    /// <summary>
    /// Each row is a different unfinished step that is open when the challenge arrives.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("a code is typed")]
    [InlineData("an offer waits")]
    [InlineData("the VIP rooms are open")]
    public void A_challenge_takes_the_place_of_what_was_being_set_up(string what)
    {
        using var game = new Testgame().GoHomeWithAds(start: "twopropsonead");
        var omar = game.Buddy("Omar");
        omar.Cut();
        // Omar leaves before the step is set up and returns after it, so the notice with the
        // challenge appears over the open step.
        game.Pass(61);
        if (what == "a code is typed")
            game.TapEach("Team Up", "Join a team");
        else if (what == "an offer waits")
            game.SetUp().TapEach("Start");
        else
            game.OpenVipRooms();
        omar.Connect();
        game.PassUntil(() => game.Sees("OMAR"), 1);
        game.TapEach("Challenge");

        // The challenge must show its own page, ready to start and without a stake.
        Assert.True(game.CanTap("Start") && game.Sees("Just for fun"));
        game.TapEach("Close");
        // Closing leads back to the home page, not to the interrupted step, and no board was asked
        // for along the way.
        Assert.True(game.CanTap("2 Players") && !game.World.Wire.Received("createPrivateBoard").Any());
    }

    [AvaloniaFact]
    public void A_removed_buddy_takes_the_conversation_along_even_if_the_line_breaks()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "hello");
        // The connection breaks at the very request that removes the buddy, so it must still take
        // effect once the line is back.
        game.World.Wire.CutAt("removeGameBuddy");
        game.TapEach("Social", "Game buddies", "Remove Omar");
        Assert.True(game.Sees("Are you sure you want to remove Omar from your GameBuddy?"));
        game.TapEach("Yes");
        // Time for the client to connect again and finish the removal.
        game.Pass(3);

        Assert.Empty(State.gamebuddys);
        Assert.Equal(2, Chatthreadsmanager.instance.modles.Count);
        // Asked from Omar's side, because the friendship has to end for both.
        Assert.Empty(game.World.Server.Feature<Server.Buddies>().Of(omar));
    }
}
