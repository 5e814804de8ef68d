using System.Globalization;
using System.Text.RegularExpressions;

namespace Game;

public enum Linkkind
{
    referral,
    team,
    game,
}

/// <summary>What a link leads to: the player who invites, or the code of a team or a private board.</summary>
public sealed partial record Gamelink(Linkkind kind, string target)
{
    const int longestText = 1000;

    public int code => int.Parse(target, CultureInfo.InvariantCulture);

    public string deepLink => $"{website}/deepLinks/{(kind == Linkkind.referral ? "id" : kind == Linkkind.team ? "team" : "game")}{target}";

    /// <summary>For when no short link can be had. The keys that name a phone's store stay empty.</summary>
    public string longForm => $"{server}/?si=&afl=&amv=0&apn=&ibi=&ifl=&isi="
        + $"&ius={escaped(Client.addresses.download)}&ipfl=&link={escaped(deepLink)}";

    /// <summary>Where the deep links of this server's players lead.</summary>
    public static string website => Client.addresses.website is { Length: > 0 } address ? address : server;

    /// <summary>The game server, by an address that friends can reach.</summary>
    public static string server => state.addressForOthers is { Length: > 0 } address ? address : connection.defaultURL;

    public static Gamelink ofReferral() => new(Linkkind.referral, connection.getuserId());

    /// <summary>What the host has to know of a link that no other computer can follow. Empty for any other.</summary>
    public static string warningOn(string link) => Client.settings.commandForFriends is { Length: > 0 } command && uriOf(link) is { IsLoopback: true }
        ? Words.of("This link works only on this computer. For friends on others, run this beside the game, and share again:")
            + "\n" + Words.leftToRightMark + command
        : "";

    /// <summary>
    /// The address in a pasted text, which may be a whole invitation, without the full stop or bracket behind it. Of several it is one of
    /// the game's own.
    /// </summary>
    public static string? addressIn(string text)
    {
        var addresses = anyAddress().Matches(text).Select(found => found.Value).ToList();
        return addresses.Find(address => Linkorigin.read(address) is not null) ?? addresses.FirstOrDefault();
    }

    /// <summary>Null for all but an http address of a sane length.</summary>
    public static Uri? uriOf(string? address) => address is { Length: <= longestText } && Web.IsHttp(address) ? new(address) : null;

    /// <summary>A deep link, or the long form round one. Only the path counts, and all of it.</summary>
    public static Gamelink? read(Uri address)
    {
        var inner = pathOf(address) == "/" ? innerOf(address) : address;
        if (inner is null || deepPath().Match(pathOf(inner)) is not { Success: true } path)
            return null;
        return path.Groups["user"].Success
            ? new(Linkkind.referral, path.Groups["user"].Value)
            : new(path.Groups["kind"].Value == "team" ? Linkkind.team : Linkkind.game, path.Groups["code"].Value);
    }

    /// <summary>The deep link in the long form round it.</summary>
    public static Uri? innerOf(Uri longForm) => uriOf(System.Web.HttpUtility.ParseQueryString(longForm.Query)["link"]);

    /// <summary>The path below the website or the server, either of which may be a folder of its host.</summary>
    public static string pathOf(Uri address)
    {
        string path = address.AbsolutePath;
        var folders = new[] { website, connection.defaultURL }.Select(home => uriOf(home)?.AbsolutePath.TrimEnd('/') ?? "");
        return path[folders.Max(folder => path.StartsWith($"{folder}/", StringComparison.Ordinal) ? folder.Length : 0)..];
    }

    static string escaped(string address) => address.Replace("/", "%2F", StringComparison.Ordinal);

    [GeneratedRegex(@"^/deepLinks/(?:id(?<user>[0-9A-Za-z_-]{1,64})|(?<kind>team|game)(?<code>[0-9]{1,9}))\z")]
    private static partial Regex deepPath();

    [GeneratedRegex(@"https?://\S*[0-9A-Za-z_-]", RegexOptions.IgnoreCase)]
    private static partial Regex anyAddress();
}
