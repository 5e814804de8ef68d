using System.Web;

namespace Server;

public static class Addresses
{
    /// <summary>The HTTP address of one of our paths, for the client that came in through <paramref name="used"/>.</summary>
    public static string Link(this Uri used, string path) =>
        $"{(used.Scheme is "wss" or "https" ? "https" : "http")}://{used.Authority}{path}";

    /// <summary>For what players hand on to others: an address that only this machine knows gives way to one that all can reach.</summary>
    public static string LinkForOthers(this Uri used, ServerSettings settings, string path) =>
        (used.IsLoopback && settings.AddressForOthers() is { } known ? known : used).Link(path);

    /// <summary>
    /// Who dialled this address, as the key for an <see cref="Allowance"/>: their network address, or null for this machine.
    /// The host writes it before the "@", over whatever stood there.
    /// </summary>
    public static string? Caller(this Uri used) => used.UserInfo == "" ? null : used.UserInfo;

    public static Uri CalledBy(this Uri used, string? caller) => new UriBuilder(used) { UserName = caller, Password = null }.Uri;

    public static string Parameter(this Uri address, string key) => HttpUtility.ParseQueryString(address.Query)[key] ?? "";
}
