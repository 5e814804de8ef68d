using System.Web;

namespace Server;

public static class Addresses
{
    /// <summary>The HTTP address of one of our paths, for the client that came in through <paramref name="used"/>.</summary>
    public static string Link(this Uri used, string path) =>
        $"{(used.Scheme is "wss" or "https" ? "https" : "http")}://{used.Authority}{path}";

    public static string Parameter(this Uri address, string key) => HttpUtility.ParseQueryString(address.Query)[key] ?? "";
}
