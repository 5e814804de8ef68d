/*
 * Covers the way into a voice room and what passes through it: a POST for a ticket, a WebSocket
 * opened with that ticket, then frames between the members. The constructor offers two kinds of
 * room, table/7 for Ann and Bob and alone for whoever asks, while the club tests use the server's
 * own club rooms. TicketOf, Connect and Enter do the way in, and a Member collects the frames its
 * link hears. Tests send, let World.Settle or World.Pass run the server, and then look at what was
 * heard.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using static Wire.VoiceFrameKind;

namespace Server.Tests;

public sealed class VoiceRelayTests : WorldTests
{
    readonly RelayRoom _room;
    readonly ScriptedPlayer _ann;
    readonly ScriptedPlayer _bob;

    public VoiceRelayTests()
    {
        _ann = World.Join();
        _bob = World.Join();
        _room = Relay.NewRoom();
        // A null room is a refusal. Any id under alone is admitted and gets a new room per call,
        // which keeps an outsider apart from the table.
        Relay.Offer("table", (account, id) => id == "7" && (account.Id == _ann.Id || account.Id == _bob.Id) ? _room : null);
        Relay.Offer("alone", (_, _) => Relay.NewRoom());
    }

    VoiceRelay Relay => World.Server.Voice;

    [Fact]
    public void Only_those_whom_the_feature_admits_get_a_ticket()
    {
        Assert.Equal(200, AskForTicket(_ann.Token).Status);
        Assert.Equal(401, AskForTicket("forged").Status);
        Assert.Equal(403, AskForTicket(World.Join().Token).Status);
        Assert.All(["table/8", "club/7", "table", ""], room => Assert.Equal(403, AskForTicket(_ann.Token, room).Status));

        // The same token got 200 before, so the 403 comes from the closed room. Maintenance then
        // refuses even alone, which admits whoever asks.
        _room.Close();
        Assert.Equal(403, AskForTicket(_ann.Token).Status);
        World.Server.Commands.BeginMaintenance();
        Assert.Equal(503, AskForTicket(_ann.Token, "alone/1").Status);
    }

    [Fact]
    public void Who_comes_and_goes_without_end_has_to_wait_as_everybody_in_the_room_hears_of_it()
    {
        for (int time = 0; time < 20; time++)
            Connect(TicketOf(_ann)).Link.Close();
        Assert.Equal((429, 200), (AskForTicket(_ann.Token).Status, AskForTicket(_bob.Token).Status));

        World.Pass(20);
        Assert.Equal(200, AskForTicket(_ann.Token).Status);
    }

    [Theory]
    [InlineData("forged")]
    [InlineData("old")]
    [InlineData("used")]
    [InlineData("of one thrown out")]
    [InlineData("of a dropped account")]
    public void Nobody_gets_in_with_a_ticket_that_is(string flaw)
    {
        // The ticket is drawn before anything is spoiled, because an expulsion or a dropped
        // account must also void tickets already handed out.
        string ticket = flaw == "forged" ? "" : TicketOf(_ann);
        Action spoil = flaw switch
        {
            "old" => () => World.Pass(31),
            "used" => () => Connect(ticket).Link.Close(),
            "of one thrown out" => () => _room.ThrowOut(_ann.Id),
            "of a dropped account" => () => Relay.Drop(_ann.Account),
            _ => World.Settle,
        };
        spoil();

        var intruder = Connect(ticket);
        Assert.Empty(intruder.Heard);
        Assert.True(intruder.HasEnded);
        Assert.Empty(_room.People);
    }

    [Fact]
    public void The_relay_writes_the_sender_and_passes_on_none_of_its_own_words_and_nothing_to_other_rooms()
    {
        var bob = Connect(TicketOf(_bob));
        var outsider = Connect(TicketOf(World.Join(), "alone/1"));
        var ann = Connect(TicketOf(_ann));
        // Ann sends every kind of frame, the relay's own ones included, under sender 999. After
        // his Welcome and her Joined, Bob may hear only the four kinds meant for members, under
        // the number that came with Joined.
        foreach (var kind in Enum.GetValues<VoiceFrameKind>())
            ann.Link.Send(VoiceFrame.WithText(kind, "somebody", sender: 999));
        World.Settle();

        Assert.Equal([Welcome, Joined, Sound, LastSound, Picture, Text], bob.Heard.Select(frame => frame.Kind));
        Assert.Equal(_ann.Id, bob.Heard[1].Text);
        Assert.All(bob.Heard[2..], frame => Assert.Equal(bob.Heard[1].Sender, frame.Sender));
        Assert.Equal(Welcome, Assert.Single(outsider.Heard).Kind);
    }

    /// <summary>Hundreds may be there, and no page shows a camera.</summary>
    [Fact]
    public void A_clubs_room_passes_on_voices_and_no_pictures()
    {
        var owner = World.Join().On(LineKind.Club);
        var club = Found(owner);
        var (bob, ann) = (Enter(World.Join().On(LineKind.Club), club), Enter(owner, club));
        // The owner may speak, so a frame that fails to arrive is held back for its kind. The
        // picture goes first and would be heard before the sound.
        World.Server.Feature<ClubRooms>().RoomOf(club)!.Voice.LetSpeak([owner.Id]);

        ann.Link.Send(new(Picture));
        ann.Link.Send(new(Sound));
        World.Settle();

        Assert.Equal([Sound], bob.Heard.Select(frame => frame.Kind).Where(kind => kind is Sound or Picture));
    }

    /// <summary>That would take all processors for a moment, again and again.</summary>
    [Fact]
    public void A_crowd_does_not_get_a_voice_all_at_the_same_moment()
    {
        Relay.Offer("crowd", (_, _) => _room);
        Member[] crowd = [.. Enumerable.Range(0, 50).Select(_ => Connect(TicketOf(World.Join(), "crowd/1")))];
        World.Pass(1);
        crowd[0].Link.Send(new(Sound));

        // Holds the running total after each millisecond, from zero on. The differences between
        // neighbours are the new hearers per step, and a limit of 25 spreads the 49 over at least
        // two steps.
        List<int> hearers = [0];
        for (int milliseconds = 0; milliseconds < 30; milliseconds++)
        {
            World.Time.Advance(TimeSpan.FromMilliseconds(1));
            World.Settle();
            hearers.Add(crowd.Count(member => member.Heard.Exists(frame => frame.Kind == Sound)));
        }

        Assert.Equal(49, hearers[^1]);
        Assert.InRange(hearers.Zip(hearers.Skip(1), (before, now) => now - before).Max(), 1, 25);
    }

    [Fact]
    public void When_a_crowd_writes_without_end_some_of_it_is_read_and_the_rest_must_wait_but_not_who_has_written_nothing_yet()
    {
        const int Writers = 100;
        World.Server.Feature<RoomResidents>().KeepStill = true;
        var club = Found(_ann.On(LineKind.Club));
        var reader = Enter(_ann.On(LineKind.Club), club);
        var quiet = Enter(_bob.On(LineKind.Club), club);
        ScriptedPlayer[] people = [.. Enumerable.Range(0, Writers).Select(_ => World.Join())];
        Member[] crowd = [.. people.Select(person => Enter(person.On(LineKind.Club), club))];
        int Read(string line) => reader.Heard.Count(frame => frame.Kind == Text && frame.Text.Contains(line));

        for (int time = 0; time < 5; time++)
            Write("Hello!", crowd);
        // Five hundred lines went in within a tenth of a second, and fifty to a hundred come out.
        // A writer gets at most one error for five lines.
        Assert.InRange(Read("Hello!"), Writers / 2, Writers);
        Assert.Contains(people, person => person.All("errorMessageSent").Count == 1);
        Assert.All(people, person => Assert.InRange(person.All("errorMessageSent").Count, 0, 1));

        World.Pass(1.5);
        for (int time = 0; time < 5; time++)
            Write("Hello again!", crowd);
        // The crowd writes anew just before, yet the first line of somebody silent until now still
        // gets through.
        Write("Good evening!", quiet);
        Assert.Equal(1, Read("Good evening!"));
    }

    [Theory]
    [InlineData(Sound, 1000)]
    [InlineData(Text, 20)]
    public void What_comes_too_fast_is_dropped(VoiceFrameKind kind, int passed)
    {
        var bob = Connect(TicketOf(_bob));
        var ann = Connect(TicketOf(_ann));
        Repeat(ann, kind, 1500);

        Assert.Equal(passed, bob.Heard.Count(frame => frame.Kind == kind));
        // Too many frames cost only the surplus here, 500 sounds or 1480 texts of the 1500, and
        // not the connection.
        Assert.False(ann.HasEnded);
    }

    [Theory]
    [InlineData("a flood")]
    [InlineData("a huge packet")]
    [InlineData("half a frame")]
    [InlineData("a dropped account")]
    [InlineData("a second connection")]
    public void A_connection_is_ended_by(string cause)
    {
        var bob = Connect(TicketOf(_bob));
        var ann = Connect(TicketOf(_ann));
        // Half a frame goes out through the bare socket, past the framing of VoiceLink. The second
        // connection is for another room and still ends the first, so the limit holds per account
        // and not per room.
        Action happen = cause switch
        {
            "a flood" => () => Repeat(ann, Ping, 3000),
            "a huge packet" => () => ann.Link.Send(new(Sound, new byte[Opus.LargestPacket + 1])),
            "half a frame" => () => ann.Socket.SendAsync(new byte[] { 200, 0, 1 }, WebSocketMessageType.Binary, true, default),
            "a dropped account" => () => Relay.Drop(_ann.Account),
            _ => () => Connect(TicketOf(_ann, "alone/1")),
        };
        happen();
        World.Pass(1);

        Assert.True(ann.HasEnded);
        // Pings may fall in between during the second that passes, so they are left out. Left must
        // come exactly once.
        Assert.Equal([Welcome, Joined, Left], bob.Heard.Select(frame => frame.Kind).Where(kind => kind != Ping));
        Assert.Equal([_bob.Account], _room.People);
    }

    void Repeat(Member member, VoiceFrameKind kind, int times)
    {
        for (int i = 0; i < times; i++)
        {
            member.Link.Send(new(kind));
            World.Settle();
        }
    }

    void Write(string line, params Member[] writers)
    {
        string text = new JsonObject { ["message"] = line }.ToJsonString();
        // All lines are sent before the clock moves by 20 milliseconds, so they reach the server
        // as one burst.
        Array.ForEach(writers, writer => writer.Link.Send(VoiceFrame.WithText(Text, text)));
        World.Pass(.02);
    }

    WebAnswer AskForTicket(string token, string room = "table/7")
    {
        var request = new JsonObject { ["accessToken"] = token, ["room"] = room };
        return World.Server.Answer(new("POST", new(World.Address, "/voice/ticket"), request.ToJsonString()));
    }

    Club Found(ScriptedPlayer owner)
    {
        owner.Emit("createMyClub");
        return World.Server.Feature<ClubRegister>().OwnedBy(owner.Account)!;
    }

    Member Enter(ScriptedPlayer player, Club club)
    {
        player.Emit("visitClub", new JsonObject { ["clubId"] = club.Id });
        return Connect(TicketOf(player, $"club/{club.Id}"));
    }

    string TicketOf(ScriptedPlayer player, string room = "table/7") =>
        Payload.Parse(AskForTicket(player.Token, room).Body).NeedText("ticket");

    Member Connect(string ticket)
    {
        Member? member = null;
        // The posted work stays in RunAsync for as long as the link lives, so Connect returns
        // while it is still running. Settle must get it past the dial first, or the member
        // returned would be null. HasEnded turns true once RunAsync has returned, which is how
        // tests see that a connection is over.
        World.Server.Post(async () =>
        {
            using var socket = await World.Dial(new(World.Address, $"/voice?ticket={ticket}"), CancellationToken.None);
            member = new(socket, new(socket, World.Time));
            await member.Link.RunAsync(member.Heard.Add, CancellationToken.None);
            member.HasEnded = true;
        });
        World.Settle();
        return member!;
    }

    sealed record Member(WebSocket Socket, VoiceLink Link)
    {
        public List<VoiceFrame> Heard { get; } = [];

        public bool HasEnded { get; set; }
    }
}
