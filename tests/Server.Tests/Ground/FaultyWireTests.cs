/*
 * Sets faults on a player's wire or on the world's HTTP wire and compares what was sent with what
 * arrived. Time moves only through World.Pass, so a test can look once straight after sending and
 * again after a delay has run out. Shaken does the same with random faults in a world of its own,
 * built from a seed.
 */
namespace Server.Tests;

/// <summary>A wire that quietly did no harm would let every test of a bad connection pass.</summary>
public sealed class FaultyWireTests : WorldTests
{
    static readonly Dictionary<string, Action<FaultyWire>> Faults = new()
    {
        ["delay"] = wire => wire.Delay("a", 2),
        ["reorder"] = wire => wire.Reorder("a", 2),
        ["drop"] = wire => wire.Drop("a"),
        ["drop once"] = wire => wire.Drop(null, times: 1),
        ["drop the other way"] = wire => wire.Drop("a", Way.ToClient),
        ["double"] = wire => wire.Double("b"),
        ["cut"] = wire => wire.CutAt("b"),
    };

    /// <summary>
    /// The frames sent are a, b, a. A delayed "a" holds back the "b" behind it, so nothing arrives
    /// at once; a reordered one lets "b" overtake, which gives "baa". "Drop once" names no message
    /// and so loses the first, and a cut at "b" also loses the "a" after it.
    /// </summary>
    [Theory]
    [InlineData("delay", "", "aba")]
    [InlineData("reorder", "b", "baa")]
    [InlineData("drop", "b", "b")]
    [InlineData("drop once", "ba", "ba")]
    [InlineData("drop the other way", "aba", "aba")]
    [InlineData("double", "abba", "abba")]
    [InlineData("cut", "a", "a")]
    public void A_fault_changes_what_the_server_gets(string fault, string atOnce, string inTheEnd)
    {
        var player = World.Join();
        string got = "";
        World.Server.Main.On("a", (_, _) => got += "a");
        World.Server.Main.On("b", (_, _) => got += "b");
        Faults[fault](player.Wire);

        // In the frame, 4 marks an Engine.IO message and 2 a Socket.IO event.
        foreach (char name in "aba")
            player.SendFrame($"""42["{name}"]""");
        Assert.Equal(atOnce, got);

        // Three seconds outlast the delays of two, so whatever was only held back has arrived.
        World.Pass(3);
        Assert.Equal(inTheEnd, got);
    }

    [Fact]
    public void Acknowledgements_can_be_swallowed_and_answers_changed_or_made_up()
    {
        var player = World.Join();
        player.Wire.SwallowAcks("sendRules");
        player.Wire.Edit("rulesSent", rules => rules.Remove("betAmounts"));

        player.Emit("sendRules");
        // A second request shows that only the acknowledgement named above is swallowed.
        player.Emit("loadLobby");
        player.Wire.Send("madeUp", """{"n":1}""");
        World.Settle();

        Assert.Equal(["loadLobby"], player.Wire.Delivered.Where(message => message.IsAck).Select(ack => ack.Name));
        Assert.Equal((false, true), (player.Last("rulesSent").Has("betAmounts"), player.Last("rulesSent").Has("prizes")));
        Assert.Equal(1, player.Last("madeUp")["n"].Int);
    }

    [Fact]
    public void The_same_seed_brings_the_same_mishaps()
    {
        Assert.Equal(Shaken(seed: 7), Shaken(seed: 7));
        // A wire that ignored its seed, or did nothing, would pass the line above but not this
        // one.
        Assert.NotEqual(Shaken(seed: 7), Shaken(seed: 8));
    }

    [Fact]
    public void Requests_end_within_the_queue_whether_they_succeed_fail_or_time_out()
    {
        using var http = new HttpClient(World.Http) { BaseAddress = World.Address, Timeout = Timeout.InfiniteTimeSpan };
        // This timeout runs on the world's clock and fires only when World.Pass moves it. The
        // client's own timeout is off because it would follow real time.
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(5), World.Time);

        var answered = http.GetStringAsync("/buildInfo.json");
        World.Settle();
        Assert.True(answered.IsCompletedSuccessfully);

        World.Wire.IsOffline = true;
        var refused = http.GetStringAsync("/buildInfo.json");
        World.Settle();
        Assert.True(refused.IsFaulted);

        // A black hole gives no answer at all, where being offline fails at once. Only the token
        // ends this request, so it is cancelled and not faulted.
        World.Wire.IsBlackHole = true;
        var swallowed = http.GetStringAsync("/buildInfo.json", patience.Token);
        World.Pass(5);
        Assert.True(swallowed.IsCanceled);
    }

    static string Shaken(int seed)
    {
        using var world = new ServerWorld(seed);
        var player = world.Join();
        player.Wire.Shake(new() { Delay = 0.2, Drop = 0.2, Double = 0.2, Reorder = 0.2 });
        // The numbers make a lost, doubled or overtaken message visible in the joined text.
        for (int number = 0; number < 30; number++)
            player.Emit("count", $"{number}");
        world.Pass(10);
        return string.Join(' ', player.Wire.Received("count"));
    }
}
