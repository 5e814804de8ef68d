/*
 * Puts a socket full of ready frames at the far end of the main, chat and voice lines, and checks
 * that the game loop stays in step with it. An Open method builds the line over a new
 * FloodingSocket, Pass moves the fake clock and the loop frame by frame, and the handlers note
 * what is heard. The tests bound how much is read in a frame, how much is kept, and what may be
 * dropped.
 */
using System.Net.WebSockets;
using System.Text;
using Microsoft.Extensions.Time.Testing;

namespace Game.Tests;

/// <summary>The other end of the line has its next frame ready at any time.</summary>
public sealed class FloodedLineTests : IDisposable
{
    const int Flood = 1000;
    /// <summary>
    /// The most frames that one step of the loop may take from the socket; a flood of 1,000 thus
    /// needs at least three steps.
    /// </summary>
    const int MostAtOnce = 400;
    const string Peer = "peer";
    const string Address = "http://127.0.0.1";

    /// <summary>
    /// Moves in Pass and nowhere else, so no test depends on the speed of the computer.
    /// </summary>
    readonly FakeTimeProvider _time = new();
    readonly GameLoop _loop;
    readonly Handlers _handlers = new();
    /// <summary>
    /// Set by WebTo, so a line must be opened before a test asks the socket anything.
    /// </summary>
    FloodingSocket _socket = null!;

    public FloodedLineTests()
    {
        Log.Output = TextWriter.Null;
        _loop = new(new GameThread(), _time) { KeepsWorkOnItsThread = true };
    }

    public void Dispose() => _loop.Dispose();

    /// <summary>Or all that comes while a frame takes longer would pile up in the memory.</summary>
    [Theory]
    [InlineData("main")]
    [InlineData("chat")]
    [InlineData("voice")]
    public void A_line_is_read_no_faster_than_the_game_hears_it(string line)
    {
        List<string> heard = [];
        // Every frame has an event name of its own, so none can stand in for another, and the list
        // shows a loss as well as a wrong order.
        for (int number = 0; number < Flood; number++)
            _handlers.Add($"{number}", news => heard.Add(news["name"].Text!));
        if (line == "main")
            OpenMain(Enumerable.Range(0, Flood).Select(number => $$"""42["{{number}}",{"name":{{number}}}]"""));
        else if (line == "chat")
            OpenChat(Enumerable.Range(0, Flood).Select(number => $$"""{"eventName":"{{number}}","name":{{number}}}"""));
        else
            OpenVoice(Enumerable.Range(0, Flood).Select(number => Voice(VoiceFrameKind.Joined, number, $"{number}"))).PeerJoined += peer => heard.Add(peer.Id);

        PassWholeFlood();
        Assert.Equal(Enumerable.Range(0, Flood).Select(number => $"{number}"), heard);
    }

    [Fact]
    public void What_a_server_never_takes_is_not_kept_for_it()
    {
        // The far end takes nothing, so what is emitted has to pile up on this side.
        var line = OpenMain([], reads: false);
        Pass(frames: 5);
        int kept = 0;
        // Emit says no when it keeps no more. The bound of 100,000 ends the loop if it never does,
        // and the range below then fails.
        while (line.Emit("news", "{}") && kept < 100 * Flood)
            kept++;

        Assert.InRange(kept, 100, 10 * Flood);
    }

    /// <summary>What the player waits for comes behind them.</summary>
    [Theory]
    [InlineData("2")]
    [InlineData("4399[]")]
    public void Pings_and_answers_without_end_hold_nothing_up(string frame)
    {
        OpenMain(Enumerable.Repeat(frame, 100 * Flood));
        Pass(frames: 20);
        // All 100,000 frames are gone after 20 steps, so they can't delay what stands behind them.
        Assert.True(_socket.IsEmpty);
        Assert.InRange(_socket.Heard, 1, 20);
    }

    [Fact]
    public void A_voice_room_without_end_is_known_in_part()
    {
        // 10,000 different senders of the same name. Their numbers need both bytes of the header:
        // 9,999 is sent as 15 and 39, for 39 * 256 + 15.
        var room = OpenVoice(Enumerable.Range(0, 10 * Flood).Select(number => Voice(VoiceFrameKind.Joined, number, "peer")));
        Pass(frames: 200);
        Assert.InRange(room.Peers.Count, Flood, 2 * Flood);
    }

    [Fact]
    public void Of_a_flood_of_texts_in_a_voice_room_some_are_heard_and_the_last()
    {
        List<string> heard = [];
        // The sender joins before the first text, since a text belongs to a peer that the room
        // knows.
        var texts = Enumerable.Range(1, Flood).Select(number => Voice(VoiceFrameKind.Text, sender: 1, $"{number}"));
        OpenVoice(texts.Prepend(Voice(VoiceFrameKind.Joined, sender: 1, Peer))).TextReceived += (_, text) => heard.Add(text);
        Pass(frames: 200);

        Assert.InRange(heard.Count, 50, 300);
        // Texts in between may be dropped, but the newest, "1000", must come through.
        Assert.Equal($"{Flood}", heard[^1]);
    }

    /// <summary>It comes late, and what the player has done meanwhile must not be taken back by it.</summary>
    [Fact]
    public void The_last_of_a_flood_counts_as_old_as_it_is()
    {
        List<(string, int?)> heard = [];
        var line = OpenMain([.. Enumerable.Repeat("""42["balance",{},5]""", Flood), """42["payment",{},9]"""]);
        foreach (string name in new[] { "balance", "payment" })
            _handlers.Add(name, _ => heard.Add((name, line.LastHandled)));
        Pass(frames: 200);

        // The last balance is heard after the payment although it was sent before it. It must
        // still report its own number, 5, and not the 9 that was reached meanwhile.
        Assert.Equal([("payment", 9), ("balance", 5)], heard.TakeLast(2));
    }

    /// <summary>Each of its scans takes as long as a whole picture, and the voices wait behind it.</summary>
    [AvaloniaTheory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_picture_that_would_keep_the_decoder_busy_is_not_shown(bool isSlow, int shown)
    {
        // Both pictures are of the same width, so it is not the width that decides.
        byte[] picture = isSlow ? TestPictures.Slow(width: 480) : TestPictures.TwoColours(480, 480);
        var room = OpenVoice([Voice(VoiceFrameKind.Joined, sender: 1, Peer), Voice(VoiceFrameKind.Picture, sender: 1, picture)]);
        Pass(frames: 20);

        Assert.Equal(shown, room.Peer(Peer)!.Picture.Count);
    }

    static byte[] Voice(VoiceFrameKind kind, int sender, string text) => Voice(kind, sender, Encoding.UTF8.GetBytes(text));

    /// <summary>The clock stays at zero.</summary>
    static byte[] Voice(VoiceFrameKind kind, int sender, byte[] data) =>
        [(byte)data.Length, (byte)(data.Length >> 8), (byte)kind, (byte)sender, (byte)(sender >> 8), 0, 0, 0, 0, .. data];

    void Pass(int frames)
    {
        for (; frames > 0; frames--)
        {
            // A frame is a fiftieth of a second: 200 frames make four seconds.
            _time.Advance(TimeSpan.FromSeconds(.02));
            _loop.Step();
        }
    }

    void PassWholeFlood()
    {
        while (!_socket.IsEmpty)
        {
            // Steps singly, because the limit holds for each frame and a sum over several would
            // hide a burst.
            int before = _socket.Taken;
            Pass(frames: 1);
            Assert.InRange(_socket.Taken - before, 0, MostAtOnce);
        }

        // The socket is empty before the last frames have reached their handlers.
        Pass(frames: 5);
    }

    SocketIoClient OpenMain(IEnumerable<string> frames, bool reads = true)
    {
        // The opening of a Socket.IO line: the handshake with its ping times in milliseconds, then
        // the connect packet. Events count after these two, so they go in front of the flood.
        string[] greeting = ["""0{"pingInterval":9000,"pingTimeout":9000}""", "40"];
        var line = WebTo(WebSocketMessageType.Text, greeting.Concat(frames).Select(Encoding.UTF8.GetBytes), reads).SocketTo(() => Address, [], _handlers);
        line.Open();
        return line;
    }

    void OpenChat(IEnumerable<string> frames) =>
        WebTo(WebSocketMessageType.Binary, frames.Select(Encoding.UTF8.GetBytes)).PlainSocketTo(() => Address, [], _handlers).Open();

    VoiceRoom OpenVoice(IEnumerable<byte[]> frames)
    {
        // The room and its devices share one Web, and with it the loop and the fake clock.
        var web = WebTo(WebSocketMessageType.Binary, frames);
        var devices = new VoiceDevices(web, new NotingSpeaker(_time), new TestMicrophone(_time), new TestCamera(_time));
        return GameLoop.Add(new VoiceRoom(new(() => Address, () => "token", "test/room")) { Devices = devices });
    }

    Web WebTo(WebSocketMessageType type, IEnumerable<byte[]> frames, bool reads = true)
    {
        // The frames are all made here, so building them takes no time from the loop. Whatever
        // address is asked for, the line gets this one socket.
        _socket = new(type, [.. frames], reads);
        return new(_loop, new Tickets(), (_, _) => Task.FromResult<WebSocket>(_socket));
    }

    /// <summary>
    /// Answers any web request with the same ticket, so that nothing leaves the computer.
    /// </summary>
    sealed class Tickets : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            Task.FromResult(new HttpResponseMessage { Content = new StringContent("""{"ticket":"one"}""") });
    }
}
