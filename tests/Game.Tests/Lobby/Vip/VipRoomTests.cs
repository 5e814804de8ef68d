/*
 * Plays through the life of a VIP room, from hosting or joining over the countdown to the started
 * game or the returned bet. Testgame drives the real client against a simulated server, where
 * OtherHostsVipRoom and OtherJoinsVipRoom add other players and OtherSays sends requests in their
 * name. World.Wire sits between the two and can drop, delay, double or hold messages. The tests
 * then compare what the client shows with what the server knows, above all the seat and the coins.
 * Faults on the wire have to be set up before the action whose messages they are to hit.
 */
using Avalonia.Input;

namespace Game.Tests;

public class VipRoomTests
{
    /// <summary>
    /// The coins a player starts with. A test expects Purse when the bet came back and Purse - Bet,
    /// which is 20,000, when the game has taken it once.
    /// </summary>
    const int Purse = 25_000;
    const int Bet = 5_000;
    const string CountingDown = "Ready to Start in (";

    static VipwaitingView Room => Viproomsuimanager.instance!.view.viproomWaitingStatepanel;

    /// <summary>
    /// The ids in the order of the places. OfType drops the nulls of empty places, so a gap does
    /// not show here.
    /// </summary>
    static IEnumerable<string> Seated => Room.playersParents.Select(place => place.seat.player?._id).OfType<string>();

    /// <summary>
    /// The test adds no guest: somebody must turn up by themselves within six seconds, and then the
    /// countdown takes its ten. Both ways out of the finished game must lead to the VIP rooms and
    /// not to the usual set-up panel, but only Play again brings a Start button with it.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Home")]
    [InlineData("Play again")]
    public void A_lone_host_gets_company_plays_and_comes_back_to_the_rooms(string key)
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom(mode: "Blitz");
        Assert.True(game.Sees("Mode:Blitz") && game.Sees($"Room Id:{game.SeatedAt!.Code}"));
        game.PassUntil(() => game.Sees("Ready to Start in (10) secs"), 6);
        Assert.InRange(game.PassUntil(() => Scenemanager.onBoard), 9.8, 10.4);
        game.Pass(7);
        Assert.Equal(("arrow", Bet, true, Purse - Bet), (State.board.modeType, State.board.currentBestAmount, game.Board.isRunning, Wallet.coins));
        Assert.Single(game.World.Wire.Received("leaveVipBoardsSection"));

        // Finish needs to work on the VIP room's board, so the board on the server is handed over
        // first.
        game.ServerBoard = game.SeatedAt!;
        game.Finish().PassUntil(() => game.CanTap(key));
        game.Tap(key);
        game.Pass(2);
        Assert.Equal((true, false), (Viproomsuimanager.instance!.isOpen, Gametypehandler.handler!.isOpen));
        Assert.Equal(key == "Play again", game.CanTap("Start"));
        if (key == "Home")
            return;
        game.Tap("Start");
        game.Pass(.4);
        // The new room must have the terms of the old one: Blitz, the same bet, two seats, private
        // and VIP.
        Assert.Equal(new(Rules.Mode.Arrow, Bet, 2, IsPrivate: true, IsVip: true), game.SeatedAt!.Terms);
    }

    /// <summary>
    /// Two seats are full with host and guest, so the countdown is running when the seat is lost,
    /// and the tap on Back comes before the news. Messages to the client arrive twice from then on,
    /// yet the purse must end at exactly 25,000.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("leaveBoard", "The room has been disbanded")]
    [InlineData("ejectVipBoardMember", "You have been removed from the room!")]
    public void A_guest_who_loses_the_seat_is_told_and_has_the_bet_back(string deed, string notice)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (host, room) = game.OtherHostsVipRoom(seats: 2);
        game.JoinVipRoom(room.Code).Tap("Back");
        game.World.Wire.Double(null, Way.ToClient);
        game.OtherSays(host, deed, $$"""{"boardMemberId":"{{game.Account.Id}}"}""");
        Assert.True(game.Sees(notice) && game.CanTap("Host a room"));
        // Twelve seconds outlast the ten of the countdown, so a countdown left running would have
        // opened the board by now.
        game.Pass(12);
        Assert.Equal((true, Purse, Purse), (Scenemanager.inLobby, Wallet.coins, game.Account.Coins));
    }

    /// <summary>
    /// The one message that tells of the end is lost, so the client has to find out in another way.
    /// The wait with its limit of six seconds is the check.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("leaveBoard", "vipBoardDeleted")]
    [InlineData("ejectVipBoardMember", "vipMemberEjected")]
    public void A_guest_does_not_wait_on_in_a_room_whose_end_was_not_heard(string deed, string lost)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (host, room) = game.OtherHostsVipRoom();
        game.JoinVipRoom(room.Code).World.Wire.Drop(lost);
        game.OtherSays(host, deed, $$"""{"boardMemberId":"{{game.Account.Id}}"}""");
        game.PassUntil(() => game.CanTap("Host a room"), 6);
    }

    /// <summary>
    /// Each message about a board or player carries a foreign id, and the two errors come without a
    /// request of this player. The userLeft names place 0, which is the host's own, so the id has
    /// to decide and not the place.
    /// </summary>
    [AvaloniaFact]
    public void News_of_other_boards_and_players_leaves_the_own_room_alone()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom();
        var (_, other) = game.OtherHostsVipRoom();
        game.Hear("vipBoardDeleted", $$"""{"boardId":"{{other.Id}}"}""").Hear("vipMemberEjected", """{"_id":"somebody"}""");
        game.Hear("userLeft", """{"locationId":0,"_id":"somebody"}""").Hear("leaveBoardError").Hear("joinPrivateBoardError");
        game.Tap("Take a seat in room");
        game.Pass(.3);
        Assert.True(game.Sees("Already Joined this board!") && game.Sees("Room Id:"));
        Assert.DoesNotContain(Viproomsmanager.instance.modles, board => board._id == other.Id);
    }

    /// <summary>
    /// Seven and five seconds make twelve, more than the countdown lasts, so the first removal must
    /// have stopped it and returned the guest's bet. The second guest is tapped at 8.2 seconds, too
    /// late: neither Remove nor Escape may act, and the server has still received only the first
    /// removal.
    /// </summary>
    [AvaloniaFact]
    public void A_countdown_that_loses_a_player_stops_and_its_last_seconds_allow_neither_removing_nor_leaving()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom();
        var guest = game.OtherJoinsVipRoom(game.SeatedAt!);
        game.Pass(7);
        game.Tap("Remove");
        game.Pass(5);
        Assert.Equal((false, 1, Purse), (game.Sees(CountingDown), Seated.Count(), guest.Account.Coins));

        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.Pass(8.2);
        game.Tap("Remove");
        game.Pass(.7);
        game.Press(PhysicalKey.Escape);
        Assert.False(game.Sees("Leave"));
        game.PassUntil(() => Scenemanager.onBoard, 2);
        Assert.Single(game.World.Wire.Received("ejectVipBoardMember"));
    }

    /// <summary>
    /// The phrase is sent while the line swallows it without a sign. Only the cut makes the loss
    /// noticeable, and the line is mended before it so that the client can connect again.
    /// </summary>
    [AvaloniaFact]
    public void A_phrase_that_died_with_the_line_is_told()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom("4 Players");
        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.World.Wire.IsBlackHole = true;
        game.TapEach("Say something", "Hello!");
        game.World.Wire.Mend();
        game.World.Wire.Cut();

        game.PassUntil(() => game.Sees("Perhaps not sent: Hello!"), atMost: 5);
    }

    /// <summary>
    /// Alone the host cannot start, but with three of four seats taken the game opens at once,
    /// without a countdown and without the fourth player.
    /// </summary>
    [AvaloniaFact]
    public void The_host_of_four_seats_starts_with_three()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom("4 Players");
        Assert.False(game.CanTap("Start"));
        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard, 1);
        Assert.Equal([0, 1, 2], State.board.locationIds);
    }

    /// <summary>
    /// The limits tell the cases apart: with gameStarted heard the board opens within a second,
    /// without it the client has up to seven to learn of the start elsewhere. Two names in one row
    /// mean two drops, and the bet must be taken once in all cases.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("", 1)]
    [InlineData("vipBoardUpdated", 1)]
    [InlineData("gameStarted", 7)]
    [InlineData("vipBoardUpdated gameStarted", 7)]
    public void A_guest_reaches_the_started_game_whatever_is_lost(string lost, double seconds)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (host, room) = game.OtherHostsVipRoom();
        game.JoinVipRoom(room.Code);
        Array.ForEach(lost.Split(' '), name => game.World.Wire.Drop(name));
        game.OtherSays(host, "startGame");
        game.PassUntil(() => Scenemanager.onBoard, seconds);
        game.Pass(2);
        Assert.Equal((2, true, true), (game.Board.ownSeat, game.Board.isRunning, State.board.isVip));
        Assert.Equal(Purse - Bet, Wallet.coins);
    }

    [AvaloniaFact]
    public void A_start_that_arrives_together_with_the_end_of_its_game_opens_no_board()
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (host, room) = game.OtherHostsVipRoom();
        game.JoinVipRoom(room.Code);
        // The held messages are released in a single step, so the client learns of the start and
        // of its end with no time between them. They are run from a copy of the list and in the
        // order they came.
        var held = game.World.Wire.Hold(_ => true);
        game.OtherSays(host, "startGame");
        game.OtherSays(host, "leaveBoard", "{\"isSearch\":true}");
        game.World.Wire.Mend();
        game.Act(() => held.ToList().ForEach(arrive => arrive()));
        game.Pass(2);
        Assert.True(Scenemanager.inLobby && game.Sees("The others have left before the first roll. Your bet is back."));
    }

    /// <summary>
    /// The server starts right after the guest has joined, but the board may open only after the
    /// nine to ten seconds of the countdown.
    /// </summary>
    [AvaloniaFact]
    public void An_early_start_message_waits_for_the_countdown()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom();
        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.SeatedAt!.Start();
        Assert.InRange(game.PassUntil(() => Scenemanager.onBoard), 9, 10);
    }

    /// <summary>
    /// A delay of seven seconds still fits into the nine that pass, so late messages must end like
    /// prompt ones. When the request is lost the server never seated the host, and Start must be
    /// offered again. When only the answer is lost the host does have a seat, and the client has to
    /// discover it.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("privateBoardCreated", Way.ToClient, false)]
    [InlineData("createPrivateBoard", Way.ToServer, false)]
    [InlineData("privateBoardCreated", Way.ToClient, true)]
    [InlineData("createPrivateBoard", Way.ToServer, true)]
    public void A_late_or_lost_answer_leaves_the_host_where_the_server_has_them(string name, Way way, bool isLost)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        game.OtherHostsVipRoom();
        if (isLost)
            game.World.Wire.Drop(name, way);
        else
            game.World.Wire.Reorder(name, 7, way);
        game.HostVipRoom().Pass(9);
        bool isSeated = !isLost || way == Way.ToClient;
        Assert.Equal((isSeated, isSeated, !isSeated), (game.SeatedAt is not null, game.Sees("Room Id:"), game.CanTap("Start")));
        Assert.Equal(isSeated, Viproomsmanager.instance.isCreatedVipPrivateBoard);
    }

    /// <summary>
    /// The leave request must go out once, with the own place 2. The room itself lives on, so the
    /// guest sees no word of disbanding, gets the bet back and finds the room in the list again.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("")]
    [InlineData("userLeft")]
    public void Leaving_asks_first_and_ends_the_room_even_if_the_answer_is_lost(string lost)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (_, room) = game.OtherHostsVipRoom();
        game.JoinVipRoom(room.Code).World.Wire.Drop(lost);
        game.Press(PhysicalKey.Escape);
        game.Pass(.35);
        game.Tap("Leave");
        game.PassUntil(() => game.CanTap("Host a room"), 6);
        Assert.Equal(2, Assert.Single(game.World.Wire.Received("leaveBoard"))["locationId"].Int);
        Assert.Equal((false, Purse), (game.Sees("disbanded"), game.Account.Coins));
        Assert.Contains(Viproomsmanager.instance.modles, board => board._id == room.Id);
    }

    /// <summary>
    /// The newcomer joins while the player is offline, so the room cannot be rebuilt from what the
    /// client remembers. A further foreign room stands by, which must not be taken for the own one.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void The_room_is_rebuilt_after_a_kill_or_a_reconnect_with_who_came_meanwhile(bool isHost, bool isKilled)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (other, board) = game.OtherHostsVipRoom();
        game.OtherHostsVipRoom();
        var room = (isHost ? game.HostVipRoom("4 Players") : game.JoinVipRoom(board.Code)).SeatedAt!;
        if (isKilled)
            game.Kill();
        game.World.Wire.IsOffline = true;
        var newcomer = game.OtherJoinsVipRoom(room);
        game.World.Wire.IsOffline = false;
        if (isKilled)
            game.Launch();
        game.Pass(8);

        Assert.Equal(isHost ? [game.Account.Id, newcomer.Id] : [other.Id, game.Account.Id, newcomer.Id], Seated);
        // Both may talk, but removing players stays with the host even after the rebuild.
        Assert.Equal((true, isHost), (game.CanTap("Say something"), game.CanTap("Remove")));
        if (isHost)
            game.Tap("Start");
        else
            game.OtherSays(other, "startGame");
        game.PassUntil(() => Scenemanager.onBoard, 1);
        game.Pass(2);
        Assert.Equal((Purse - Bet, Purse - Bet), (Wallet.coins, game.Account.Coins));
    }

    /// <summary>
    /// The outcome was never announced to the guest, who has ten seconds after coming back online
    /// to learn it. The purse is compared with the server's account and not with a fixed sum,
    /// because the two deeds need not leave the same coins.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("leaveBoard")]
    [InlineData("startGame")]
    public void A_guest_who_was_away_learns_what_became_of_the_room(string deed)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        var (host, room) = game.OtherHostsVipRoom();
        game.JoinVipRoom(room.Code).World.Wire.IsOffline = true;
        game.OtherSays(host, deed);
        game.World.Wire.IsOffline = false;
        game.PassUntil(() => deed == "startGame" ? Scenemanager.onBoard : game.Sees("The room has been disbanded"), 10);
        game.Pass(2);
        Assert.Equal(game.Account.Coins, Wallet.coins);
    }

    /// <summary>
    /// After nine seconds the company has come and the countdown is under way. The restart may
    /// delay the game, but the bet must be taken once on both sides.
    /// </summary>
    [AvaloniaFact]
    public void A_countdown_that_a_restart_of_the_server_breaks_still_ends_in_the_game()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom();
        game.Pass(9);
        game.World.Restart();
        game.PassUntil(() => Scenemanager.onBoard, 20);
        game.Pass(2);
        Assert.Equal((true, Purse - Bet, Purse - Bet), (game.Board.isRunning, Wallet.coins, game.Account.Coins));
    }

    /// <summary>
    /// The wait ends in the lobby with a full purse on both sides. Hosting once more proves that no
    /// trace of the old seat blocks a new room.
    /// </summary>
    [AvaloniaFact]
    public void Maintenance_ends_the_wait_with_the_bet_back_and_the_rooms_work_afterwards()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom();
        game.World.Server.Commands.BeginMaintenance();
        game.Pass(3);
        game.World.Server.Commands.EndMaintenance();
        game.PassUntil(() => game.CanTap("2 Players"), 90);
        Assert.Equal((Purse, Purse), (Wallet.coins, game.Account.Coins));
        Assert.True(game.OpenVipRooms().CanTap("Take a seat in room") && game.HostVipRoom().Sees("Room Id:"));
    }

    /// <summary>
    /// The first part checks who speaks where: the host is place 0. In the second part the second
    /// player leaves, and the third one's phrase is expected at index 1, so the places close up and
    /// cannot be looked up by the sender's location number. The earlier phrases must be gone by
    /// then.
    /// </summary>
    [AvaloniaFact]
    public void A_phrase_stands_over_its_speaker_for_a_moment_also_beside_a_gap()
    {
        using var game = Testgame.AtHome().OpenVipRooms().HostVipRoom("4 Players");
        var (second, third) = (game.OtherJoinsVipRoom(game.SeatedAt!), game.OtherJoinsVipRoom(game.SeatedAt!));
        game.OtherSays(second, "sendMessage", """{"message":"Go!"}""");
        game.Tap("Say something");
        game.Tap("Hello!");
        Assert.Equal(["Hello!", "Go!", null, null], Bubbles());
        Assert.Equal(0, third.Last("messageSent")["senderLocationId"].Int);

        game.OtherJoinsVipRoom(game.SeatedAt!);
        game.OtherSays(second, "leaveBoard");
        game.Pass(1);
        game.OtherSays(third, "sendMessage", """{"message":"Bye!"}""");
        Assert.Equal([null, "Bye!", null, null], Bubbles());

        static IEnumerable<string?> Bubbles() =>
            Room.playersParents.Select(place => place.chatBubble.IsVisible ? place.bubbleText.Text : null);
    }

    /// <summary>
    /// The open question promises the bet back, but the server starts the game before the answer.
    /// As the board still waits for the countdown, the guest can ask again and must now read that
    /// it is too late.
    /// </summary>
    [AvaloniaFact]
    public void A_start_during_the_countdown_takes_back_the_promise_of_the_bet()
    {
        using var game = Testgame.AtHome();
        var (_, room) = game.OpenVipRooms().OtherHostsVipRoom(seats: 2);
        game.JoinVipRoom(room.Code).TapEach("Back");
        Assert.True(game.Sees("You get your bet back."));

        room.Start();
        game.Pass(.5);
        game.TapEach("Back");

        Assert.True(game.Sees("The game began before you could leave.") && !game.Sees("You get your bet back."));
    }
}
