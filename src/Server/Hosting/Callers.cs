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

    static string? NameOf(IPAddress caller)
    {
        if (caller.IsIPv4MappedToIPv6)
            caller = caller.MapToIPv4();
        if (IPAddress.IsLoopback(caller))
            return null;
        return caller.AddressFamily == AddressFamily.InterNetwork
            ? caller.ToString()
            : Convert.ToHexStringLower(caller.GetAddressBytes(), 0, NetworkBytes);
    }
}
