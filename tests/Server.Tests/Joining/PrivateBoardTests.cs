/*
 * Plays out how friends share a private board by its code: who gets which seat, when the game
 * starts, what happens if somebody leaves, is refused or loses the line, and when residents step
 * in. Scripted players send events to the server of a test world, and the tests compare the events
 * heard, the board and the coins. Except for the invitation test, each begins with Room, where the
 * first person opens a board and the others join in order, so an index in the list also tells who
 * came when.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public sealed class PrivateBoardTests : BoardTests
{
    /// <summary>
    /// Nobody sends startGame: the fourth arrival alone brings the start within 4 seconds. The host
    /// gets one boardTotalPlayers for each guest, the last guest just the one for their own
    /// arrival.
    /// </summary>
    [Fact]
    public void Friends_arrive_one_by_one_and_the_fourth_starts_the_game()
    {
        var people = Room(4);
        Assert.Equal([2, 3, 4], people[0].All("boardTotalPlayers").Select(seating => seating["players"].Items.Count));
        Assert.Equal([2, 1, 3], people[1..].Select(guest => guest.Last("boardJoined").NeedInt("locationId")));
        PassUntil(people[3], "gameStarted", limit: 4);
        Assert.Equal("boardJoined boardTotalPlayers gameStarted", Names(people[3]));
    }

    /// <summary>
    /// The start of a full board comes with a delay, and a departure in that time has to call it
    /// off. Thirty seconds, far more than a full board needs, bring the host no gameStarted, and
    /// the leaver has the bet back.
    /// </summary>
    [Fact]
    public void A_full_board_that_loses_a_player_does_not_start()
    {
        var people = Room(4);
        // Drops what the host heard while the room filled, so that the comparison covers only the
        // departure and what follows it.
        people[0].Forget();
        people[3].Emit("leaveBoard");
        World.Pass(30);
        Assert.Equal(("userLeft boardTotalPlayers", Purse), (Names(people[0]), people[3].Account.Coins));
    }

    /// <summary>
    /// A host alone and a team board one short of four are both refused. Two are enough for a plain
    /// board, as other tests here start one that way.
    /// </summary>
    [Theory]
    [InlineData("createPrivateBoard", 1)]
    [InlineData("createPrivateTeamBoard", 3)]
    public void Too_few_players_cannot_start(string create, int count)
    {
        var host = Room(count, create)[0];
        host.Emit("startGame");
        Assert.Equal(("startGameError", false), (host.Heard[^1].Name, BoardOf(host).IsStarted));
    }

    /// <summary>
    /// Any guest may start once the host is gone. These clients do not follow a change of seat, so
    /// the guests stay where they are and a resident takes the empty first place, which gives
    /// false, true, true. The host left before the start, gets the bet back and hears nothing after
    /// userLeft.
    /// </summary>
    [Fact]
    public void The_guests_play_without_a_host_who_left_and_a_resident_closes_the_gap()
    {
        var people = Room(3);
        people[0].Emit("leaveBoard");
        people[2].Emit("startGame");
        Assert.Equal([false, true, true], BoardOf(people[1]).Players.Select(player => player.IsPerson));
        Assert.Equal((Purse, "userLeft"), (people[0].Account.Coins, people[0].Heard[^1].Name));
    }

    /// <summary>The seats are given in the order 0, 2, 1, 3, and clients show two players only on 0 and 2.</summary>
    [Theory]
    [InlineData(3, 0, new[] { 0, 2 })]
    [InlineData(3, 1, new[] { 0, 2 })]
    [InlineData(4, 1, new[] { 0, 1, 2 })]
    [InlineData(4, 0, new[] { 0, 1, 2 })]
    public void Guests_whose_clients_follow_close_up_where_somebody_has_left(int count, int leaver, int[] seats)
    {
        var people = Room(count, follow: true);
        people[leaver].Emit("leaveBoard");
        // Only those who stay are kept, so people[0] is now the host or, if the host left, the
        // first guest.
        people = [.. people.Where((_, place) => place != leaver)];

        people[0].Emit("startGame");
        World.Pass(30);

        // With the gap closed there is no place for a resident. For example, four people sit on 0,
        // 2, 1 and 3; if the second leaves, those on 0, 1 and 3 end up on 0, 1 and 2.
        Assert.All(BoardOf(people[0]).Players, player => Assert.True(player.IsPerson));
        Assert.Equal(seats, BoardOf(people[0]).Players.Select(player => player.Seat));
        Assert.All(people, person => Assert.Equal(Purse - Bet, person.Account.Coins));
    }

    /// <summary>
    /// The guest on seat 1 is away while the gap on seat 2 is closed, and connects only after the
    /// start. So the board must know without asking that this client follows its seat, even after a
    /// restart, and the state sent on the return must name seat 2.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_guest_whose_line_is_down_at_the_start_moves_up_too(bool isServerStartedAnew)
    {
        var people = Room(3, follow: true);
        people[1].Emit("leaveBoard");
        people[2].Cut();
        if (isServerStartedAnew)
            World.Restart();

        people[0].Connect();
        people[0].Emit("startGame");
        people[2].Connect();

        Assert.Equal([0, 2], BoardOf(people[0]).Players.Select(player => player.Seat));
        var own = people[2].Last("boardStateSent")["players"].Items.Single(player => player["id"].Text == people[2].Id);
        Assert.Equal(2, own["locationId"].Int);
    }

    [Theory]
    [InlineData("a wrong code", Doorway.WrongCode)]
    [InlineData("no code", Doorway.WrongCode)]
    [InlineData("an empty room", Doorway.WrongCode)]
    [InlineData("a full room", Doorway.NoSeatLeft)]
    [InlineData("a running game", Doorway.AlreadyStarted)]
    [InlineData("an empty purse", Doorway.NotEnoughCoins)]
    [InlineData("another room", Doorway.AlreadyInGame)]
    public void A_guest_is_told_why_there_is_no_seat(string obstacle, string reason)
    {
        var people = Room(obstacle == "a full room" ? 4 : 2);
        var guest = Person();
        // Read before the obstacle is set up, because people who have left no longer have a board
        // to take the code from.
        var code = CodeOf(BoardOf(people[0]));
        Action hinder = obstacle switch
        {
            "a wrong code" => () => code["code"] = "12",
            "no code" => () => code["code"] = "0",
            "an empty room" => () => Array.ForEach(people, person => person.Emit("leaveBoard")),
            "a running game" => () => people[0].Emit("startGame"),
            "an empty purse" => () => World.Set(guest.Account, Reward.Coins(Bet - 1)),
            "another room" => () => guest.Emit("createPrivateBoard", Terms()),
            _ => World.Settle,
        };
        hinder();
        // Taken after the obstacle, which may itself change the purse: one case leaves a single
        // coin too few, another pays for a room of the guest's own. The refusal must cost nothing
        // on top.
        long coins = guest.Account.Coins;
        guest.Emit("joinPrivateBoard", code);
        Assert.Equal((reason, coins), (guest.Last("joinPrivateBoardError")["message"].Text, guest.Account.Coins));
    }

    /// <summary>
    /// A repeat is answered like the first request and leads to the same board. The host's answers
    /// must be identical to the letter, which is why only one remains after DistinctBy.
    /// </summary>
    [Fact]
    public void Repeated_requests_open_one_board_and_take_one_bet()
    {
        var people = Room(2);
        people[0].Emit("createPrivateBoard", Terms());
        people[1].Emit("joinPrivateBoard", CodeOf(Assert.Single(World.Server.Boards.All)));
        Assert.Equal("boardJoined boardTotalPlayers boardJoined boardTotalPlayers", Names(people[1]));
        Assert.Single(people[0].All("privateBoardCreated").DistinctBy(answer => answer.Json));
        Assert.All(people, person => Assert.Equal(Purse - Bet, person.Account.Coins));
    }

    [Fact]
    public void An_invited_person_gets_the_code_and_an_invited_resident_comes()
    {
        var people = People(2);
        var resident = World.Server.Residents.All[0];
        var request = Terms("quick", bet: 0);
        request["inviteeId"] = people[1].Id;
        World.Server.Feature<Buddies>().Join(people[0].Account, people[1].Account);
        World.Server.Feature<Buddies>().Join(people[0].Account, resident);
        people[0].Emit("createPrivateBoard", request);
        people[0].Emit("challengeFriend", new JsonObject { ["inviteeId"] = resident.Id });
        // A second challenge must not seat the resident twice; the list of players below holds
        // them once.
        people[0].Emit("challengeFriend", new JsonObject { ["inviteeId"] = resident.Id });
        World.Pass(100);
        var board = BoardOf(people[0]);
        // The raw text is compared, so the order of the keys matters, and the code has to be a
        // number without quotes.
        string invitation = $$"""{"code":{{board.Code}},"inviter":"{{people[0].Id}}","modeType":"quick","betAmount":0}""";
        Assert.Equal(invitation, people[1].Last("invitationSent").Json);
        Assert.Equal([people[0].Account, resident], board.Players.Select(player => player.Account));
    }

    [Theory]
    [InlineData("createPrivateBoard", 2)]
    [InlineData("createPrivateTeamBoard", 4)]
    public void Residents_keep_a_lonely_host_company_and_give_way_to_a_friend(string create, int seated)
    {
        var host = Room(1, create)[0];
        World.Pass(60);
        // Math.Max(3, 2) gives three for the plain board, the host and two residents; Math.Max(3,
        // 4) gives a full team board. When the friend takes seat 2, the plain board falls to two
        // players as both residents go, while the team board stays at four because one makes room.
        Assert.Equal(Math.Max(3, seated), BoardOf(host).Players.Count);
        var friend = Person();
        friend.Emit("joinPrivateBoard", CodeOf(BoardOf(host)));
        Assert.Equal((2, seated), (friend.Last("boardJoined")["locationId"].Int, BoardOf(host).Players.Count));
    }

    /// <summary>
    /// The second person is neither invited nor made a buddy. Being online is enough to keep
    /// residents away for 100 seconds, whereas a host on their own has company within 60.
    /// </summary>
    [Fact]
    public void No_resident_intrudes_while_a_friend_is_online()
    {
        var host = Room(1)[0];
        Person();
        World.Pass(100);
        Assert.Single(BoardOf(host).Players);
    }

    /// <summary>
    /// The host has to create the board first, since each guest takes the code from it. The guests
    /// join in list order, so index 1 gets seat 2, index 2 seat 1 and index 3 seat 3. With follow,
    /// the main lines are replaced before the first event, so the board is opened and joined over
    /// lines that announce it.
    /// </summary>
    ScriptedPlayer[] Room(int count, string create = "createPrivateBoard", bool follow = false)
    {
        var people = People(count);
        if (follow)
            people = [.. people.Select(person => person.On(LineKind.Main, "followsSeat=yes&"))];
        people[0].Emit(create, Terms());
        Array.ForEach(people[1..], guest => guest.Emit("joinPrivateBoard", CodeOf(BoardOf(people[0]))));
        return people;
    }
}
