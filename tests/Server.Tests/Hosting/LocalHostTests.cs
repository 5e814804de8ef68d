/*
 * Runs the server on loopback and deals with it as its operator, a browser and a game client do.
 * The usual path is `StartAsync` for a host, `CreateTokenAsync` for an identity, `SignInAsync` for
 * a socket, then `SayAsync` and `HearAsync` for single frames. The class is partial, and its other
 * half uses the same helpers, HTTP client and time limit. xUnit makes a new instance for each test
 * case, so the folder is shared only by hosts that one test starts one after the other.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.WebSockets;
using System.Text;

namespace Server.Tests;

/// <summary>Over real sockets, with the real clock.</summary>
public sealed partial class LocalHostTests : IDisposable
{
    const string DeviceId = "5f0c9d2e7a1b4c3d";

    readonly string _folder = Directory.CreateTempSubdirectory("zozi-").FullName;
    /// <summary>
    /// Goes past any proxy set up on the machine, which could otherwise answer or change the calls
    /// to loopback.
    /// </summary>
    readonly HttpClient _http = new(new SocketsHttpHandler { UseProxy = false });
    readonly CancellationTokenSource _patience = new(TimeSpan.FromMinutes(5));

    public void Dispose()
    {
        _http.Dispose();
        _patience.Dispose();
        // Runs after the test method, when the hosts declared in it with `await using` have ended
        // and no longer use the folder.
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task Yesterdays_token_works_at_todays_address_and_the_disk_holds_no_secret()
    {
        Payload identity;
        // The braceless `await using` block ends the first host before its files are read, so what
        // it writes on ending is searched too.
        await using (var yesterday = await StartAsync())
            identity = await CreateTokenAsync(yesterday);
        // Latin1 turns every byte into one character, so ASCII text can be found in binary files
        // as well.
        string stored = string.Concat(Directory.GetFiles(_folder).Select(file => File.ReadAllText(file, Encoding.Latin1)));

        await using var today = await StartAsync();
        using var socket = await SignInAsync(today, identity);
        await SayAsync(socket, """420["sendRules","{}"]""");
        string dice = (await HearAsync(socket, "rulesSent"))["s3Urls"]["dice"].NeedText("url");

        // Port 0 lets the system choose, so the second host has an address of its own, and the
        // link must be built from that one.
        Assert.StartsWith(today.Address.ToString(), dice);
        Assert.NotEmpty(Payload.Parse(await _http.GetStringAsync(dice)).Items);
        // Finding the id proves that the account was written; without this, an empty folder would
        // pass the next check.
        Assert.Contains(identity.NeedText("id"), stored);
        Assert.DoesNotContain([DeviceId, identity.NeedText("accessToken")], stored.Contains);
    }

    /// <summary>Some are painted only then. After a start everybody asks for hundreds.</summary>
    [Fact]
    public async Task Many_files_that_are_wanted_at_once_leave_the_processor_to_the_games()
    {
        await using var host = await StartAsync();
        int inWork = 0;
        ConcurrentBag<int> counts = [];
        await host.AskAsync(server =>
        {
            server.Web.GetFile("/slow/*", call =>
            {
                // Records how many calls are in work, this one included. Handlers may run on
                // several threads, hence the interlocked count and the concurrent bag.
                counts.Add(Interlocked.Increment(ref inWork));
                // Holds each call long enough for others to overlap with it. At two at a time,
                // twenty files take at least 200 ms.
                Thread.Sleep(20);
                Interlocked.Decrement(ref inWork);
                return WebAnswer.Text(call.File);
            });
            return true;
        });

        string[] names = [.. Enumerable.Range(0, 20).Select(number => $"file-{number}")];
        // `Task.WhenAll` returns the results in the order of the names, whichever answer comes
        // first, so the lists can be compared directly.
        Assert.Equal(names, await Task.WhenAll(names.Select(name => _http.GetStringAsync(new Uri(host.Address, $"slow/{name}")))));
        Assert.InRange(counts.Max(), 1, 2);
    }

    /// <summary>Friends who dial it would take the server for another one.</summary>
    [Fact]
    public async Task The_address_that_the_operator_has_named_is_this_servers_until_another_is_or_none()
    {
        List<HttpStatusCode> answers = [];
        // Four starts on one folder: the first names the address, the second names nothing and
        // still knows it, the third takes it back, and the fourth finds it gone.
        foreach (string? named in (string?[])["https://game.example", null, "", null])
        {
            var settings = new ServerSettings { DataFolder = _folder }.WithEnvironment(name => name == "ZOZI_ADDRESS" ? named : null);
            await using var host = await LocalHost.StartAsync(settings, IPAddress.Loopback, 0);
            // Port 443 is the default for https, so this has to match the address that was named
            // without a port.
            using var question = new StringContent("""{"address":"https://game.example:443","number":"7"}""");
            using var answer = await _http.PostAsync(new Uri(host.Address, "/recognise"), question);
            answers.Add(answer.StatusCode);
        }

        Assert.Equal([HttpStatusCode.OK, HttpStatusCode.OK, HttpStatusCode.NotFound, HttpStatusCode.NotFound], answers);
    }

    [Fact]
    public async Task A_port_in_use_is_told_in_one_sentence()
    {
        await using var first = await StartAsync();

        // The first host still holds the port that the system gave it, so the second start is
        // bound to clash.
        var fault = await Assert.ThrowsAsync<ServerStartException>(() =>
            LocalHost.StartAsync(new(), IPAddress.Loopback, first.Address.Port));

        Assert.EndsWith($"port {first.Address.Port}: another program uses that port.", fault.Message);
    }

    /// <summary>
    /// The console stops reading at `quit`, so the third line must not reach the client. The host
    /// is disposed of by hand because that is part of the test: the client leaves its socket open,
    /// and the end must come all the same.
    /// </summary>
    [Fact]
    public async Task The_console_reaches_a_connected_client_and_the_end_does_not_wait_for_it()
    {
        var host = await StartAsync();
        using var socket = await SignInAsync(host, await CreateTokenAsync(host));

        await host.RunConsoleAsync(new StringReader("say مساء الخير\nquit\nsay too late"), TextWriter.Null);
        var panel = await HearAsync(socket, "errorMessageSent");
        await host.DisposeAsync().AsTask().WaitAsync(_patience.Token);

        Assert.Equal("مساء الخير", panel["message"].Text);
        // A further message would be returned here. The exception shows that the line closed
        // without one.
        await Assert.ThrowsAsync<WebSocketException>(() => HearAsync(socket, "errorMessageSent"));
    }

    /// <summary>
    /// Only two `quit` in a row end the server. `date` comes between the first two, so the second
    /// asks again and the third, right after it, ends. Of the four lines the questions are the
    /// second and the fourth; the last command is never read.
    /// </summary>
    [Fact]
    public async Task Who_types_quit_while_others_play_is_told_so_and_asked_once_more()
    {
        await using var host = await StartAsync();
        using var socket = await SignInAsync(host, await CreateTokenAsync(host));
        string name = await host.AskAsync(server => server.Main.Sessions.Single().Account.Name);
        using var output = new StringWriter();

        await host.RunConsoleAsync(new StringReader("quit\ndate\nquit\nquit\nsay too late"), output, isAsked: true);

        string[] lines = output.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);
        string question = $"{name} is playing here. Type \"quit\" again to end the server all the same.";
        Assert.Equal([question, question], [lines[1], lines[3]]);
        Assert.Equal(4, lines.Length);
    }

    [Fact]
    public async Task A_plain_line_admits_a_token_only_under_its_own_user_id()
    {
        await using var host = await StartAsync();
        var identity = await CreateTokenAsync(host);
        // Keeps the rest of the test from running inside `SetResult`, on the thread where the
        // server calls the handler.
        var sender = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        var line = await host.AskAsync(server => server.Chat);
        line.On("hello", (session, _) => sender.SetResult(session.Account.Id));
        string address = $"/chat?accessToken={identity["accessToken"].Text}&userId=";

        using var impostor = await OpenAsync(host, address + "somebody");
        using var owner = await OpenAsync(host, address + identity["id"].Text);
        await SayAsync(owner, """{"eventName":"hello"}""");

        // Both sockets connect, as the user id is judged only after the handshake. Any packet at
        // all would satisfy this predicate, so the impostor must be cut off without a word.
        await Assert.ThrowsAsync<WebSocketException>(() => HearAsync(impostor, _ => true));
        Assert.Equal(identity["id"].Text, await sender.Task.WaitAsync(_patience.Token));
    }

    /// <summary>
    /// Hosts started in one test share its folder, so a later one finds the accounts of an earlier
    /// one.
    /// </summary>
    Task<LocalHost> StartAsync(TimeProvider? time = null) =>
        LocalHost.StartAsync(new() { DataFolder = _folder, Time = time ?? TimeProvider.System }, IPAddress.Loopback, 0);

    /// <summary>
    /// Sends the JSON percent-encoded as a whole. Each plus sign becomes %2B, so the image alone
    /// has 1,200,000 bytes, and the route must take a body of that size. No proxy headers go along,
    /// so the call counts as one from this machine, which the limit on new accounts spares.
    /// </summary>
    async Task<Payload> CreateTokenAsync(LocalHost host, string deviceId = DeviceId)
    {
        string json = $$"""{"deviceId":"{{deviceId}}","referralId":"","image":"{{new string('+', 400_000)}}"}""";
        using var body = new StringContent(Uri.EscapeDataString(json), Encoding.ASCII, "application/x-www-form-urlencoded");
        using var answer = await _http.PostAsync(new Uri(host.Address, "/users/createToken"), body);
        return Payload.Parse(await answer.Content.ReadAsStringAsync());
    }

    async Task<ClientWebSocket> OpenAsync(LocalHost host, string pathAndQuery, string? caller = ThisMachine)
    {
        var socket = new ClientWebSocket { Options = { Proxy = null } };
        foreach (var (name, value) in ProxyHeaders(caller))
            socket.Options.SetRequestHeader(name, value);
        await socket.ConnectAsync(new($"ws://{host.Address.Authority}{pathAndQuery}"), _patience.Token);
        return socket;
    }

    /// <summary>
    /// The frame `40` opens the Socket.IO session and has to come before any event. Waiting for
    /// `tokenAuthenticated` makes sure that what a test sends next comes from a known account.
    /// </summary>
    async Task<ClientWebSocket> SignInAsync(LocalHost host, Payload identity, string? caller = ThisMachine)
    {
        var socket = await OpenAsync(host, $"/socket.io/?EIO=4&transport=websocket&accessToken={identity["accessToken"].Text}", caller);
        await SayAsync(socket, "40");
        await HearAsync(socket, "tokenAuthenticated");
        return socket;
    }

    Task SayAsync(WebSocket socket, string frame) =>
        socket.SendAsync(Encoding.UTF8.GetBytes(frame), WebSocketMessageType.Text, true, _patience.Token);

    /// <summary>
    /// A packet's body holds the event's name first and its data second; only the data is returned.
    /// </summary>
    async Task<Payload> HearAsync(WebSocket socket, string name) =>
        (await HearAsync(socket, packet => packet.Body[0].Text == name)).Body[1];

    /// <summary>
    /// Drops each packet that is not meant, so a test has to listen for packets in the order in
    /// which they arrive.
    /// </summary>
    async Task<Packet> HearAsync(WebSocket socket, Predicate<Packet> isMeant)
    {
        var reader = new FrameReader(socket);
        while (await reader.ReadAsync(_patience.Token) is { } frame)
        {
            // `is var` always matches and only gives the packet a name for the test behind it.
            if (Packets.Read(frame.Span) is var packet && isMeant(packet))
                return packet;
        }

        // Reached when the reader returns null. Tests that expect to be cut off rely on this type
        // of exception.
        throw new WebSocketException("The server has hung up.");
    }
}
