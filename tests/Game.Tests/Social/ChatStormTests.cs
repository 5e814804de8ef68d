/*
 * Sends 2000 chat messages between three players in random directions while the chat lines lose,
 * double, delay, reorder and cut them and both server and game restart on the way. OpenRooms has
 * to come first, because writing and checking look a room up by writer and reader. Write records
 * each text before sending it, and Pass lets time go on and collects what the player's own store
 * holds. At the end the record of each direction must equal what its reader got, in the same
 * order.
 */
namespace Game.Tests;

public sealed class ChatStormTests
{
    const int Messages = 2000;

    static readonly Turbulence Weather = new()
    {
        Delay = .1,
        Drop = .08,
        Double = .08,
        Reorder = .08,
        Cut = .004,
        Affects = message => message.Line == LineKind.Chat,
    };

    readonly Dictionary<(string Writer, string Reader), List<string>> _written = [];
    readonly Dictionary<(string, string), string> _rooms = [];
    /// <summary>
    /// Reading a message again replaces it under its id, while one stored twice under two ids would
    /// show up as a double. The sorting gives the order that the final check compares.
    /// </summary>
    readonly SortedDictionary<long, Chatmessage> _stored = [];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 30 : 2)];

    [AvaloniaTheory]
    [MemberData(nameof(Seeds))]
    public void Three_write_across_each_other_through_mishaps_and_restarts_and_each_message_comes_once_in_order(int seed)
    {
        using var game = Testgame.AtHome(seed);
        var chance = new Random(seed);
        ScriptedPlayer[] others = [game.Buddy("Omar"), game.Buddy("Lina")];
        string own = game.Account.Id;
        string[] ids = [own, others[0].Id, others[1].Id];
        OpenRooms(game, others);
        var penpals = others.Select(other => new Penpal(other)).ToDictionary(penpal => penpal.Id);
        // The weather starts only now, so the greetings that open the rooms arrive undisturbed.
        foreach (var wire in others.Select(other => other.Wire).Append(game.World.Wire))
            wire.Shake(Weather);

        // The server restarts six times (at 150, 460 and so on to 1700) and the game seven times
        // (at 200, 490 and so on to 1940), never at the same message.
        for (int number = 0; number < Messages; number++)
        {
            chance.Shuffle(ids);
            Write(game, penpals.GetValueOrDefault(ids[0]), ids[0], ids[1], $"line {number}");
            Pass(game, penpals.Values, number);
            if (number % 310 == 150)
                game.World.Restart();
            if (number % 290 == 200)
                StartAgain(game);
        }

        // The storm goes on, but nothing new is written, so these steps, 60 of them with a retry,
        // are for what is still under way.
        for (int step = 0; step < 600; step++)
            Pass(game, penpals.Values, step);
        foreach (var ((writer, reader), texts) in _written)
        {
            var read = reader == own
                ? _stored.Values.Where(one => one.creatorId == writer).Select(one => (Room: one.threadId, Text: one.message))
                : penpals[reader].Read.Where(one => one.Room == _rooms[(writer, reader)]);
            // The greetings never went through Write and so are missing from the record.
            Assert.Equal(texts.Select(text => (_rooms[(writer, reader)], text)), read.Where(one => one.Text != "hello"));
        }

        Assert.Empty(Database.instance.readWaitingMessages());
        Assert.Equal(Chatthreadsmanager.instance.myUnreadCount, Chatthreadsmanager.instance.modles.Sum(row => row.unReadCount));
    }

    static void StartAgain(Testgame game)
    {
        game.Kill();
        game.Launch().PassUntil(() => Chatthreadsmanager.instance.isReady);
    }

    void OpenRooms(Testgame game, ScriptedPlayer[] others)
    {
        var server = game.World.Server;
        server.Feature<Server.Buddies>().Join(others[0].Account, others[1].Account);
        server.Feature<Server.Conversations>().Write(others[0].Account, others[1].Account, new("hello"));
        Array.ForEach(others, other => game.Receive(other.Account, "hello"));
        game.Pass(.2);
        var rooms = server.Database.Query(
            "SELECT account, partner, id FROM chat_rooms", row => (Pair: (row.GetString(0), row.GetString(1)), Id: row.GetString(2)));
        rooms.ForEach(room => _rooms[room.Pair] = room.Id);
    }

    void Write(Testgame game, Penpal? penpal, string writer, string reader, string text)
    {
        _written.TryAdd((writer, reader), []);
        _written[(writer, reader)].Add(text);
        // Only the two others have a penpal; null means that the player writes in the game itself.
        if (penpal is not null)
            penpal.Write(_rooms[(writer, reader)], text);
        else
            State.After(0, () => Chatthreadsmanager.instance.write(Database.instance.getRoomWith(reader)!, text));
        game.Pass(game.FrameSeconds);
    }

    /// <summary>The store keeps only a room's latest messages, so it is read as they come.</summary>
    void Pass(Testgame game, IEnumerable<Penpal> penpals, int step)
    {
        game.Pass(2 * game.FrameSeconds);
        if (step % 10 != 0)
            return;
        foreach (var penpal in penpals)
            penpal.TryAgain();
        foreach (var message in _rooms.Values.Distinct().SelectMany(Database.instance.readMessageFromLocalDataBaseAgainstThread))
            _stored[message.id] = message;
    }
}
