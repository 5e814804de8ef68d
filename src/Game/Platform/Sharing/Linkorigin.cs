using System.Text.RegularExpressions;

namespace Game;

/// <summary>Whose link this is: the address of its server, which may be a folder of its host, and the link's own path there.</summary>
public sealed partial record Linkorigin(Uri server, string path)
{
    /// <summary>All that is taken from the link: no query, no login, nothing behind a "#".</summary>
    public string address => server.AbsoluteUri.TrimEnd('/') + path;

    /// <summary>For the player to read. A name in foreign letters stands as it is dialled, so that none can pass for another.</summary>
    public string serverName => server.Authority + folderOf(server);

    /// <summary>Null for all but the game's own links.</summary>
    public static Linkorigin? read(string address)
    {
        if (Gamelink.uriOf(address) is not { } uri)
            return null;
        if (ownPath().Match(uri.AbsolutePath) is { Success: true } found)
            return new(serverAt(uri, found.Groups["folder"].Value), found.Groups["path"].Value);
        return Gamelink.innerOf(uri) is { } inner && ownPath().Match(inner.AbsolutePath) is { Success: true } deep
            ? new(serverAt(uri, folderOf(uri)), deep.Groups["path"].Value)
            : null;
    }

    public bool isAt(string home) =>
        Gamelink.uriOf(home) is { } own && (own.IdnHost, own.Port, folderOf(own)) == (server.IdnHost, server.Port, folderOf(server));

    static string folderOf(Uri address) => address.AbsolutePath.TrimEnd('/');

    static Uri serverAt(Uri link, string folder) => new UriBuilder(link.Scheme, link.IdnHost, link.Port, folder + "/").Uri;

    [GeneratedRegex(@"^(?<folder>(?:/[0-9A-Za-z_.~%-]+)*?)(?<path>/l/[0-9A-Za-z]{1,64}|/deepLinks/(?:id[0-9A-Za-z_-]{1,64}|(?:team|game)[0-9]{1,9}))\z")]
    private static partial Regex ownPath();
}
