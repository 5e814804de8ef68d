using System.Net;
using System.Net.WebSockets;
using System.Text;
using Wire;

namespace Engine;

/// <summary>An HTTP request with its limits. With a body it is a POST.</summary>
public sealed record WebCall(string Address)
{
    public string? Body { get; init; }

    public string ContentType { get; init; } = "application/json";

    public string? Authorization { get; init; }

    public double Seconds { get; init; } = 10;

    public int MostBytes { get; init; } = FrameReader.LargestFrame;
}

/// <summary>How a request ended. Status 0: no answer came. The failure never names the address.</summary>
public sealed record WebAnswer(int Status, byte[] Bytes, string? Failure)
{
    public bool IsOk => Failure is null;

    /// <summary>A proxy also answers while the server behind it is off.</summary>
    public bool IsFromServer => Status is not (0 or 502 or 503 or 504);

    /// <summary>Why this answer is of no use, for the player.</summary>
    public string Reason => Status == 0 ? Failure! : Reasons.Of(Status);

    public string Text => Encoding.UTF8.GetString(Bytes);

    public Payload Json => Payload.Parse(Bytes);
}

/// <summary>The way out: HTTP with limits on time and size, and sockets. Await it in a routine; it never throws.</summary>
public sealed class Web(GameLoop loop, HttpMessageHandler? handler, Func<Uri, CancellationToken, Task<WebSocket>>? dial)
{
    static readonly (string, string)[] SocketIoQuery = [("EIO", "4"), ("transport", "websocket")];

    static readonly TimeSpan PingEvery = TimeSpan.FromSeconds(10);

    /// <summary>Unlike an HttpClient it neither buffers nor changes threads: both are decided here.</summary>
    readonly Lazy<HttpMessageInvoker> _http = new(() => new(handler ?? new SocketsHttpHandler()));

    /// <summary>Makes a connection for each request. After a sleep or in another network those that are kept are dead.</summary>
    readonly Lazy<HttpMessageInvoker> _newHttp = new(() => new(handler ?? new SocketsHttpHandler { PooledConnectionLifetime = TimeSpan.Zero }));

    /// <summary>Decides whether its address may be told anything: what is posted there, or the token with which a socket opens.</summary>
    public KnownServer? Known { get; private set; }

    public static bool IsHttp(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    public Task<WebAnswer> GetAsync(string address, double seconds = 10) => SendAsync(new(address) { Seconds = seconds });

    public Task<WebAnswer> SendAsync(WebCall call) => loop.Background(async () =>
    {
        if (!IsHttp(call.Address))
            return new(0, [], "not an http address");
        bool tellsSomething = call.Body is not null || call.Authorization is not null;
        return tellsSomething && await WhyNotAsync(new(call.Address)) is { } reason
            ? new(0, [], reason)
            : await ExchangeAsync(_http.Value, call);
    });

    /// <summary>From now on this server has to say who it is. It is asked now, so that nobody waits for that later.</summary>
    public void Meet(KnownServer server)
    {
        Known = server;
        loop.Background(() => WhyNotAsync(server.Address));
    }

    /// <summary>A Socket.IO connection to "/socket.io/" under a base address, which each attempt asks for. It is not yet open.</summary>
    public SocketIoClient SocketTo(Func<string> baseAddress, IEnumerable<(string Key, string Value)> query, Handlers handlers) =>
        new(loop, Dialler(() => $"{baseAddress().TrimEnd('/')}/socket.io/", [.. SocketIoQuery, .. query]), handlers);

    /// <summary>A plain WebSocket to an address that each attempt asks for. It is not yet open.</summary>
    public PlainSocket PlainSocketTo(Func<string> address, IEnumerable<(string Key, string Value)> query, Handlers handlers) =>
        new(loop, Dialler(address, query), handlers);

    /// <summary>Opens a socket where HTTP would go to this address.</summary>
    internal async Task<WebSocket> OpenSocketAsync(UriBuilder address, CancellationToken stop)
    {
        if (await WhyNotAsync(address.Uri).WaitAsync(stop) is { } reason)
            throw new NotAdmittedException(reason);
        address.Scheme = address.Scheme is "https" or "wss" ? "wss" : "ws";
        return await (dial ?? DialAsync)(address.Uri, stop);
    }

    static HttpRequestMessage RequestOf(WebCall call)
    {
        var request = new HttpRequestMessage(call.Body is null ? HttpMethod.Get : HttpMethod.Post, call.Address);
        if (call.Body is not null)
            request.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(call.Body)) { Headers = { ContentType = new(call.ContentType) } };
        if (call.Authorization is not null)
            request.Headers.TryAddWithoutValidation("Authorization", call.Authorization);
        return request;
    }

    /// <summary>Why this server must be told nothing; null if it may.</summary>
    Task<string?> WhyNotAsync(Uri server) =>
        Known?.WhyNotAsync(server, question => ExchangeAsync(_newHttp.Value, question)) ?? Task.FromResult<string?>(null);

    async Task<WebAnswer> ExchangeAsync(HttpMessageInvoker http, WebCall call)
    {
        using var time = new CancellationTokenSource(TimeSpan.FromSeconds(call.Seconds), loop.Time);
        try
        {
            using var request = RequestOf(call);
            using var response = await http.SendAsync(request, time.Token);
            await response.Content.LoadIntoBufferAsync(call.MostBytes, time.Token);
            byte[] bytes = await response.Content.ReadAsByteArrayAsync();
            // A redirection to https, for one, has dropped the body on the way: what then answers was never asked.
            int status = (int)(call.Body is not null && request.Method == HttpMethod.Get ? HttpStatusCode.Redirect : response.StatusCode);
            return new WebAnswer(status, bytes, status is >= 200 and < 300 ? null : $"status {status}");
        }
        catch (Exception fault)
        {
            return new(0, [], Reasons.Of(fault));
        }
    }

    Func<CancellationToken, Task<WebSocket>> Dialler(Func<string> address, IEnumerable<(string Key, string Value)> query)
    {
        string pairs = string.Join('&', query.Select(pair => $"{pair.Key}={Uri.EscapeDataString(pair.Value)}"));
        return stop => OpenSocketAsync(new(address()) { Query = pairs }, stop);
    }

    static async Task<WebSocket> DialAsync(Uri address, CancellationToken stop)
    {
        var socket = new ClientWebSocket
        {
            Options = { KeepAliveInterval = PingEvery, KeepAliveTimeout = 2 * PingEvery, CollectHttpResponseDetails = true },
        };
        try
        {
            await socket.ConnectAsync(address, stop);
            return socket;
        }
        catch (Exception fault)
        {
            var status = socket.HttpStatusCode;
            socket.Dispose();
            if (status >= HttpStatusCode.InternalServerError)
                throw new HttpRequestException(fault.Message, fault, status);
            throw;
        }
    }
}
