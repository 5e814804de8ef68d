/*
 * Checks the time between taking a seat on a private board and its first turn: joining, leaving,
 * inviting, starting, losing the line, and what happens to the bet meanwhile. Apart from the count
 * of players for a start, a test builds its own Testgame, acts by taps on the client or by
 * messages of scripted players, and makes mishaps by dropping or delaying messages on the wire.
 * Results show only after time has passed, so Pass or PassUntil stands between most actions and
 * their assertions. Coins are often compared twice, in the client's Wallet and in the server's
 * Account, because the two are kept apart and can disagree.
 */
using Rules;

namespace Game.Tests;

/// <summary>A private board before its start stays true through comings, goings and lost lines.</summary>
public sealed class WaitingRoomTests
{
    /// <summary>
    /// The balance before any bet. Coin assertions are written as differences from it, so it has to
    /// match what the account of a new Testgame holds.
    /// </summary>
    const long Start = 25_000;

    [AvaloniaFact]
    public void Seats_fill_and_empty_and_the_game_starts_with_the_bet_taken_once()
    {
        using var game = Testgame.AtHome().Host("Blitz");
        int bet = game.ServerBoard.Terms.Bet;
        Assert.True(game.Sees($"{game.ServerBoard.Code}") && game.Sees("Mode: BLITZ"));
        Assert.False(game.CanTap("Start"));

        var first = game.Admit("Abdulrahman");
        // OtherNames lists seats 1, 2 and 3. The first guest gets seat 2, so the name stands in
        // the middle; the next gets seat 1 and stays there when seat 2 falls empty.
        Assert.Equal(["Invite", "Abdulrahman", "Invite"], OtherNames(game));
        game.Admit("Mohammed");
        first.Emit("leaveBoard");
        game.Pass(.5);
        Assert.Equal(["Mohammed", "Invite", "Invite"], OtherNames(game));

        game.Tap("Start");
        game.PassUntil(() => game.CanTap("Roll the dice"), 3);
        // Assert.Single also fails if the tap sent the message twice, which a look at the started
        // game would not reveal.
        Assert.Equal("""{"startGame":""}""", Assert.Single(game.World.Wire.Received("startGame")).Json);
        Assert.False(game.Sees("Invite") || game.Sees("Copy the code"));
        Assert.Equal((Start - bet, Start - bet), (Wallet.coins, game.Account.Coins));
    }

    /// <summary>The seats are given in the order 0, 2, 1, 3, and two play on 0 and 2.</summary>
    [AvaloniaFact]
    public void Where_a_guest_has_left_the_player_moves_up_and_no_stranger_comes()
    {
        using var game = Testgame.AtHome();
        var (host, first) = (game.World.Join(), game.World.Join());
        string link = game.LinkToBoardOf(host, bet: 0);
        game.ServerBoard = game.World.Server.Boards.Of(host.Account)!;
        game.OtherSays(first, "joinPrivateBoard", $$"""{"code":{{game.ServerBoard.Code}}}""");
        game.OpenLink(link).PassUntil(() => Scenemanager.onBoard, 4);
        // Host and first guest hold seats 0 and 2, so the player gets 1. Once the guest has gone
        // and the host starts, two must play on 0 and 2, and the client has to follow the server
        // from seat 1 to seat 2.
        Assert.Equal(1, game.Board.ownSeat);

        game.OtherSays(first, "leaveBoard");
        game.OtherSays(host, "startGame");
        game.PassUntil(() => State.board.gameStarted);

        Assert.Equal((2, 2), (game.ServerBoard.Players.Count, game.Board.ownSeat));
        Assert.False(game.Table.seat(2).isAbove);
        // A roll that reaches the server's hand proves that the new seat works for play and is not
        // merely drawn: the turn belongs to seat 2, and the server has to take the 5 from this
        // player.
        game.Arrange(new Turn(2), [[10], [], [30]]).Roll(5);
        game.PassUntil(() => game.ServerBoard.Turn.Hand.Last == 5, 2);
    }

    /// <summary>
    /// The expected text joins the player counts from 0 to 4 for which a start is allowed: "23"
    /// means two or three without teams, "4" means that teams need exactly four.
    /// </summary>
    [Theory]
    [InlineData(false, "23")]
    [InlineData(true, "4")]
    public void Start_needs_enough_players(bool isTeam, string counts) =>
        Assert.Equal(counts, string.Concat(Enumerable.Range(0, 5).Where(players => Uicontroller.startGameAtMax(players, isTeam))));

    [AvaloniaTheory]
    [InlineData(true, 2)]
    [InlineData(false, 8)]
    public void A_refused_or_lost_start_brings_the_panel_back(bool isRefused, double seconds)
    {
        using var game = Testgame.AtHome().Host();
        game.Admit("Omar");
        // The server never hears of the start, so the board cannot begin by itself. What remains
        // is either the error sent below, which brings the button back after about 2 seconds, or
        // silence, which the client gives up on after about 8.
        game.World.Wire.Drop("startGame", times: 1);

        game.Tap("Start");
        if (isRefused)
            game.World.Wire.Send("startGameError");

        Assert.InRange(game.PassUntil(() => game.CanTap("Start")), seconds - .2, seconds + .2);
    }

    [AvaloniaTheory]
    [InlineData("Private")]
    [InlineData("Team Up")]
    [InlineData("VIP rooms")]
    public void Who_only_listens_hears_the_code_for_the_friends_digit_by_digit(string way)
    {
        using var game = Testgame.AtHome();
        if (way == "VIP rooms")
            game.OpenVipRooms().HostVipRoom();
        else
            game.SetUp(way).TapEach("Start");
        game.Pass(1);
        // The type argument char makes Join treat the text as single characters, so 1234 becomes
        // "1 2 3 4"; without it the code would go in as one undivided string. A player who sits at
        // no board yet has the code of the team instead.
        Assert.True(game.CanTap($"Copy the code. {string.Join<char>(' ', $"{game.SeatedAt?.Code ?? State.board.teamCode}")}"));
    }

    [AvaloniaFact]
    public void The_bet_comes_back_once_and_goes_again_if_the_player_must_stay()
    {
        using var game = Testgame.AtHome().Host();
        // With the request lost, the server still has the player seated. The client gives the bet
        // back at once, and the error heard below must make it take the bet again, since the
        // player stays in the room.
        game.World.Wire.Drop("leaveBoard", times: 1);
        game.Tap("Leave the game");
        Assert.True(game.Sees("Are you sure you want to leave the game?"));

        game.Tap("Leave");
        Assert.Equal(Start, Wallet.coins);
        game.Hear("leaveBoardError", """{"message":"Not now"}""").Pass(.3);
        Assert.Equal(Start - Testgame.Bet, Wallet.coins);
        Assert.True(game.CanTap("Copy the code"));

        // No profile from the server can now correct the client, so the final balance shows
        // whether its own sum is right after the bet has come back, gone and come back again.
        game.World.Wire.Drop("profileSent");
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby, 2);
        Assert.Equal((Start, Start), (Wallet.coins, game.Account.Coins));
    }

    [AvaloniaFact]
    public void A_server_that_takes_the_bet_only_at_the_start_does_not_make_it_come_back_twice()
    {
        using var game = Testgame.AtHome().Host();

        // This profile reports the full balance while the player is seated, as if the bet had not
        // been taken yet. Leaving must then add nothing, or the wallet would show Start plus the
        // bet. Three dollar signs are needed because the JSON closes with two braces right after a
        // value.
        game.Hear("profileSent", $$$"""{"id":"{{{game.Account.Id}}}","assets":{"coins":{{{Start}}}}}""");
        game.World.Wire.Drop("profileSent");
        game.Leave();

        Assert.Equal(Start, Wallet.coins);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Coins_that_arrive_in_the_room_are_shown_even_if_they_are_as_many_as_the_bet(bool namesStake)
    {
        using var game = Testgame.AtHome().Host();
        if (!namesStake)
            game.Hear("profileSent", $$$"""{"id":"{{{game.Account.Id}}}","assets":{"coins":{{{Start}}}}}""");

        // A gift as large as the bet is the hard case: Start - Bet + Bet is Start again, which
        // looks just like a returned bet. If the client mistook it for one, the balance after
        // leaving would miss Start + Bet.
        game.World.Server.Wallets.Book(game.Account, "gift", give: [Server.Reward.Coins(Testgame.Bet)]);
        if (namesStake)
            State.requestOwnProfile();
        else
            game.Hear("profileSent", $$$"""{"id":"{{{game.Account.Id}}}","assets":{"coins":{{{Start + Testgame.Bet}}}}}""");
        game.Pass(.5);
        Assert.Equal(Start, Wallet.coins);

        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby, 2);
        Assert.Equal((Start + Testgame.Bet, Start + Testgame.Bet), (Wallet.coins, game.Account.Coins));
    }

    [AvaloniaFact]
    public void A_friend_who_comes_late_becomes_the_partner_in_place_of_a_resident_and_the_team_is_paid()
    {
        using var game = Testgame.AtHome().Host(inTeams: true);
        // Residents must have filled the teams first, otherwise the friend would take an empty
        // seat and the replacement would go untested.
        game.PassUntil(() => game.Sees("Both teams are ready."));

        var friend = game.Admit("Zubaida");
        Assert.Equal(("Zubaida", "A"), (game.Table.seat(2).name, game.Table.seat(2).team));
        game.Tap("Start");
        game.PassUntil(() => game.CanTap("Roll the dice"), 3);
        game.Pass(6);
        game.Finish();

        Assert.True(game.Sees("Team A Won"));
        // The winners' stake is gone and twice the stake comes back: Start - Bet + 2 * Bet. The
        // partner's account is checked too, because the prize goes to both seats of the team.
        Assert.All([Wallet.coins, game.Account.Coins, friend.Account.Coins], coins => Assert.Equal(Start + Testgame.Bet, coins));
        Assert.Equal((1, 1), (Wallet.teamWon, Wallet.privateWon));
    }

    [AvaloniaFact]
    public void When_the_host_leaves_the_guest_keeps_the_room_and_may_start()
    {
        using var game = Testgame.AtHome();
        var host = HostWho(game, invites: "");
        Lobby.lobby.joinPrivateBoard(host.Last("privateBoardCreated").NeedInt("code"));
        game.PassUntil(() => Scenemanager.onBoard && game.CanTap("Start"));

        host.Emit("leaveBoard");
        game.Pass(.5);
        // Two things are checked at once: the host's seat is free, and one player alone cannot
        // start. Omar's arrival makes two again, and the tap on Start then comes from someone who
        // did not open the board.
        Assert.True(game.Table.seat(0).isEmpty && !game.CanTap("Start"));
        game.Admit("Omar");
        game.Tap("Start");

        game.PassUntil(() => game.Board.isRunning, 2);
        Assert.Equal(Start - Testgame.Bet, Wallet.coins);
    }

    [AvaloniaTheory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Who_came_while_the_player_was_away_is_there_afterwards(bool inTeams, bool programWasEnded)
    {
        using var game = Testgame.AtHome().Host(inTeams: inTeams);
        game.World.Wire.IsOffline = true;
        if (programWasEnded)
            game.Kill();
        // The guest sits down on the server while the client is offline or ended, so the client
        // has to learn of him from the state it gets on its return, not from the news of his
        // coming.
        var guest = game.Admit("Omar");

        game.World.Wire.IsOffline = false;
        if (programWasEnded)
            game.Launch();
        game.PassUntil(() => Scenemanager.onBoard && game.Sees("Omar") && game.CanTap("Copy the code"));
        game.Pass(1);
        Assert.True(game.Sees($"{game.ServerBoard.Code}"));

        game.Admit("Lina");
        if (inTeams)
            game.Admit("Sami");
        guest.Emit("startGame");
        game.PassUntil(() => game.CanTap("Roll the dice"), 3);
        Assert.Equal(Start - Testgame.Bet, Wallet.coins);
    }

    [AvaloniaFact]
    public void An_invited_buddy_takes_a_seat_and_nobody_is_asked_twice_in_five_seconds()
    {
        using var game = Testgame.AtHome().BefriendResidents(4).Host();
        // The first invitation is lost, so Layla stays away and her button can be watched through
        // the whole wait. Noor's button stays usable, which shows that the wait counts for one
        // buddy and not for the list.
        game.World.Wire.Drop("challengeFriend", times: 1);
        game.Tap("Invite");
        game.PassUntil(() => game.Sees("4/4 ONLINE"), 1);

        game.Tap("Invite Layla");
        Assert.True(game.CanTap("Invite Noor"));
        Assert.InRange(game.PassUntil(() => game.CanTap("Invite Layla")), 4.8, 5.1);
        game.Tap("Invite Layla");
        game.Pass(6);

        Assert.Equal("Layla", game.Table.seat(2).name);
        // Six seconds have passed since the second tap, longer than the five-second wait, so the
        // button is now off for another reason: Layla is seated.
        Assert.False(game.CanTap("Invite Layla"));
    }

    [AvaloniaFact]
    public void Buddies_can_invite_each_other_and_strangers_cannot()
    {
        using var game = Testgame.AtHome();
        HostWho(game, invites: game.Account.Id);
        // Looks at the wire as well as the screen: the server must not even send a stranger's
        // invitation, rather than leave it to the client to hide it.
        Assert.Empty(game.World.Wire.Sent("invitationSent"));
        Assert.False(game.Sees("Accept"));

        var friend = game.Buddy("Omar");
        HostWho(game, invites: game.Account.Id, friend);

        Assert.True(game.Sees("OMAR") && game.Sees("invited you to join private game. (Blitz)") && game.Sees("Entry: 500"));
        game.Tap("Accept");
        game.PassUntil(() => Scenemanager.onBoard && game.CanTap("Start"), 5);
        Assert.Equal("Omar", game.Table.seat(0).name);
    }

    [AvaloniaFact]
    public void An_invitation_leads_out_of_the_vip_list_but_not_out_of_a_vip_seat()
    {
        using var game = Testgame.AtHome();
        var friend = game.Buddy("Omar");

        HostWho(game.OpenVipRooms().HostVipRoom("4 Players"), invites: game.Account.Id, friend);
        Assert.False(game.Sees("Accept"));
        game.Tap("Back");
        game.Pass(.4);
        game.Tap("Leave");
        game.Pass(.5);

        // The friend's board is still open, so the same board can invite again once the player has
        // left the VIP seat. That isVip is false at the end proves that the player landed there
        // and not in another VIP room.
        game.OtherSays(friend, "challengeFriend", $$"""{"inviteeId":"{{game.Account.Id}}"}""");
        game.Tap("Accept");
        game.PassUntil(() => Scenemanager.onBoard && game.CanTap("Start"), 4);
        Assert.False(State.board.isVip);
    }

    [AvaloniaFact]
    public void An_invitation_shows_in_the_lobby_that_has_waited_out_a_maintenance()
    {
        // A lobby is built anew after a maintenance, unless the remote values that it still waits for call that off.
        using var game = Testgame.AtHome();
        game.World.Wire.DelayAnswer("/remoteConfig.json", 10);
        Scenemanager.load(Scene.lobby);
        game.Pass(.5);
        var lobby = Main.main_;
        var oldConnection = Connection;
        game.World.Server.Commands.BeginMaintenance("Back soon");
        game.PassUntil(() => Connection != oldConnection, 1);
        game.World.Server.Commands.EndMaintenance();
        game.World.Wire.Answer("/remoteConfig.json", 200, """{"maintenance":"no"}""");
        game.PassUntil(() => Connection.isAuthenticated && game.CanTap("2 Players"), 20);
        // Guards the premise of the test: if the lobby had been rebuilt, the invitation below
        // would merely be shown by a fresh one.
        Assert.Same(lobby, Main.main_);
        var friend = game.Buddy("Omar");

        HostWho(game, invites: game.Account.Id, friend);

        game.Tap("Accept");
        game.PassUntil(() => Scenemanager.onBoard, 4);
    }

    static IEnumerable<string> OtherNames(Testgame game) => Enumerable.Range(1, 3).Select(seat => game.Table.seat(seat).name);

    /// <summary>
    /// Lets another player open a board and name the invitee in the same message; a new stranger
    /// does it unless a host is given. The stake of 500 is written out here, while a test that
    /// joins such a board compares with Testgame.Bet, so the two must stay equal. The last second
    /// gives the answer and the invitation time to arrive.
    /// </summary>
    static ScriptedPlayer HostWho(Testgame game, string invites, ScriptedPlayer? host = null)
    {
        host ??= game.World.Join();
        game.Pass(.2);
        host.Emit("createPrivateBoard", $$"""{"modeType":"arrow","betAmount":500,"inviteeId":"{{invites}}"}""");
        game.Pass(1);
        return host;
    }

    [AvaloniaFact]
    public void A_sleep_closes_the_list_of_invitations()
    {
        using var game = Testgame.AtHome().Host();
        game.TapEach("Invite");
        // The list covers the text about the code, so the text serves as the sign for whether the
        // list is open.
        Assert.False(game.Sees("Friends join with this code."));

        game.Sleep(6);
        game.Pass(3);

        Assert.True(game.Sees("Friends join with this code."));
    }
}
