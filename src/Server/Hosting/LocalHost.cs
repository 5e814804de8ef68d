using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.AspNetCore.WebSockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Server;

/// <summary>
/// A <see cref="GameServer"/> on a real port, with a thread of its own. It uses Kestrel without the web host around it, which
/// would take longer to start, read settings files and catch the program's signals.
/// </summary>
public sealed class LocalHost : IAsyncDisposable, IHttpApplication<HttpContext>
{
    /// <summary>New connections that wait for the <see cref="PacedPort"/>. For those beyond, their own system tries again.</summary>
    const int MostAtDoor = 2000;

    /// <summary>No name is longer. What is answered repeats it in each of its links, hundreds of times.</summary>
    const int LongestHost = 255;

    /// <summary>So much of what a client sends may wait to be read. The usual megabyte each would be a gigabyte for a crowd.</summary>
    const int UnreadBytes = 32 * 1024;

    /// <summary>In bytes a second, on average from the fifth second on. Whoever sends a body more slowly has their place for too long.</summary>
    static readonly MinDataRate SlowestBody = new(bytesPerSecond: 16 * 1024, gracePeriod: TimeSpan.FromSeconds(5));

    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(1);

    /// <summary>A plain WebSocket has no pings of its own, and would stay for ever after its client has vanished.</summary>
    static readonly TimeSpan PingInterval = TimeSpan.FromSeconds(15);
    static readonly TimeSpan PingTimeout = TimeSpan.FromSeconds(30);

    readonly ServerLoop _loop = new();
    readonly CancellationTokenSource _stopping = new();
    readonly Task<GameServer> _server;
    readonly KestrelServer _kestrel;
    readonly WebSocketMiddleware _upgrades;
    readonly Callers _callers;
    readonly WebRequests _requests;
    readonly ConnectionLimits _limits;
    readonly IPAddress _listensAt;
    readonly Func<Uri?> _knownAddress;

    LocalHost(ServerSettings settings, IPAddress address, int port)
    {
        _listensAt = address;
        _knownAddress = settings.AddressForOthers;
        settings = settings with { AddressForOthers = () => AddressForOthers, MostConnections = OpenFiles.RaiseLimit() };
        // The database opens on the loop while the port opens here.
        _server = _loop.RunAsync(() => new GameServer(settings, _loop));
        _callers = new(settings.Proxies);
        _limits = new(_callers, settings.MostConnections);
        _requests = new(_loop);
        var quiet = NullLoggerFactory.Instance;
        // Each route raises the limit of its body by itself.
        var options = new KestrelServerOptions
        {
            AddServerHeader = false,
            Limits =
            {
                MaxRequestBodySize = 0,
                MaxRequestBufferSize = UnreadBytes,
                MinRequestBodyDataRate = SlowestBody,
            },
        };
        options.Listen(address, port, listener =>
        {
            listener.Protocols = HttpProtocols.Http1;
            listener.Use(next => connection => _limits.LetInAsync(connection, next));
        });
        var transport = new SocketTransportOptions { MaxReadBufferSize = UnreadBytes, Backlog = MostAtDoor };
        var ports = new PacedPort(new SocketTransportFactory(Options.Create(transport), quiet), TimeProvider.System);
        _kestrel = new(Options.Create(options), ports, quiet);
        var pings = new Microsoft.AspNetCore.Builder.WebSocketOptions { KeepAliveInterval = PingInterval, KeepAliveTimeout = PingTimeout };
        _upgrades = new(ServeAsync, Options.Create(pings), quiet);
    }

    /// <summary>Where players on this machine reach the server.</summary>
    public Uri Address => ListensEverywhere ? AddressAt(IPAddress.Loopback) : ListeningAddress;

    /// <summary>Where players on other machines do. The machine may have changed its network since the start.</summary>
    public Uri AddressForOthers =>
        _knownAddress() ?? (ListensEverywhere && OwnNetwork.FindAddress() is { } own ? AddressAt(own) : Address);

    bool ListensEverywhere => _listensAt.Equals(IPAddress.Any) || _listensAt.Equals(IPAddress.IPv6Any);

    Uri ListeningAddress => new(_kestrel.Features.GetRequiredFeature<IServerAddressesFeature>().Addresses.First());

    /// <param name="port">0 takes any free one.</param>
    /// <exception cref="ServerStartException">The address or the port can't be had.</exception>
    public static async Task<LocalHost> StartAsync(ServerSettings settings, IPAddress address, int port)
    {
        var host = new LocalHost(settings, address, port);
        try
        {
            await host._kestrel.StartAsync(host, CancellationToken.None).ConfigureAwait(false);
        }
        catch (Exception fault) when (fault is IOException or SocketException)
        {
            await host.DisposeAsync().ConfigureAwait(false);
            throw new ServerStartException($"The server can't listen on {address}, port {port}: {Reason(fault)}.", fault);
        }

        await host._server.ConfigureAwait(false);
        return host;
    }

    /// <summary>The way to the server from any other thread.</summary>
    public async Task<T> AskAsync<T>(Func<GameServer, T> question)
    {
        var server = await _server.ConfigureAwait(false);
        return await _loop.RunAsync(() => question(server)).ConfigureAwait(false);
    }

    /// <summary>Obeys typed lines until "quit". Where there is no keyboard it lasts until the host is disposed.</summary>
    /// <param name="isAsked">A person is there, who may have forgotten that others play. What a script says holds at once.</param>
    public async Task RunConsoleAsync(TextReader input, TextWriter output, bool isAsked = false)
    {
        int room = await AskAsync(server => server.PlayerLimit.Players).ConfigureAwait(false);
        output.WriteLine($"There is room for {room} players. Type \"help\" for the commands, \"quit\" to end.");
        string lastLine = "";
        while (await Task.Run(input.ReadLine).ConfigureAwait(false) is { } line)
        {
            line = line.Trim();
            if (line == "quit")
            {
                string players = isAsked && lastLine != "quit" ? await AskAsync(TypedCommands.NamePlayers).ConfigureAwait(false) : "";
                if (players == "")
                    return;
                output.WriteLine($"{players}. Type \"quit\" again to end the server all the same.");
            }
            else if (line != "")
            {
                output.WriteLine(await AskAsync(server => new TypedCommands(server).Obey(line)).ConfigureAwait(false));
            }

            lastLine = line;
        }

        await Task.Delay(Timeout.Infinite, _stopping.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
    }

    public async ValueTask DisposeAsync()
    {
        if (_stopping.IsCancellationRequested)
            return;
        await _stopping.CancelAsync().ConfigureAwait(false);
        using var patience = new CancellationTokenSource(TimeToEnd);
        await _kestrel.StopAsync(patience.Token).ConfigureAwait(false);
        _kestrel.Dispose();
        _requests.Dispose();
        var server = await _server.ConfigureAwait(false);
        await _loop.EndAsync(server.Dispose).ConfigureAwait(false);
    }

    HttpContext IHttpApplication<HttpContext>.CreateContext(IFeatureCollection features) => new DefaultHttpContext(features);

    Task IHttpApplication<HttpContext>.ProcessRequestAsync(HttpContext context) => _upgrades.Invoke(context);

    void IHttpApplication<HttpContext>.DisposeContext(HttpContext context, Exception? exception) => ConnectionLimits.NoteAnswer(context);

    Uri AddressAt(IPAddress address) => new($"http://{new IPEndPoint(address, ListeningAddress.Port)}/");

    static string Reason(Exception fault) => fault switch
    {
        { InnerException: AddressInUseException } => "another program uses that port",
        SocketException { SocketErrorCode: SocketError.AddressNotAvailable } => "that is not an address of this machine",
        SocketException { SocketErrorCode: SocketError.AccessDenied } => "this user may not open that port",
        _ => fault.Message.TrimEnd('.'),
    };

    async Task ServeAsync(HttpContext context)
    {
        var server = await _server;
        var address = _callers.AddressOf(context);
        if (address.Host.Length > LongestHost)
        {
            await WebRequests.SendAsync(context, WebAnswer.Failure(400, "This is nobody's address."));
            return;
        }

        if (Callers.IsLedByForeignPage(context, address))
        {
            await WebRequests.SendAsync(context, WebAnswer.Failure(403, "Other web pages can't use this server."));
            return;
        }

        var noteSignIn = _limits.NoteCaller(context, address);
        if (context.WebSockets.IsWebSocketRequest && server.Accepts(address))
        {
            if (!await _limits.LetLineInAsync(context, address))
                return;
            using var socket = await context.WebSockets.AcceptWebSocketAsync();
            await server.ServeAsync(address, socket, noteSignIn, _stopping.Token);
            return;
        }

        await _requests.ServeAsync(server, address, Callers.OwnAddressFor(context), context);
    }
}
