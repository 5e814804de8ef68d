/*
 * Starts a server on loopback for each test, calls it over HTTP, WebSockets or bare TCP, and
 * checks the status, the message or the time that passes. `Posting` and `ProxyHeaders` settle who
 * seems to call: an address adds forwarding headers, null adds none and so leaves a caller on this
 * machine. Tests of limits per hour or minute start the host through `StartWithOwnClockAsync` and
 * move `_time` by hand, while the others run on the real clock. Reads and writes on sockets carry
 * the `_patience` token, so a server that falls silent ends the test with a cancellation.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

// What somebody on another machine can do. The tests stand in for a proxy, which says in a header who calls.
public sealed partial class LocalHostTests
{
    const string Stranger = "203.0.113.7";
    const string Neighbour = "203.0.113.8";
    /// <summary>
    /// Null stands for a call without proxy headers. The connection itself comes from loopback, so
    /// the server has nothing that points to another machine.
    /// </summary>
    const string? ThisMachine = null;
    const string Report = """{"eventType":"boardNotJoined"}""";

    /// <summary>
    /// Stands still until a test advances it. xUnit builds the class anew for each test case, so
    /// one case cannot move the clock of another.
    /// </summary>
    readonly FakeTimeProvider _time = new(DateTimeOffset.UtcNow);

    /// <summary>
    /// The last row sends the same body in chunks, without a Content-Length. The server cannot
    /// refuse it by its announced size and has to count while it reads.
    /// </summary>
    [Theory]
    [InlineData("/users/createToken", 3_000_000, false)]
    [InlineData("/analytics/_doc", 20_000, false)]
    [InlineData("/analytics/_doc", 20_000, true)]
    public async Task A_body_that_is_too_large_for_its_route_is_refused(string path, int size, bool hidesLength)
    {
        await using var host = await StartAsync();
        using var request = Posting(host, path, new string(' ', size), Stranger);
        request.Headers.TransferEncodingChunked = hidesLength;
        // Asks the client to wait for a go-ahead before it sends the body, so that the 413 can
        // arrive as an answer and not as a connection that breaks during the upload.
        request.Headers.ExpectContinue = true;

        Assert.Equal(413, await StatusOfAsync(request));
    }

    [Fact]
    public async Task Large_bodies_are_read_beside_the_loop_and_only_a_few_of_one_caller_at_a_time()
    {
        await using var host = await StartAsync();
        using var started = new SemaphoreSlim(0);
        using var mayEnd = new ManualResetEventSlim();
        // Blocks the thread it runs on until the test sets `mayEnd`. If the server read bodies on
        // its loop, the neighbour's request below could not be answered meanwhile.
        bool ReadSlowly(string body)
        {
            started.Release();
            return mayEnd.Wait(Timeout.Infinite, _patience.Token);
        }

        (await host.AskAsync(server => server.Web)).Post("/slow", 10, ReadSlowly, (_, _) => WebAnswer.Text(""));
        // Three requests start together, but only two may get into `ReadSlowly`. The two waits
        // below return once both are inside.
        var slow = Task.WhenAll(Enumerable.Range(0, 3).Select(_ => StatusOfAsync(Posting(host, "/slow", "1", Stranger))));
        await started.WaitAsync(_patience.Token);
        await started.WaitAsync(_patience.Token);

        Assert.Equal(200, await NewAccountAsync(host, Neighbour));
        // Both releases have been used up by the waits, so a count above zero would mean that the
        // third body is being read as well.
        Assert.Equal(0, started.CurrentCount);
        Assert.False(slow.IsCompleted);
        // The event stays set, so the third reader, which enters only after another has ended,
        // passes without blocking.
        mayEnd.Set();
        Assert.All(await slow, status => Assert.Equal(200, status));
    }

    /// <summary>
    /// Two requests get their go-ahead and then send no body at all. Two is also the number of
    /// bodies that one caller could have in reading in the test above, so if a missing body took up
    /// such a place, the third request would get no answer.
    /// </summary>
    [Theory]
    [InlineData(100)]
    [InlineData(1_000_000)]
    public async Task Whoever_dribbles_a_request_keeps_nobody_at_the_same_address_waiting(int length)
    {
        await using var host = await StartAsync();
        using var first = await BeginRequestAsync(host, length);
        using var second = await BeginRequestAsync(host, length);

        Assert.Equal(200, await NewAccountAsync(host, Stranger));
    }

    /// <summary>
    /// The mapped IPv6 form counts as the IPv4 address in it, and of a forwarded list the last
    /// entry counts; by the first, the third row would pass as this machine. IPv6 addresses count
    /// together by their beginning: the second pair differs only from bit 56 on and shares one
    /// allowance, the other pair already differs at bit 48 and does not. A shared prefix must
    /// therefore have 48 to 55 bits.
    /// </summary>
    [Theory]
    [InlineData(Stranger, Stranger, 429)]
    [InlineData(Stranger, "::ffff:" + Stranger, 429)]
    [InlineData(Stranger, "127.0.0.1, " + Stranger, 429)]
    [InlineData("2001:db8:0:1::1", "2001:db8:0:101::1", 429)]
    [InlineData("2001:db8:0:1::1", "2001:db8:1:1::1", 200)]
    [InlineData(Stranger, Neighbour, 200)]
    [InlineData(ThisMachine, ThisMachine, 200)]
    public async Task One_address_gets_forty_new_accounts_an_hour(string? first, string? next, int status)
    {
        await using var host = await StartWithOwnClockAsync();
        Assert.Equal(200, await NewAccountAsync(host, first, DeviceId));
        // Starts at 1 because the line above has made the first account: 1 + 39 = 40, the whole
        // allowance.
        for (int made = 1; made < 40; made++)
            Assert.Equal(200, await NewAccountAsync(host, first));

        Assert.Equal(status, await NewAccountAsync(host, next));
        // This device already has an account from the first call, so it gets in even when the
        // allowance is spent.
        Assert.Equal(200, await NewAccountAsync(host, next, DeviceId));
        _time.Advance(TimeSpan.FromHours(1));
        Assert.Equal(200, await NewAccountAsync(host, next));
    }

    /// <summary>
    /// From elsewhere the 21st wrong code gets another answer than the twenty before it; on this
    /// machine the answer stays the same.
    /// </summary>
    [Theory]
    [InlineData(Stranger, Doorway.TooManyCodes)]
    [InlineData(ThisMachine, Doorway.WrongCode)]
    public async Task Whoever_guesses_codes_learns_nothing_for_a_minute(string? caller, string lastAnswer)
    {
        await using var host = await StartWithOwnClockAsync();
        var identity = await CreateTokenAsync(host);
        using var guesser = await SignInAsync(host, identity, caller);
        for (int code = 1; code <= 20; code++)
            Assert.Equal(Doorway.WrongCode, await RefusalOfAsync(guesser, "joinPrivateBoard", code));

        // Asks through another request than the loop did, so guesses have to be counted across
        // both kinds.
        Assert.Equal(lastAnswer, await RefusalOfAsync(guesser, "joinTeam", 21));
        if (caller is null)
            return;
        // A new connection of the same account must not start the count afresh. The code sent here
        // is right, and the answer still does not tell so.
        using var again = await SignInAsync(host, identity, caller);
        Assert.Equal(lastAnswer, await RefusalOfAsync(again, "joinPrivateBoard", await OpenRoomAsync(host)));

        // Others at the address are not kept out by that.
        using var neighbour = await SignInAsync(host, await CreateTokenAsync(host, "another-device-of-a-neighbour"), caller);
        await SayAsync(neighbour, $$"""42["joinPrivateBoard",{"code":{{await OpenRoomAsync(host)}}}]""");
        await HearAsync(neighbour, "boardJoined");

        // After a minute the same account may try again, and a right code opens the room.
        _time.Advance(TimeSpan.FromMinutes(1));
        using var later = await SignInAsync(host, identity, caller);
        await SayAsync(later, $$"""42["joinPrivateBoard",{"code":{{await OpenRoomAsync(host)}}}]""");
        await HearAsync(later, "boardJoined");
    }

    [Fact]
    public async Task Behind_a_proxy_the_rules_name_the_address_that_the_client_has_dialled()
    {
        await using var host = await StartAsync();
        using var socket = await SignInAsync(host, await CreateTokenAsync(host), Stranger);

        // In the frame, 4 marks an Engine.IO message, 2 a Socket.IO event, and 0 is the number for
        // its acknowledgement.
        await SayAsync(socket, """420["sendRules","{}"]""");

        Assert.StartsWith("https://game.example/", (await HearAsync(socket, "rulesSent"))["s3Urls"]["dice"].NeedText("url"));
    }

    [Theory]
    [InlineData(ThisMachine, "http://{0}", 200)]
    [InlineData(Stranger, "https://game.example", 200)]
    [InlineData(Stranger, "http://{0}", 403)]
    [InlineData(ThisMachine, "https://elsewhere.example", 403)]
    [InlineData(ThisMachine, "http://127.0.0.1", 403)]
    [InlineData(ThisMachine, "null", 403)]
    public async Task A_web_page_from_elsewhere_can_neither_ask_nor_connect(string? caller, string page, int status)
    {
        await using var host = await StartAsync();
        string origin = string.Format(CultureInfo.InvariantCulture, page, host.Address.Authority);
        using var request = Posting(host, "/users/createToken", $$"""{"deviceId":"{{DeviceId}}"}""", caller);
        request.Headers.Add("Origin", origin);
        // Keeps the status of a failed handshake, which the last assertion reads.
        using var socket = new ClientWebSocket { Options = { Proxy = null, CollectHttpResponseDetails = true } };
        foreach (var (name, value) in ProxyHeaders(caller).Append(new("Origin", origin)))
            socket.Options.SetRequestHeader(name, value);

        Assert.Equal(status, await StatusOfAsync(request));
        // A refused handshake throws, so the exception is caught and the status judged instead.
        // The path has no token, yet 101 is expected for an admitted page: only the origin matters
        // at this point.
        await Record.ExceptionAsync(() => socket.ConnectAsync(new($"ws://{host.Address.Authority}/chat"), _patience.Token));
        Assert.Equal(status == 200 ? HttpStatusCode.SwitchingProtocols : HttpStatusCode.Forbidden, socket.HttpStatusCode);
    }

    [Theory]
    [InlineData("http://", 403)]
    [InlineData("https://", 200)]
    public async Task A_foreign_name_that_leads_to_this_machine_makes_its_page_no_less_foreign(string scheme, int status)
    {
        await using var host = await StartAsync();
        using var request = Posting(host, "/users/createToken", $$"""{"deviceId":"{{DeviceId}}"}""", ThisMachine);
        request.Headers.Host = $"elsewhere.example:{host.Address.Port}";
        // Origin and Host now agree, as they do in a browser when a foreign name resolves to this
        // machine. Comparing the two with each other would therefore let the http page in.
        request.Headers.Add("Origin", scheme + request.Headers.Host);

        Assert.Equal(status, await StatusOfAsync(request));
    }

    /// <summary>A ranking of some KB would have megabytes.</summary>
    [Fact]
    public async Task Nobody_makes_an_answer_large_by_a_long_name_for_the_server()
    {
        await using var host = await StartAsync();
        using var request = new HttpRequestMessage(HttpMethod.Get, new Uri(host.Address, "/docs/globalRank.json"));
        // Makes a name of 24,999 characters: 5,000 times four letters and 4,999 dots.
        request.Headers.Host = string.Join('.', Enumerable.Repeat("long", 5_000));

        Assert.Equal(400, await StatusOfAsync(request));
    }

    /// <summary>However quick the machine is.</summary>
    [Fact]
    public async Task Who_sends_megabytes_of_nothing_is_taken_slowly_and_still_answered()
    {
        await using var host = await StartAsync();
        using var line = new TcpClient();
        await line.ConnectAsync(host.Address.Host, host.Address.Port, _patience.Token);
        // These are 16,000,000 bytes of line ends ahead of the first request, built before the
        // watch starts so that only the transfer is timed. Half a second for them means at most 32
        // MB a second.
        byte[] emptyLines = Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat("\r\n", 8_000_000)));
        var watch = Stopwatch.StartNew();

        await line.GetStream().WriteAsync(emptyLines, _patience.Token);
        await line.GetStream().WriteAsync("GET /buildInfo.json HTTP/1.1\r\nHost: a\r\nConnection: close\r\n\r\n"u8.ToArray(), _patience.Token);
        using var answer = new StreamReader(line.GetStream());

        Assert.Equal("HTTP/1.1 200 OK", await answer.ReadLineAsync(_patience.Token));
        Assert.InRange(watch.Elapsed.TotalSeconds, .5, double.MaxValue);
    }

    /// <summary>However quick the machine is.</summary>
    [Fact]
    public async Task Who_asks_for_megabytes_with_a_few_bytes_gets_them_slowly()
    {
        await using var host = await StartAsync();
        // Built once, so that the time measured below goes into sending and not into making the
        // answer.
        var megabytes = WebAnswer.Text(new(' ', 4_000_000));
        (await host.AskAsync(server => server.Web)).GetFile("/large", _ => megabytes);
        using var line = new TcpClient();
        await line.ConnectAsync(host.Address.Host, host.Address.Port, _patience.Token);
        // Ten requests of 32 bytes each, written without waiting for answers, ask for 40 MB.
        string requests = string.Concat(Enumerable.Repeat("GET /large HTTP/1.1\r\nHost: a\r\n\r\n", 10));
        var watch = Stopwatch.StartNew();

        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(requests), _patience.Token);
        await line.GetStream().WriteAsync("GET /buildInfo.json HTTP/1.1\r\nHost: a\r\nConnection: close\r\n\r\n"u8.ToArray(), _patience.Token);
        // Reads until the server closes the line, which the last request asks for with
        // `Connection: close`. Without that header the copy would go on until `_patience` runs
        // out.
        await line.GetStream().CopyToAsync(Stream.Null, _patience.Token);

        Assert.InRange(watch.Elapsed.TotalSeconds, .5, double.MaxValue);
    }

    /// <summary>
    /// With no password set, this machine may report and a stranger gets 403. Once there is one,
    /// the stranger's login decides between 401 and 200.
    /// </summary>
    [Theory]
    [InlineData(null, ThisMachine, "", 200)]
    [InlineData(null, Stranger, "", 403)]
    [InlineData("", Stranger, "Basic Z2FtZTo=", 403)]
    [InlineData("right", Stranger, "Basic Z2FtZTp3cm9uZw==", 401)]
    [InlineData("right", Stranger, "Basic Z2FtZTpyaWdodA==", 200)]
    public async Task Reports_from_other_machines_need_the_operators_login(string? password, string? caller, string login, int status)
    {
        // `GetValueOrDefault` serves as the lookup, so variables other than these two read as
        // unset.
        var environment = new Dictionary<string, string?> { ["ZOZI_LOG_USER"] = "game", ["ZOZI_LOG_PASSWORD"] = password };
        var settings = new ServerSettings().WithEnvironment(environment.GetValueOrDefault);
        await using var host = await LocalHost.StartAsync(settings, IPAddress.Loopback, 0);
        using var request = Posting(host, "/analytics/_doc", Report, caller);
        request.Headers.TryAddWithoutValidation("Authorization", login);

        Assert.Equal(status, await StatusOfAsync(request));
    }

    internal static Dictionary<string, string> ProxyHeaders(string? caller) => caller is null
        ? []
        : new() { ["X-Forwarded-For"] = caller, ["X-Forwarded-Proto"] = "https", ["X-Forwarded-Host"] = "game.example" };

    static HttpRequestMessage Posting(LocalHost host, string path, string body, string? caller)
    {
        var request = new HttpRequestMessage(HttpMethod.Post, new Uri(host.Address, path)) { Content = new StringContent(body) };
        foreach (var (name, value) in ProxyHeaders(caller))
            request.Headers.Add(name, value);
        return request;
    }

    /// <summary>
    /// Opens another room on each call and returns its code, which gives the tests a guess that is
    /// right.
    /// </summary>
    static Task<int> OpenRoomAsync(LocalHost host) => host.AskAsync(server =>
    {
        var room = server.Boards.Open(new(Rules.Mode.Classic, 0, Rules.Seats.Count) { IsPrivate = true });
        room.Seat(server.Residents.All[0]);
        return room.Code;
    });

    /// <summary>When this ends, the server waits for the body.</summary>
    async Task<TcpClient> BeginRequestAsync(LocalHost host, int length)
    {
        var line = new TcpClient();
        await line.ConnectAsync(host.Address.Host, host.Address.Port, _patience.Token);
        string headers = string.Concat(ProxyHeaders(Stranger).Select(header => $"{header.Key}: {header.Value}\r\n"));
        byte[] request = Encoding.ASCII.GetBytes(
            $"POST /users/createToken HTTP/1.1\r\nHost: a\r\n{headers}Expect: 100-continue\r\nContent-Length: {length}\r\n\r\n");
        await line.GetStream().WriteAsync(request, _patience.Token);
        // Reads the 21 characters of the go-ahead, which the server sends only after it has taken
        // in the headers. The caller owns the open line, and disposing of it abandons the request.
        await line.GetStream().ReadExactlyAsync(new byte["HTTP/1.1 100 Continue".Length], _patience.Token);
        return line;
    }

    /// <summary>
    /// The limits last an hour or a minute, which a test can only wait for on a clock it moves
    /// itself.
    /// </summary>
    Task<LocalHost> StartWithOwnClockAsync() => LocalHost.StartAsync(new() { Time = _time }, IPAddress.Loopback, 0);

    async Task<int> StatusOfAsync(HttpRequestMessage request)
    {
        using var answer = await _http.SendAsync(request, _patience.Token);
        return (int)answer.StatusCode;
    }

    /// <summary>
    /// Without a device id a random one is made up, so each such call asks for a new account. A
    /// device that is already known gets in without using up the allowance.
    /// </summary>
    Task<int> NewAccountAsync(LocalHost host, string? caller, string? deviceId = null) =>
        StatusOfAsync(Posting(host, "/users/createToken", $$"""{"deviceId":"{{deviceId ?? Guid.NewGuid().ToString()}}"}""", caller));

    /// <summary>
    /// Returns the message of the error packet named after the request. If the server grants the
    /// request, no such packet comes and the wait lasts until the line closes or `_patience` runs
    /// out.
    /// </summary>
    async Task<string?> RefusalOfAsync(WebSocket socket, string request, int code)
    {
        await SayAsync(socket, $$"""42["{{request}}",{"code":{{code}}}]""");
        return (await HearAsync(socket, request + "Error"))["message"].Text;
    }
}
