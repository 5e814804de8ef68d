using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Extensions;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Server;

/// <summary>
/// Finds out who calls, and which address they dialled. A proxy tells both in its X-Forwarded headers, which are believed only
/// from this machine and from the proxies that the operator has named.
/// </summary>
public sealed class Callers
{
    /// <summary>One household gets a whole IPv6 network of this many leading bytes, and may call from any address in it.</summary>
    const int NetworkBytes = 6;

    /// <summary>In homes, in firms, and between a machine's own programs.</summary>
    static readonly System.Net.IPNetwork[] InnerNetworks =
    [
        .. "127.0.0.0/8 10.0.0.0/8 172.16.0.0/12 192.168.0.0/16 169.254.0.0/16 100.64.0.0/10 ::1/128 fc00::/7 fe80::/10"
            .Split(' ').Select(System.Net.IPNetwork.Parse),
    ];

    readonly ForwardedHeadersMiddleware _forwarding;
    readonly HashSet<IPAddress> _proxies;

    public Callers(IEnumerable<IPAddress> proxies)
    {
        var options = new ForwardedHeadersOptions
        {
            ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto | ForwardedHeaders.XForwardedHost,
        };
        _proxies = [.. proxies];
        foreach (var proxy in _proxies)
            options.KnownProxies.Add(proxy);
        _forwarding = new(_ => Task.CompletedTask, NullLoggerFactory.Instance, Options.Create(options));
    }

    /// <summary>The address as the client wrote it, with its <see cref="Addresses.Caller"/>.</summary>
    public Uri AddressOf(HttpContext context)
    {
        var connection = context.Connection;
        // This machine may also call itself under its public address.
        if (Equals(connection.RemoteIpAddress, connection.LocalIpAddress))
            connection.RemoteIpAddress = IPAddress.Loopback;
        _forwarding.ApplyForwarders(context);
        return new Uri(context.Request.GetEncodedUrl()).CalledBy(NameOf(connection.RemoteIpAddress!));
    }

    /// <summary>
    /// The address of this machine at which the call came in, whatever its headers say. An address of an inner network leads elsewhere
    /// in any other, so nobody from outside hears that it is this server's.
    /// </summary>
    public static Uri? OwnAddressFor(HttpContext context)
    {
        var (own, caller) = (Plain(context.Connection.LocalIpAddress!), Plain(context.Connection.RemoteIpAddress!));
        bool isOutside = !IPAddress.IsLoopback(caller) && InnerNetworks.Any(network => network.Contains(own) && !network.Contains(caller));
        return isOutside ? null : new($"http://{new IPEndPoint(own, context.Connection.LocalPort)}/");
    }

    /// <summary>Who has opened this connection; null for this machine and for a proxy, which speaks for many.</summary>
    public string? NameOfPeer(ConnectionContext connection)
    {
        var peer = (connection.RemoteEndPoint as IPEndPoint)?.Address;
        bool isThisMachine = Equals(peer, (connection.LocalEndPoint as IPEndPoint)?.Address);
        return peer is null || isThisMachine || _proxies.Contains(peer) ? null : NameOf(peer);
    }

    /// <summary>
    /// A browser tells which page sends a request, and the game tells none. A page from elsewhere would act for the player on whose
    /// machine it is open.
    /// </summary>
    public static bool IsLedByForeignPage(HttpContext context, Uri address) =>
        context.Request.Headers.Origin.ToString() is { Length: > 0 } origin
        && !(Uri.TryCreate(origin, UriKind.Absolute, out var page) && page.Authority == address.Authority && HasTrueName(page));

    /// <summary>The owner of any name can have it lead to the player's machine, but then not with a certificate.</summary>
    static bool HasTrueName(Uri page) => page.Scheme == Uri.UriSchemeHttps || page.IsLoopback || page.HostNameType != UriHostNameType.Dns;

    /// <summary>Without the number of the network card, which only this machine knows.</summary>
    static IPAddress Plain(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : new(address.GetAddressBytes());

    static string? NameOf(IPAddress caller)
    {
        caller = Plain(caller);
        if (IPAddress.IsLoopback(caller))
            return null;
        return caller.AddressFamily == AddressFamily.InterNetwork
            ? caller.ToString()
            : Convert.ToHexStringLower(caller.GetAddressBytes(), 0, NetworkBytes);
    }
}
