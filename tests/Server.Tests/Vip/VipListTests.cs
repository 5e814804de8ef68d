/*
 * Watches the list of VIP boards while people and residents create, fill and leave rooms. A viewer
 * asks for the whole list once and then gets changes for as long as it watches; residents only
 * move while somebody does. The tests let time pass and compare the rooms, or the messages the
 * viewer heard, with what is expected.
 */
namespace Server.Tests;

public sealed class VipListTests : VipTests
{
    [Fact]
    public void The_changes_alone_keep_a_list_true_whatever_people_and_residents_do()
    {
        // The fixed seed makes the 300 steps the same in each run, so a failure can be repeated.
        var (viewer, people, chance) = (Person(), People(5), new Random(7));
        var list = new Dictionary<string, string>();
        // The viewer keeps its own list as a client would: boards in a message are added or
        // replaced, and deleted ones are taken out. The handler must be attached before the first
        // request, whose answer fills the list.
        viewer.Hears += message =>
        {
            foreach (var board in message.Body["boards"].Items)
                list[board.NeedText("_id")] = board.Json;
            message.Body["deletedBoardIds"].Texts?.ForEach(id => list.Remove(id));
        };
        viewer.Emit("sendVipBoards");
        for (int step = 0; step < 300; step++)
        {
            var person = people[chance.Next(people.Length)];
            Action[] deeds =
            [
                () => Host(person, seats: 2 + 2 * chance.Next(2)),
                () => Join(person, Rooms[chance.Next(Rooms.Count)]),
                () => Eject(person, people[chance.Next(people.Length)]),
                () => person.Emit("joinRandomVipBoard"),
                () => person.Emit("leaveBoard"),
                () => person.Emit("startGame"),
                () => World.Pass(4),
            ];
            deeds[chance.Next(deeds.Length)]();
            // The list is copied before the whole one is asked for. That answer goes through the
            // handler too and would mend what the changes had missed.
            var followed = new Dictionary<string, string>(list);
            viewer.Emit("sendVipBoards");
            var whole = viewer.Last("vipBoardsSent")["boards"].Items;
            Assert.Equal(whole.ToDictionary(board => board.NeedText("_id"), board => board.Json), followed);
        }
    }

    [Fact]
    public void Residents_keep_the_list_alive_while_it_is_watched_and_stand_still_afterwards()
    {
        var viewer = Person();
        World.Pass(30);
        // Nobody has looked at the list yet, so no resident has opened a room.
        Assert.Empty(Rooms);

        viewer.Emit("sendVipBoards");
        AssertHas(viewer.Last("vipBoardsSent")["boards"][0], "_id modeType playerType code status players");
        for (int minute = 0; minute < 5; minute++)
        {
            viewer.Forget();
            World.Pass(60);
            Assert.InRange(viewer.All("modifiedVipBoardsSent").Count, 5, 40);
            Assert.Contains(Rooms, room => room is { IsWaiting: true, IsFull: false });
            Assert.Distinct(Rooms.SelectMany(room => room.Players).Select(player => player.Account.Id));
        }

        viewer.Emit("leaveVipBoardsSection");
        viewer.Forget();
        // What residents had already begun may still end within these seconds. From then on the
        // same players must sit in the same rooms.
        World.Pass(13);
        var seated = Rooms.SelectMany(room => room.Players).ToList();
        World.Pass(120);
        Assert.Equal(seated, Rooms.SelectMany(room => room.Players));
        Assert.DoesNotContain(Rooms, room => room.IsStarted);
        Assert.Empty(viewer.Heard);
    }

    [Fact]
    public void A_residents_room_stays_when_its_guest_leaves_and_fills_for_one_who_stays()
    {
        var guest = Person();
        guest.Emit("sendVipBoards");
        guest.Emit("joinRandomVipBoard");
        // The room is kept here because the guest is no longer in it when it is checked. Coming
        // and going costs nothing, as the bet isn't taken before the start.
        var room = BoardOf(guest);
        guest.Emit("leaveBoard");
        Assert.Equal((true, Purse), (room.IsWaiting, guest.Account.Coins));

        Join(guest, room);
        PassUntil(guest, "gameStarted", limit: 21);
    }

    [Fact]
    public void Residents_join_a_lone_host_but_keep_off_a_seat_that_was_taken_from_one_of_them()
    {
        var host = Room(1, seats: 2)[0];
        var room = BoardOf(host);
        PassUntil(() => room.IsFull, limit: 6);
        // With two seats the second player is the resident who came. The host then waits a minute,
        // and nobody takes the freed seat.
        host.Emit("ejectVipBoardMember", $$"""{"boardMemberId":"{{room.Players[1].Account.Id}}"}""");
        World.Pass(60);
        Assert.Single(room.Players);
    }

    /// <summary>
    /// Cut at once, the host stays alone; cut after 7 seconds, a resident already sits there. In
    /// both cases the room waits for 50 seconds, and the game starts only after the host is back.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(7, 2)]
    public void Residents_do_not_start_a_game_for_a_host_who_is_away(double secondsUntilCut, int seated)
    {
        var host = Room(1, seats: 2)[0];
        var room = BoardOf(host);
        World.Pass(secondsUntilCut);
        host.Cut();
        World.Pass(50);
        Assert.Equal((true, seated), (room.IsWaiting, room.Players.Count));
        host.Connect();
        PassUntil(host, "gameStarted", limit: 16);
    }
}
