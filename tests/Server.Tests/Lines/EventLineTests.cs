/*
 * Checks the main line of a player from the first frame to the last: how events are acknowledged
 * and handed on, what malformed or huge ones do, how a newer connection replaces an older one, how
 * a vanished client is noticed and when timers ring. The tests join scripted players to the World
 * of the base class, hang handlers on World.Server.Main and compare what the players have heard.
 */
namespace Server.Tests;

public sealed class EventLineTests : WorldTests
{
    [Fact]
    public void Every_event_is_acknowledged_once_and_a_failing_handler_ends_alone()
    {
        var player = World.Join();
        List<string> senders = [];
        // This handler fails, as the payload has no door. The one registered after it has to run
        // all the same.
        World.Server.Main.On("knock", (_, payload) => payload.NeedInt("door"));
        World.Server.Main.On("knock", (session, _) => senders.Add(session.Account.Id));

        player.Emit("knock", """{"id":"somebody else"}""");
        player.Emit("unheardOf", "");

        var acks = player.Link.Delivered.Where(message => message.IsAck).ToList();
        Assert.Equal(["knock", "unheardOf"], acks.Select(ack => ack.Name));
        AssertHas(acks[0].Body, "receivedAt sentAt");
        // The sender is the account of the session, whatever id the payload claims.
        Assert.Equal([player.Id], senders);
        Assert.IsType<FormatException>(Assert.Single(World.Faults));
        World.Faults.Clear();
    }

    /// <summary>
    /// The frames fail at different stages: no type, no event, no array, a name that is no text, a
    /// number of 20 digits that fits no long, a missing or broken payload, half a surrogate pair.
    /// The last one is well formed but asks to sign in a second time.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("4")]
    [InlineData("42")]
    [InlineData("42[")]
    [InlineData("42{}")]
    [InlineData("42[7,7]")]
    [InlineData("4299999999999999999999[\"x\"]")]
    [InlineData("42[\"sendProfile\"]")]
    [InlineData("42[\"sendProfile\",\"{broken\"]")]
    [InlineData("42[\"sendProfile\",{\"\\ud800 is half a letter\":1}]")]
    [InlineData("40")]
    public void A_malformed_frame_does_not_end_the_session(string frame)
    {
        var player = World.Join();

        player.SendFrame(frame);
        player.Emit("sendRules");

        // Exactly one, from joining: a second "40" must not sign the player in again.
        Assert.Single(player.All("tokenAuthenticated"));
        Assert.Single(player.All("rulesSent"));
    }

    [Fact]
    public void A_huge_event_is_acknowledged_and_kept_from_its_handler()
    {
        var player = World.Join();
        List<int> lengths = [];
        World.Server.Main.On("knock", (_, payload) => lengths.Add(payload["doors"].Items.Count));

        // The second array is about 200,000 characters long, 100,000 zeros and the commas between
        // them. Only the first one may reach the handler, but both are acknowledged.
        foreach (int count in (int[])[1_000, 100_000])
            player.Emit("knock", $$"""{"doors":[{{string.Join(',', new int[count])}}]}""");

        Assert.Equal([1_000], lengths);
        Assert.Equal(2, player.Link.Delivered.Count(message => message.IsAck));
    }

    [Theory]
    [InlineData("phone", 0)]
    [InlineData("tablet", 1)]
    public void A_newer_connection_takes_over_and_only_another_device_is_reported(string device, int reports)
    {
        var player = World.Join("phone");
        // Kept before the player connects anew, since player.Link then stands for the newer
        // connection.
        var older = player.Link;
        int gone = 0;
        World.Server.Main.Gone += _ => gone++;

        player.DeviceId = device;
        player.Connect();
        World.Pass(30);
        player.Emit("sendRules");

        Assert.Equal(reports, older.Delivered.Count(message => message.Name == "multipleConnectionsDetected"));
        Assert.False(older.IsOpen);
        // The account has been online throughout, so the end of the older line must not count as
        // its leaving.
        Assert.Equal(0, gone);
        Assert.Single(player.All("rulesSent"));
    }

    [Fact]
    public void A_client_that_answers_pings_stays_and_one_that_has_vanished_is_noticed()
    {
        var (idle, vanished) = (World.Join(), World.Join());
        List<string> gone = [];
        World.Server.Main.Gone += session => gone.Add(session.Account.Id);

        vanished.Wire.IsBlackHole = true;
        World.Pass(21);
        // The list holds the vanished one alone, so the idle one has not been given up in the same
        // time.
        Assert.Equal([vanished.Id], gone);

        World.Pass(300);
        Assert.True(World.Server.Main.IsOnline(idle.Id));
    }

    [Fact]
    public void The_handshake_tells_whether_a_game_is_running_before_any_feature_speaks()
    {
        var player = World.Join();
        World.Server.Boards.Open(new(Rules.Mode.Classic, 500, 2, IsPrivate: true)).Seat(player.Account);
        // This handler speaks as soon as the sign-in is announced. That its message is the last
        // one heard shows that the handshake was sent before it.
        World.Server.Main.SignedIn += session => session.Send("boardStateSent");

        player.Connect();

        // The first answer comes from joining, before there was a board, the second from
        // connecting while seated.
        Assert.Equal([true, false], player.All("tokenAuthenticated").Select(answer => answer["notInGame"].Flag));
        Assert.Equal("boardStateSent", player.Heard[^1].Name);
    }

    [Fact]
    public void A_timer_that_is_cancelled_or_belongs_to_a_stopped_server_does_not_ring()
    {
        List<string> rung = [];
        IDisposable? second = null;
        // Both timers are due at the same moment, and the first cancels the second while it is
        // ringing. The lambda reads the variable only then, when it has long been set.
        World.Server.After(1, () => second!.Dispose());
        second = World.Server.After(1, () => rung.Add("cancelled while due"));
        World.Server.After(2, () => rung.Add("in time"));
        World.Server.After(4, () => rung.Add("after the stop"));

        World.Pass(3);
        World.Restart();
        // The two spans make 6, so the timer set for 4 would have rung by now if it had outlived
        // the restart.
        World.Pass(3);

        Assert.Equal(["in time"], rung);
    }
}
