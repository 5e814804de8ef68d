/*
 * Scripted players send socket events to an in-process server, and each test compares the events
 * they heard afterwards, the coins they hold and the rooms that exist. Room seats a host and
 * guests with their bets paid and their logs emptied, so an expected list of names holds just what
 * the test itself caused. World.Pass moves the clock for countdowns, and World.Restart shows what
 * survives a restart.
 */
namespace Server.Tests;

public sealed class VipRoomTests : VipTests
{
    [Fact]
    public void A_full_room_starts_ten_seconds_after_its_last_guest_and_a_leaver_stops_the_count()
    {
        var people = Room(4);
        var room = BoardOf(people[0]);
        // Nine seconds stay short of the ten, and the five after the leaver make fourteen, so a
        // count still running would have put gameStarted among the names heard.
        World.Pass(9);
        people[1].Emit("leaveBoard");
        World.Pass(5);
        Assert.Equal(("userLeft vipBoardUpdated", "userLeft", Purse), (Names(people[0]), Names(people[1]), people[1].Account.Coins));

        Join(people[1], room);
        // The refilled room counts from ten again. Six seconds are gone when a guest reconnects
        // and about four remain, so a new connection does not restart the count.
        World.Pass(6);
        people[2].Connect();
        Assert.InRange(PassUntil(people[0], "gameStarted"), 3.9, 4.2);
        Assert.Equal(people.Select(person => person.Id), IdsIn(people[3].Last("vipBoardUpdated")["boards"][0]));
    }

    /// <summary>
    /// A row gives the seats, the players, the index of the asker and the outcome. Refused are a
    /// host alone, a guest who asks, and the host of a room for two.
    /// </summary>
    [Theory]
    [InlineData(4, 2, 0, true)]
    [InlineData(4, 4, 0, true)]
    [InlineData(4, 1, 0, false)]
    [InlineData(4, 3, 1, false)]
    [InlineData(2, 2, 0, false)]
    public void Only_the_host_of_four_seats_with_a_guest_starts_early(int seats, int count, int asker, bool starts)
    {
        var people = Room(count, seats);
        people[asker].Emit("startGame");
        Assert.Equal(starts ? "vipBoardUpdated gameStarted" : "startGameError", Names(people[starts ? ^1 : asker]));
        if (!starts)
            return;
        Assert.Equal(1, people[^1].Last("vipBoardUpdated")["boards"][0]["status"].Int);
        // With four players the ten-second count was already running before the early start.
        // Fifteen seconds outlast it, so a second gameStarted would show here.
        World.Pass(15);
        Assert.Single(people[^1].All("gameStarted"));
    }

    [Fact]
    public void A_host_who_leaves_ends_the_room_for_its_members_alone_and_every_bet_comes_back_once()
    {
        var (people, other) = (Room(4), Room(1)[0]);
        string id = BoardOf(people[0]).Id;
        other.Emit("sendVipBoards");
        people[0].Emit("leaveBoard");
        // Everybody leaves a room that is already gone, the host for the second time. That must
        // yield an error and not another refund.
        Array.ForEach(people, person => person.Emit("leaveBoard"));

        Assert.Equal("userLeft vipBoardDeleted leaveBoardError", Names(people[1]));
        Assert.Equal([id], other.Last("modifiedVipBoardsSent")["deletedBoardIds"].Texts);
        World.Pass(12);
        Assert.Empty(other.All("vipBoardDeleted").Concat(people[1].All("gameStarted")));
        // Balances are read after a restart so that a refund made then, on top of the first, would
        // lift them above Purse.
        World.Restart();
        Assert.All(people, person => Assert.Equal(Purse, person.Account.Coins));
    }

    [Fact]
    public void Only_the_host_removes_and_only_a_guest_of_the_own_waiting_room()
    {
        var (people, stranger) = (Room(3), Room(2)[1]);
        // A guest as asker, the host as target and a guest of another room are three refusals that
        // nobody hears of, not even the asker.
        Eject(people[1], people[2]);
        Eject(people[0], people[0]);
        Eject(people[0], stranger);
        Assert.Empty(people.Append(stranger).SelectMany(person => person.Heard));

        Eject(people[0], people[2]);
        Eject(people[0], people[2]);
        Assert.Equal(("vipMemberEjected", Purse), (Names(people[2]), people[2].Account.Coins));
        Assert.Equal("userLeft vipBoardUpdated", Names(people[1]));

        // Two players remain, enough for an early start. From then on the bet is staked, and a
        // removal neither refunds nor reports anything.
        people[0].Emit("startGame");
        Eject(people[0], people[1]);
        Assert.Equal((Purse - VipBet, 0), (people[1].Account.Coins, people[1].All("vipMemberEjected").Count));
    }

    [Theory]
    [InlineData(false, Purse, "VIP rooms are for members")]
    [InlineData(true, VipBet - 1, "Not Enough Coins")]
    public void No_way_leads_to_a_seat_without_membership_and_coins(bool isMember, int coins, string reason)
    {
        var (room, person) = (BoardOf(Room(1)[0]), Person());
        World.Set(person.Account, Reward.Coins(coins));
        World.Server.Commands.SetMembership(person.Account, TimeSpan.FromDays(isMember ? 1 : 0));
        Host(person);
        Join(person, room);
        person.Emit("joinRandomVipBoard");
        Assert.Equal("createPrivateBoardError joinPrivateBoardError joinRandomVipBoardError", Names(person));
        Assert.All(person.Heard, refusal => Assert.Equal(reason, refusal.Body["message"].Text));

        person.Emit("joinPrivateBoard", CodeOf(room));
        Assert.Equal((coins, 1), (person.Account.Coins, room.Players.Count));
    }

    [Theory]
    [InlineData(3, VipBet)]
    [InlineData(4, 500)]
    public void Only_what_is_on_offer_can_be_hosted(int seats, int bet)
    {
        var host = Person();
        Host(host, seats, bet);
        Assert.Equal(("createPrivateBoardError", 0), (Names(host), Rooms.Count));
    }

    [Fact]
    public void Repeated_requests_are_answered_again_and_cost_nothing_and_the_last_seat_goes_to_one()
    {
        var (people, late) = (Room(2, seats: 2), Person());
        // Host and guest repeat requests that already succeeded. They get the same answers, yet
        // each balance is down by one bet only.
        Host(people[0], seats: 2);
        Join(people[1], Rooms[0]);
        people[1].Emit("joinRandomVipBoard");
        Join(late, Rooms[0]);
        late.Emit("joinRandomVipBoard");

        Assert.Equal("privateBoardCreated vipBoardUpdated", Names(people[0]));
        Assert.Equal("boardJoined vipBoardUpdated boardJoined vipBoardUpdated", Names(people[1]));
        Assert.Equal(["This game is full", "No room has a free seat"], late.Heard.Select(refusal => refusal.Body["message"].Text));
        Assert.All(people, person => Assert.Equal(Purse - VipBet, person.Account.Coins));
    }

    [Fact]
    public void A_random_seat_is_beside_a_person_who_waits_unless_that_host_has_removed_the_player()
    {
        var guest = Person();
        guest.Emit("sendVipBoards");
        var host = Room(1)[0];
        guest.Emit("joinRandomVipBoard");
        Assert.Same(BoardOf(host), BoardOf(guest));

        Eject(host, guest);
        guest.Emit("joinRandomVipBoard");
        Assert.NotEqual(BoardOf(host).Id, BoardOf(guest).Id);
    }

    [Fact]
    public void A_phrase_reaches_the_others_once_with_the_true_seat_and_free_text_nobody()
    {
        var people = Room(3);
        people[1].Emit("sendMessage", """{"message":"Go!","senderLocationId":0}""");
        people[1].Emit("sendMessage", """{"message":"Visit my shop"}""");
        Assert.Empty(people[1].Heard);
        var heard = Assert.Single(people[2].All("messageSent"));
        Assert.Equal(("Go!", 2), (heard["message"].Text, heard["senderLocationId"].Int));

        // The count below includes the Go! from before, so between one and ten of the thirty
        // copies get through.
        for (int copy = 0; copy < 30; copy++)
            people[1].Emit("sendMessage", """{"message":"Hello!"}""");
        Assert.InRange(people[2].All("messageSent").Count, 2, 11);
    }

    [Fact]
    public void A_room_outlives_a_restart_and_who_stays_away_gets_the_bet_back()
    {
        var people = Room(3);
        World.Restart();
        people[0].Connect();
        people[1].Connect();
        var state = people[1].Last("boardStateSent");
        Assert.Equal((true, 0, 4), (state["isVipBoard"].Flag, state["status"].Int, state["playerType"].Int));

        people[0].Cut();
        people[1].Cut();
        World.Pass(61);
        Assert.Empty(Rooms);
        Assert.All(people, person => Assert.Equal(Purse, person.Account.Coins));
    }

    [Fact]
    public void A_room_that_was_counting_down_at_a_restart_starts_when_somebody_is_back()
    {
        var people = Room(2, seats: 2);
        World.Restart();
        // Thirty seconds without a connection use up none of the count: the full ten seconds run
        // from the moment a guest returns.
        World.Pass(30);
        people[1].Connect();
        Assert.InRange(PassUntil(people[1], "gameStarted"), 9.9, 10.2);
    }
}
