/*
 * Runs a real host and loads it through sockets and HTTP, mostly judging by the order in which
 * work gets done and not by how long it takes. The usual path is to block the server or its side
 * work with an event, pile up requests, let the second player ask, release the event and read the
 * order. Handlers are added and results read inside host.AskAsync, so that this happens in the
 * server's own turn. Waits end with _patience, so a hang becomes a failure.
 */
using System.Diagnostics;
using System.Net;
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Server.Tests;

// One who does their worst, and a second player who must not feel it.
public sealed partial class LocalHostTests
{
    const int Crowd = 60;
    /// <summary>
    /// Has to exceed the number of pieces that Beside runs at once, or the picture would find a
    /// free place and not wait.
    /// </summary>
    const int MoreThanAtOnce = 20;

    [Theory]
    [InlineData("events")]
    [InlineData("requests")]
    [InlineData("arrivals")]
    public async Task Whoever_piles_up_work_keeps_nobody_else_waiting(string kind)
    {
        // Declared before the host and so disposed after it: work that still waits on the event
        // does not find it gone.
        using var mayEnd = new ManualResetEventSlim();
        await using var host = await StartAsync();
        using var player = await SignInAsync(host, await CreateTokenAsync(host));
        var identity = await CreateTokenAsync(host, "another-device-of-the-crowd");
        using var other = await SignInAsync(host, identity);
        // The result is set inside a server handler. Without this option the rest of the test
        // could run right there and hold up the server itself.
        var started = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var doneBeforePlayer = new TaskCompletionSource<int>(TaskCreationOptions.RunContinuationsAsynchronously);
        int done = 0;
        void TakeLong()
        {
            started.TrySetResult();
            // Only work that begins before mayEnd is set really waits; the rest of the crowd
            // passes straight through and is merely counted.
            mayEnd.Wait(_patience.Token);
            done++;
        }

        // Both players have signed in by now, so the SignedIn handler slows down only the arrivals
        // of the crowd.
        await host.AskAsync(server =>
        {
            server.Main.On("slow", (_, _) => TakeLong());
            server.Main.On("quick", (_, _) => doneBeforePlayer.SetResult(done));
            server.Main.SignedIn += _ => TakeLong();
            server.Web.Get("/slow", _ =>
            {
                TakeLong();
                return WebAnswer.Text("");
            });
            return true;
        });
        Func<Task> trouble = kind switch
        {
            "events" => () => SayAsync(other, """42["slow"]"""),
            "requests" => () => _http.GetStringAsync(new Uri(host.Address, "/slow"), _patience.Token),
            _ => () => SayHelloAsync(host, identity),
        };

        var crowd = Task.WhenAll(Enumerable.Range(0, Crowd).Select(_ => trouble()));
        // The server must be stuck in the first piece before "quick" is sent, or "quick" could be
        // served before there is any crowd.
        await started.Task.WaitAsync(_patience.Token);
        await SayAsync(player, """42["quick"]""");
        // Makes sure that "quick" has reached the server before the block is lifted. Otherwise the
        // crowd could be finished first merely because the question was still on its way.
        await SayGoodbyeAsync(player);
        mayEnd.Set();

        // At least 1, because the piece that blocked the server ends first. At most 20 of the 60
        // may go ahead; a single queue in order of arrival could let all of them through.
        Assert.InRange(await doneBeforePlayer.Task.WaitAsync(_patience.Token), 1, Crowd / 3);
        await crowd;
    }

    [Fact]
    public async Task A_picture_that_takes_long_to_look_at_holds_up_only_what_its_sender_sends_after_it()
    {
        using var mayEnd = new ManualResetEventSlim();
        await using var host = await StartAsync();
        using var player = await SignInAsync(host, await CreateTokenAsync(host));
        using var painter = await SignInAsync(host, await CreateTokenAsync(host, "another-device-of-a-painter"));
        var picture = new JsonObject { ["image"] = Convert.ToBase64String(TestPictures.TwoColours(40, 40)) };
        List<string> order = [];
        await host.AskAsync(server =>
        {
            // Both edits raise Changed. The name is not yet "Vincent" when the picture is done,
            // and that tells them apart.
            server.Feature<ProfileEdits>().Changed += painted => order.Add(painted.Name == "Vincent" ? "name" : "picture");
            server.Rules.Writing += (_, _) => order.Add("rules");
            // The picture has to wait until these are done.
            for (int place = 0; place < MoreThanAtOnce; place++)
                server.Beside(() => mayEnd.Wait(Timeout.Infinite, _patience.Token), _ => { });
            return true;
        });

        // The 1 after 42 asks for an acknowledgement. The name change below carries no such
        // number, so the one awaited next belongs to the picture, and it comes while the picture
        // still waits.
        await SayAsync(painter, $"""421["updateProfile",{picture.ToJsonString()}]""");
        await SayAsync(painter, """42["updateProfile",{"name":"Vincent"}]""");
        await HearAsync(painter, packet => packet.Kind == PacketKind.Ack);
        await SayAsync(player, """42["sendRules"]""");
        await HearAsync(player, "rulesSent");
        // Released only after the other player has the rules, which proves that they did not wait
        // for the picture.
        mayEnd.Set();
        await HearAsync(painter, "profileUpdated");
        await HearAsync(painter, "profileUpdated");

        // Distinct keeps the first of each, as an event may be raised more than once. The name
        // comes last although it needs no side work: one sender's edits keep their order.
        Assert.Equal(["rules", "picture", "name"], await host.AskAsync(_ => order.Distinct().ToList()));
    }

    [Theory]
    [InlineData(ThisMachine, SKEncodedImageFormat.Png)]
    [InlineData(Stranger, SKEncodedImageFormat.Jpeg)]
    public async Task A_crowd_with_slow_pictures_or_of_one_address_neither_keeps_out_nor_holds_up_a_usual_one(
        string? caller, SKEncodedImageFormat format)
    {
        using var mayBegin = new ManualResetEventSlim();
        using var mayEnd = new ManualResetEventSlim();
        await using var host = await StartAsync();
        List<string> order = [];
        await host.AskAsync(server =>
        {
            server.Feature<ProfileEdits>().Changed += painted => order.Add(painted.Id);
            // One picture after the other, so that their order is certain.
            server.Beside(() => mayEnd.Wait(Timeout.Infinite, _patience.Token), _ => { });
            // Ending this piece lets the pictures begin, while the one above keeps its place until
            // the test is over.
            server.Beside(() => mayBegin.Wait(Timeout.Infinite, _patience.Token), _ => { });
            return true;
        });

        List<WebSocket> crowd = [];
        // Each upload returns once the server has the picture, so all sixty are waiting before the
        // usual player sends theirs.
        for (int number = 0; number < Crowd; number++)
        {
            var one = await CreateTokenAsync(host, $"another-device-of-the-crowd-{number}");
            crowd.Add(await UploadAsync(host, one, TestPictures.TwoColours(20, 20, format), caller));
        }

        var identity = await CreateTokenAsync(host);
        using var player = await UploadAsync(host, identity, TestPictures.TwoColours(500, 500));
        mayBegin.Set();
        await HearAsync(player, "profileUpdated");

        // Index 1 means that a single picture of the crowd went ahead. An upload that was never
        // handled would give -1.
        Assert.Equal(1, await host.AskAsync(_ => order.IndexOf(identity.NeedText("id"))));
        crowd.ForEach(line => line.Dispose());
        mayEnd.Set();
    }

    [Theory]
    [InlineData("/docs/shop.json")]
    [InlineData("/docs/globalRank.json")]
    [InlineData("/buildInfo.json")]
    [InlineData("/remoteConfig.json")]
    [InlineData("/badges/first-win.png")]
    [InlineData("/club/gifts/gift-rose")]
    public async Task Who_fetches_what_is_the_same_for_all_needs_no_turn_and_gets_it_once(string path)
    {
        await using var host = await StartWithOwnClockAsync();
        using var first = await _http.GetAsync(new Uri(host.Address, path), _patience.Token);
        using var mayEnd = new ManualResetEventSlim();
        // Occupies the server's turn. A request that needed one would hang until _patience ran
        // out, so the two answers below must come from elsewhere.
        var busy = host.AskAsync(_ => mayEnd.Wait(Timeout.Infinite, _patience.Token));

        using var again = new HttpRequestMessage(HttpMethod.Get, new Uri(host.Address, path));
        // Sends back the tag of the first answer, so an unchanged document is answered with 304
        // and no body.
        again.Headers.IfNoneMatch.Add(first.Headers.ETag!);
        using var second = await _http.GetAsync(new Uri(host.Address, path), _patience.Token);
        int third = await StatusOfAsync(again);
        mayEnd.Set();

        Assert.True(await busy);
        Assert.Equal(await first.Content.ReadAsStringAsync(), await second.Content.ReadAsStringAsync());
        Assert.Equal((HttpStatusCode.OK, 304), (second.StatusCode, third));
    }

    /// <summary>However quick the machine is. Signing in is much work, and those who play would have to wait.</summary>
    [Fact]
    public async Task Lines_without_end_come_in_at_a_steady_pace()
    {
        await using var host = await StartAsync();
        var watch = Stopwatch.StartNew();

        var lines = await Task.WhenAll(Enumerable.Range(0, 300).Select(_ => OpenAsync(host, "/chat")));

        // There is only a lower limit: 300 lines in half a second is the fastest pace allowed, and
        // a slow machine cannot fail the test.
        Assert.InRange(watch.Elapsed.TotalSeconds, .5, double.MaxValue);
        Array.ForEach(lines, line => line.Dispose());
    }

    /// <summary>When this ends, the server has the picture.</summary>
    async Task<WebSocket> UploadAsync(LocalHost host, Payload identity, byte[] picture, string? caller = ThisMachine)
    {
        var line = await SignInAsync(host, identity, caller);
        await SayAsync(line, $$"""421["updateProfile",{"image":"{{Convert.ToBase64String(picture)}}"}]""");
        await HearAsync(line, packet => packet.Kind == PacketKind.Ack);
        return line;
    }

    /// <summary>When this ends, the server has taken all that was said before.</summary>
    async Task SayGoodbyeAsync(WebSocket socket)
    {
        // 41 is Socket.IO's disconnect. The server reads a line in order and then closes it, so
        // the failed read below shows that it got this far.
        await SayAsync(socket, "41");
        await Assert.ThrowsAsync<WebSocketException>(() => HearAsync(socket, "nothing more"));
    }

    /// <summary>Connects as one who is signed in already, and is gone again at once.</summary>
    async Task SayHelloAsync(LocalHost host, Payload identity)
    {
        using var socket = await OpenAsync(host, $"/socket.io/?EIO=4&transport=websocket&accessToken={identity["accessToken"].Text}");
        await SayAsync(socket, "40");
        // Waits for a single frame, whichever it is, and then drops the line.
        await new FrameReader(socket).ReadAsync(_patience.Token);
    }
}
