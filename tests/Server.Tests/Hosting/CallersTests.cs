/*
 * Checks whom the server takes a caller to be and which address it puts into links, from hand-made
 * HTTP contexts without a running host. The settings get their environment from a lambda, so the
 * real environment plays no part.
 */
using System.Net;
using Microsoft.AspNetCore.Http;

namespace Server.Tests;

public sealed class CallersTests
{
    /// <summary>
    /// These three come from ranges reserved for documentation.
    /// </summary>
    const string Own = "192.0.2.1";
    const string Proxy = "192.0.2.2";
    const string Stranger = "203.0.113.7";

    [Theory]
    [InlineData(Proxy, Stranger, Stranger, "https://game.example/")]
    [InlineData(Own, Stranger, Stranger, "https://game.example/")]
    [InlineData(Stranger, "127.0.0.1", Stranger, "http://inside:4580/")]
    [InlineData(Own, null, null, "http://inside:4580/")]
    public void Only_this_machine_and_a_named_proxy_may_speak_for_another(string peer, string? claimed, string? caller, string link)
    {
        var context = new DefaultHttpContext { Request = { Scheme = "http", Host = new("inside:4580") } };
        // A peer with this same address counts as this machine, although it is not a loopback
        // address.
        context.Connection.LocalIpAddress = IPAddress.Parse(Own);
        context.Connection.RemoteIpAddress = IPAddress.Parse(peer);
        foreach (var (name, value) in LocalHostTests.ProxyHeaders(claimed))
            context.Request.Headers[name] = value;
        // The proxy stands second, after a comma and a space, so the list has to be split and
        // trimmed to find it.
        var settings = new ServerSettings().WithEnvironment(name => name == "ZOZI_PROXIES" ? $"192.0.2.9, {Proxy}" : null);

        var address = new Callers(settings.Proxies).AddressOf(context);

        Assert.Equal(caller, address.Caller());
        Assert.Equal(link, address.Link("/"));
    }

    /// <summary>Another network may have the same inner address, and a server there that passes its players' questions on.</summary>
    [Theory]
    [InlineData("192.0.2.1", "203.0.113.7", "http://192.0.2.1:4580/")]
    [InlineData("192.168.1.7", "192.168.1.9", "http://192.168.1.7:4580/")]
    [InlineData("::ffff:192.168.1.7", "::ffff:203.0.113.7", null)]
    [InlineData("192.168.1.7", "10.0.0.9", null)]
    [InlineData("192.168.1.7", "127.0.0.1", "http://192.168.1.7:4580/")]
    [InlineData("127.0.0.1", "203.0.113.7", null)]
    [InlineData("fe80::7%3", "fe80::9%3", "http://[fe80::7]:4580/")]
    public void Only_its_own_network_hears_that_an_inner_address_is_this_servers(string own, string caller, string? address)
    {
        // The host name differs from every expected answer, which must therefore come from the
        // connection's local address and port.
        var context = new DefaultHttpContext { Request = { Host = new("elsewhere:4580") } };
        (context.Connection.LocalIpAddress, context.Connection.LocalPort) = (IPAddress.Parse(own), 4580);
        context.Connection.RemoteIpAddress = IPAddress.Parse(caller);

        Assert.Equal(address, Callers.OwnAddressFor(context)?.ToString());
    }

    /// <summary>
    /// Loopback names give way to the configured address, but a dialled address that others can use
    /// is kept even when one is configured.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:4580", "https://game.example/l/7")]
    [InlineData("http://localhost:4580", "https://game.example/l/7")]
    [InlineData("http://192.0.2.7:4580", "http://192.0.2.7:4580/l/7")]
    public void What_the_host_hands_on_names_an_address_that_others_can_reach(string dialled, string link)
    {
        var settings = new ServerSettings().WithEnvironment(name => name == "ZOZI_ADDRESS" ? "https://game.example" : null);

        Assert.Equal(link, new Uri(dialled).LinkForOthers(settings, "/l/7"));
    }

    /// <summary>
    /// The first lacks a scheme. The second has a path, which a rooted link such as "/l/7" would
    /// replace.
    /// </summary>
    [Theory]
    [InlineData("game.example")]
    [InlineData("https://game.example/zozi")]
    public void An_address_that_would_make_dead_links_is_refused_at_the_start(string address) =>
        Assert.Throws<ServerStartException>(() => new ServerSettings().WithEnvironment(name => name == "ZOZI_ADDRESS" ? address : null));
}
