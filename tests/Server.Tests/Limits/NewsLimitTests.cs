/*
 * Measures how many events one player can make another hear, for each event name the server's
 * three lines know and for some pairs sent in turns. Events reads the names from a running server,
 * HeardOf builds a fresh world in which the two are linked in several ways, sends the copies and
 * counts what arrives, and Request supplies one body for all events. A further test looks at the
 * other side of such a limit: the latest news must still get through in the end.
 */
using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>A player sends one event after the other, 300 times in a moment each. Another is at the same board, in the same club and a buddy.</summary>
public sealed class NewsLimitTests
{
    const int Copies = 300;
    /// <summary>
    /// Applies to 300 copies sent without any time passing between them.
    /// </summary>
    const int MostHeard = 55;
    /// <summary>
    /// Spread over a minute, this is one event every 60 / 1200 = 0.05 seconds.
    /// </summary>
    const int CopiesInAMinute = 1200;
    const int MostHeardInAMinute = 300;

    [Fact]
    public void Nobody_can_flood_another_with_any_event_of_any_line()
    {
        // Collected first and reported together, so that one run names each event that floods,
        // with its count.
        List<string> floods = [];
        foreach (var (line, name) in Events())
        {
            // Each event gets a world of its own, so no limit is already used up by the one
            // before.
            int heard = HeardOf(line, [name], Copies, pause: 0);
            if (heard > MostHeard)
                floods.Add($"{line} {name}: {heard}");
        }

        Assert.True(floods.Count == 0, string.Join('\n', floods));
    }

    /// <summary>What is undone at once can be done again at once.</summary>
    [Theory]
    [InlineData(LineKind.Main, "requestCall", "cancelCall", 120)]
    [InlineData(LineKind.Main, "requestCall", "callErrorSent", 120)]
    [InlineData(LineKind.Main, "createPrivateBoard", "leaveBoard", MostHeardInAMinute)]
    [InlineData(LineKind.Club, "assignMic", "leaveMic", MostHeardInAMinute)]
    public void Nor_with_two_events_in_turns(LineKind line, string deed, string undoing, int mostHeard) =>
        Assert.InRange(HeardOf(line, [deed, undoing], CopiesInAMinute, pause: 60.0 / CopiesInAMinute), 1, mostHeard);

    [Fact]
    public void Who_comes_and_goes_all_the_time_is_told_of_where_they_are_in_the_end()
    {
        using var world = new ServerWorld();
        var (pest, listener) = (world.Join(), world.Join());
        world.Server.Feature<Buddies>().Join(pest.Account, listener.Account);
        var chat = listener.On(LineKind.Chat);
        for (int visit = 0; visit < Copies; visit++)
        {
            pest.Cut();
            pest.Connect();
        }

        // At least one message must arrive, or the limit would pass by silencing all news; 300
        // visits may cause no more than 55.
        Assert.InRange(chat.All("presenceSent").Count, 1, MostHeard);
        pest.Cut();
        // Gives news that was held back the time to arrive. The last message must then show nobody
        // online, although it follows a burst that was cut short.
        world.Pass(20);
        Assert.Empty(chat.Last("presenceSent")["online"].Items);
    }

    /// <param name="names">In turns.</param>
    /// <param name="pause">After each, in seconds.</param>
    static int HeardOf(LineKind line, string[] names, int copies, double pause)
    {
        // Links the two players before anything is counted: as buddies, in one club, at one
        // running board and in one conversation. An event that needs such a link would otherwise
        // be refused and look harmless.
        using var world = new ServerWorld();
        ScriptedPlayer[] people = [world.Join(), world.Join()];
        var (pest, victim) = (people[0], people[1]);
        Array.ForEach(people, person => world.MakeMember(person.Account));
        // Plenty of coins and diamonds, so that an empty purse does not end the sending early and
        // hide a flood.
        world.Set(pest.Account, Reward.Coins(1_000_000_000));
        world.Set(pest.Account, Reward.Diamonds(1_000_000));
        world.Server.Feature<Buddies>().Join(pest.Account, victim.Account);
        var club = world.Server.Feature<ClubRegister>().Found(pest.Account);
        // All three lines of the victim are counted, because an event sent on one line may be
        // heard on another.
        ScriptedPlayer[] ears = [victim, victim.On(LineKind.Club), victim.On(LineKind.Chat)];
        // Indexed by the number of the LineKind below, so the order has to match that enumeration:
        // main, club, chat.
        ScriptedPlayer[] mouths = [pest, pest.On(LineKind.Club), pest.On(LineKind.Chat)];
        ears[1].Emit("visitClub", new JsonObject { ["clubId"] = club.Id });
        mouths[1].Emit("visitClub", new JsonObject { ["clubId"] = club.Id });
        var board = world.Server.Boards.Open(new(Rules.Mode.Quick, Bet: 0, SeatCount: 2));
        Array.ForEach(people, person => board.Seat(person.Account));
        board.Start();
        world.Server.Feature<Conversations>().Write(pest.Account, victim.Account, new("Hello!"));
        // The sender's own room, as Request needs its id. Single fails if the conversation has
        // left none or several.
        string room = world.Server.Database.Query("SELECT id FROM chat_rooms WHERE account = ?1", row => row.GetString(0), pest.Id).Single();
        // Lets the effects of the preparations arrive, so that Forget can drop them and only the
        // copies count.
        world.Pass(10);
        Array.ForEach(ears, ear => ear.Forget());

        for (int copy = 0; copy < copies; copy++)
        {
            // With two names the events alternate, the deed on even copies and its undoing on odd
            // ones. The request is built anew each time, because seat and turn may have changed
            // and repeated content might be ignored.
            mouths[(int)line].Emit(names[copy % names.Length], Request(copy, victim, club, board, room));
            world.Pass(pause);
        }

        return ears.Sum(ear => ear.Heard.Count);
    }

    /// <summary>Every key that matters to any event, with a value that makes sense and, where it can, another each time.</summary>
    static JsonObject Request(int copy, ScriptedPlayer victim, Club club, Board board, string room) => new()
    {
        ["clubId"] = club.Id,
        ["_id"] = club.Id,
        ["userId"] = victim.Id,
        ["user"] = victim.Id,
        ["inviteeId"] = victim.Id,
        ["friendId"] = victim.Id,
        ["position"] = copy % 5,
        ["state"] = copy % 2 == 0,
        ["itemId"] = "gift-rose",
        ["giftId"] = "gift-rose",
        ["itemCount"] = 1,
        ["giftQuantity"] = 1,
        ["giftreply"] = "Thanks",
        ["messageOwner"] = victim.Account.Name,
        ["recieverName"] = victim.Account.Name,
        ["receivers"] = Json.List([victim.Id]),
        ["description"] = $"Welcome, number {copy}",
        ["message"] = copy % 2 == 0 ? "Hello!" : "Go!",
        ["emojiIndex"] = copy % 20,
        ["giftIndex"] = 0,
        ["receiverLocationId"] = board.PlayerOf(victim.Account)?.Seat,
        ["locationId"] = board.Turn.Seat,
        ["number"] = 1 + copy % 6,
        ["modeType"] = "quick",
        ["betAmount"] = 500,
        ["playerType"] = 2,
        ["code"] = board.Code,
        ["data"] = new JsonObject { ["roomId"] = room, ["message"] = "Hello!" },
        ["roomId"] = room,
    };

    /// <summary>
    /// Reads the private _subjects dictionary of each line by reflection, so a newly added event is
    /// tested without a change here. If that field is renamed, this fails at once instead of
    /// testing nothing.
    /// </summary>
    static List<(LineKind Line, string Name)> Events()
    {
        using var world = new ServerWorld();
        var server = world.Server;
        // The list is filled before the world is disposed of, and holds only line kinds and names,
        // so it can be used afterwards.
        return
        [
            .. from line in new[] { (LineKind.Main, server.Main), (LineKind.Club, server.Club), (LineKind.Chat, server.Chat) }
               let subjects = typeof(EventLine).GetField("_subjects", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(line.Item2)
               from string name in ((IDictionary)subjects!).Keys
               select (line.Item1, name),
        ];
    }
}
