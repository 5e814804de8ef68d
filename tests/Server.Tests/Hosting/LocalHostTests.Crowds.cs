using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using SkiaSharp;

namespace Server.Tests;

// One who does their worst, and a second player who must not feel it.
public sealed partial class LocalHostTests
{
    const int Crowd = 60;
    const int MoreThanAtOnce = 20;

    [Theory]
    [InlineData("events")]
    [InlineData("requests")]
    [InlineData("arrivals")]
    public async Task Whoever_piles_up_work_keeps_nobody_else_waiting(string kind)
    {
        using var mayEnd = new ManualResetEventSlim();
        await using var host = await StartAsync();
        using var player = await SignInAsync(host, await CreateTokenAsync(host));
        var identity = await CreateTokenAsync(host, "another-device-of-the-crowd");
        using var other = await SignInAsync(host, identity);
        var started = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var doneBeforePlayer = new TaskCompletionSource<int>(TaskCreationOptions.RunContinuationsAsynchronously);
        int done = 0;
        void TakeLong()
        {
            started.TrySetResult();
            mayEnd.Wait(_patience.Token);
            done++;
        }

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
        await started.Task.WaitAsync(_patience.Token);
        await SayAsync(player, """42["quick"]""");
        await SayGoodbyeAsync(player);
        mayEnd.Set();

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
            server.Feature<ProfileEdits>().Changed += painted => order.Add(painted.Name == "Vincent" ? "name" : "picture");
            server.Rules.Writing += (_, _) => order.Add("rules");
            // The picture has to wait until these are done.
            for (int place = 0; place < MoreThanAtOnce; place++)
                server.Beside(() => mayEnd.Wait(Timeout.Infinite, _patience.Token), _ => { });
            return true;
        });

        await SayAsync(painter, $"""421["updateProfile",{picture.ToJsonString()}]""");
        await SayAsync(painter, """42["updateProfile",{"name":"Vincent"}]""");
        await HearAsync(painter, packet => packet.Kind == PacketKind.Ack);
        await SayAsync(player, """42["sendRules"]""");
        await HearAsync(player, "rulesSent");
        mayEnd.Set();
        await HearAsync(painter, "profileUpdated");
        await HearAsync(painter, "profileUpdated");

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
            server.Beside(() => mayBegin.Wait(Timeout.Infinite, _patience.Token), _ => { });
            return true;
        });

        List<WebSocket> crowd = [];
        for (int number = 0; number < Crowd; number++)
        {
            var one = await CreateTokenAsync(host, $"another-device-of-the-crowd-{number}");
            crowd.Add(await UploadAsync(host, one, TestPictures.TwoColours(20, 20, format), caller));
        }

        var identity = await CreateTokenAsync(host);
        using var player = await UploadAsync(host, identity, TestPictures.TwoColours(500, 500));
        mayBegin.Set();
        await HearAsync(player, "profileUpdated");

        Assert.Equal(2, await host.AskAsync(_ => order.IndexOf(identity.NeedText("id"))));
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
        var busy = host.AskAsync(_ => mayEnd.Wait(Timeout.Infinite, _patience.Token));

        using var again = new HttpRequestMessage(HttpMethod.Get, new Uri(host.Address, path));
        again.Headers.IfNoneMatch.Add(first.Headers.ETag!);
        using var second = await _http.GetAsync(new Uri(host.Address, path), _patience.Token);
        int third = await StatusOfAsync(again);
        mayEnd.Set();

        Assert.True(await busy);
        Assert.Equal(await first.Content.ReadAsStringAsync(), await second.Content.ReadAsStringAsync());
        Assert.Equal((HttpStatusCode.OK, 304), (second.StatusCode, third));
    }

    [Fact]
    public async Task One_address_has_room_for_hundreds_of_players_and_who_comes_too_many_is_told()
    {
        // A line that says nothing for long is closed. On the server's clock none ever has, however slowly all of them come.
        await using var host = await StartAsync(new FakeTimeProvider());
        var tokens = await host.AskAsync(server => Enumerable.Range(0, 1001)
            .Select(number => new WebCall("POST", new(host.Address, "/users/createToken"), $$"""{"deviceId":"device-of-player-{{number}}"}"""))
            .Select(call => Payload.Parse(server.Answer(call).Body).NeedText("accessToken")).ToList());
        List<WebSocket> lines = [];
        foreach (string token in tokens.SkipLast(1))
            lines.Add(await SignInAsync(host, token, Stranger));

        Assert.StartsWith("Too many players", await RefusalAsync(host, tokens[^1], Stranger));
        using var elsewhere = await SignInAsync(host, tokens[^1], Neighbour);

        // Whoever comes back while the old line is still open has that one's place.
        using var back = await SignInAsync(host, tokens[0], Stranger);
        await SayGoodbyeAsync(lines[1]);
        using var inItsPlace = await SignInAsync(host, tokens[^1], Stranger);
        Assert.StartsWith("Too many players", await RefusalAsync(host, tokens[1], Stranger));
        lines.ForEach(line => line.Dispose());
    }


    /// <summary>When this ends, the server has the picture.</summary>
    async Task<WebSocket> UploadAsync(LocalHost host, Payload identity, byte[] picture, string? caller = ThisMachine)
    {
        var line = await SignInAsync(host, identity, caller);
        await SayAsync(line, $$"""421["updateProfile",{"image":"{{Convert.ToBase64String(picture)}}"}]""");
        await HearAsync(line, packet => packet.Kind == PacketKind.Ack);
        return line;
    }

    /// <summary>A server that has no connection left lets nobody in, and may even end.</summary>
    [Fact]
    public async Task Connections_that_only_stand_about_make_room_for_others()
    {
        // On the server's clock nobody stands there for long.
        await using var host = await StartAsync(new FakeTimeProvider());
        using var player = await SignInAsync(host, await CreateTokenAsync(host));
        using var line = await OpenAsync(host, "/socket.io/");
        var endOfLine = Record.ExceptionAsync(() => HearAsync(line, "nothing"));
        List<TcpClient> idlers = [new(host.Address.Host, host.Address.Port)];
        var end = Record.ExceptionAsync(async () => await idlers[0].GetStream().ReadExactlyAsync(new byte[1], _patience.Token));
        while (!end.IsCompleted || !endOfLine.IsCompleted)
            idlers.Add(new(host.Address.Host, host.Address.Port));

        Assert.All([await end, await endOfLine], Assert.NotNull);
        await SayAsync(player, """42["sendRules"]""");
        await HearAsync(player, "rulesSent");
        idlers.ForEach(idler => idler.Dispose());
    }

    [Fact]
    public async Task An_account_that_comes_again_and_again_leaves_no_crowd_of_old_lines_behind()
    {
        // On the server's clock a line that was replaced is never late in hanging up.
        await using var host = await StartAsync(new FakeTimeProvider());
        var identity = await CreateTokenAsync(host);
        List<WebSocket> lines = [await SignInAsync(host, identity)];
        var end = Record.ExceptionAsync(() => HearAsync(lines[0], "nothing"));
        for (int more = 0; more < 300; more++)
            lines.Add(await SignInAsync(host, identity));

        Assert.NotNull(await end);
        lines.ForEach(line => line.Dispose());
    }

    async Task<string?> RefusalAsync(LocalHost host, string token, string caller)
    {
        using var line = await ConnectAsync(host, token, caller);
        return (await HearAsync(line, "errorMessageSent"))["message"].Text;
    }

    /// <summary>When this ends, the server has taken all that was said before.</summary>
    async Task SayGoodbyeAsync(WebSocket socket)
    {
        await SayAsync(socket, "41");
        await Assert.ThrowsAsync<WebSocketException>(() => HearAsync(socket, "nothing more"));
    }

    /// <summary>Connects as one who is signed in already, and is gone again at once.</summary>
    async Task SayHelloAsync(LocalHost host, Payload identity)
    {
        using var socket = await OpenAsync(host, $"/socket.io/?EIO=4&transport=websocket&accessToken={identity["accessToken"].Text}");
        await SayAsync(socket, "40");
        await new FrameReader(socket).ReadAsync(_patience.Token);
    }
}
