/*
 * Sends damaged messages to the client in the scenes of the gallery and fails on any fault other
 * than a refusal of the message. One real game is recorded first, and its messages together with
 * those of the scene serve as samples for Spoiler. The event names come from the handler tables of
 * the running game, found partly by reflection. Two further tests feed particular bad values and
 * check that the seat is kept and that play goes on.
 */
using System.Reflection;
using Rules;

namespace Game.Tests;

/// <summary>
/// Every event that anybody listens for, spoiled, in every scene of the gallery. New events and scenes are found by themselves.
/// A handler may refuse a message with <c>Need</c>; any other fault is one of the client.
/// </summary>
public sealed class SpoiledMessageTests
{
    /// <summary>
    /// Each event comes this many times per scene, in shuffled order, so it meets different states
    /// and different damage.
    /// </summary>
    const int Rounds = 2;

    /// <summary>These end the connection whatever they carry, and nothing more could be heard.</summary>
    static readonly string[] Farewells = ["tokenRejected", "accountDeleted", "multipleConnectionsDetected", "disconnectClientSocket"];

    /// <summary>
    /// Null until the first case needs it, then shared by all later ones, since playing a game for
    /// every scene would be slow.
    /// </summary>
    static Message[]? _messagesOfAGame;

    public static MatrixTheoryData<string, int> Scenes => new(
        Gallery.Names.Where(name => !name.StartsWith("kit-", StringComparison.Ordinal)),
        Enumerable.Range(0, Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 10 : 1));

    [AvaloniaTheory]
    [MemberData(nameof(Scenes))]
    public void No_message_breaks_a_scene(string scene, int seed)
    {
        _messagesOfAGame ??= RecordAGame();
        using var game = Gallery.Open(scene, Language.english);
        // Without a login there is nobody to hear game messages, so such a scene passes
        // unexamined.
        if (Connection is not { isAuthenticated: true })
            return;
        // The sum of the letters gives the same seed in every run, which string.GetHashCode would
        // not, so a failure can be repeated. A scene "ab" with seed 2 starts from 97 + 98 + 20000
        // = 20195.
        var chance = new Random(scene.Sum(letter => letter) + 10_000 * seed);
        var spoiler = new Spoiler(chance, Connection.getuserId());
        // A lookup yields an empty group for an unknown name, so events without a sample need no
        // special case.
        var samples = _messagesOfAGame.Concat(Heard(game)).ToLookup(message => message.Name, message => message.Body.Json);
        var events = Enumerable.Repeat(Events(game), Rounds).SelectMany(round => round).ToArray();
        chance.Shuffle(events);

        // The filter is evaluated lazily, just before each event, so a line that an earlier
        // message closed is skipped from then on.
        foreach (var (line, name) in events.Where(each => game.World.Wire.IsOpen(each.Line)))
        {
            // Three times in four a known event gets a real message with one wrong value,
            // otherwise one made up from all keys.
            bool hasSample = samples.Contains(name) && chance.Next(4) > 0;
            string json = hasSample ? spoiler.Spoil(spoiler.Pick([.. samples[name]])) : spoiler.MakeUp();
            game.World.Wire.Send(name, json, line);
            game.Pass(game.FrameSeconds);
            ExpectNoFault(game, $"at \"{name}\" {(hasSample ? json : "(made up)")}");
        }

        game.Pass(3);
        game.Names();
        ExpectNoFault(game, "afterwards");
    }

    [AvaloniaTheory]
    [InlineData(5)]
    [InlineData(-1)]
    public void A_board_created_with_a_seat_that_is_none_leaves_the_own_seat_alone(int seat)
    {
        using var game = Testgame.AtHome();
        game.Hear("boardTotalPlayers", $$"""{"players":[{"id":"{{game.Account.Id}}","locationId":0}]}""");
        game.Hear("privateBoardCreated", $$"""{"locationId":{{seat}},"code":4711,"boardId":"b"}""").Pass(3);

        ExpectNoFault(game, "afterwards");
        Assert.Equal(0, State.board.locationId);
    }

    [AvaloniaTheory]
    [InlineData("turnPassed", "locationId")]
    [InlineData("pawnMoved", "pawnId")]
    [InlineData("diceRolled", "locationId")]
    [InlineData("diceRolled", "number")]
    public void A_step_that_cannot_be_read_is_made_up_for_by_a_board_state(string step, string key)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(2), [[10], [], [30]]);
        // Only the first such message is spoiled, so the rest of the game can show that the client
        // has recovered.
        game.World.Wire.Edit(step, message => message[key] = "none", times: 1);
        game.PassUntil(() => game.World.Wire.Sent(step).Count > 0);
        game.Pass(.3);

        Assert.Single(game.World.Wire.Received("sendBoardStateLite"));
        game.PassUntil(() => game.Board.offered == Due.Roll);
    }

    static void ExpectNoFault(Testgame game, string when)
    {
        // The refusal is recognised by its text up to the first quotation mark, because the key
        // named after it differs each time.
        string refusal = Payload.Missing("key").Message.Split('"')[0];
        if (game.TakeFaults().FirstOrDefault(fault => !fault.Message.StartsWith(refusal, StringComparison.Ordinal)) is { } fault)
            Assert.Fail($"{fault}\n{when}");
    }

    static IEnumerable<Message> Heard(Testgame game) =>
        game.World.Wire.Delivered.Where(message => message is { Way: Way.ToClient, IsAck: false });

    /// <summary>Any other table of handlers that a component holds is taken for that of a side line.</summary>
    internal static (LineKind Line, string Name)[] Events(Testgame game)
    {
        var main = Socketevenetstracker.instance.handlers;
        var sideTables = GameLoop.Current.Components.SelectMany(HandlersOf).Where(table => table != main);
        // Side names are paired with each open side line, even if just one of them has a handler
        // for the name.
        var sideEvents =
            from line in new[] { LineKind.Club, LineKind.Chat }.Where(game.World.Wire.IsOpen)
            from name in sideTables.SelectMany(table => table.Names).Distinct()
            select (Line: line, Name: name);
        var mainEvents = main.Names.Select(name => (Line: LineKind.Main, Name: name));
        return [.. mainEvents.Concat(sideEvents).Where(each => !Farewells.Contains(each.Name))];
    }

    /// <summary>
    /// Private fields of a base class are not among those returned, so a table must be held by the
    /// component's own class. Null fields drop out through OfType.
    /// </summary>
    static IEnumerable<Handlers> HandlersOf(Component part) => part.GetType()
        .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
        .Select(field => field.GetValue(part))
        .OfType<Handlers>();

    /// <summary>
    /// The messages are copied to an array before the game is disposed. The board state is
    /// requested on purpose, so that a sample of it exists.
    /// </summary>
    static Message[] RecordAGame()
    {
        using var game = Testgame.AtHome();
        game.Host().Admit("Omar");
        game.Tap("Start");
        game.PlayUntil(() => game.World.Wire.Sent("pawnMoved").Count > 2);
        Connection.emit("sendBoardState", Json.empty);
        game.Finish();
        return [.. Heard(game)];
    }
}
