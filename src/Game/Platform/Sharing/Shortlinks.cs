using System.Text.Json.Serialization;

namespace Game;

/// <summary>Short links, made and looked up by the game's server. Await in a routine.</summary>
public static partial class Shortlinks
{
    const double timeLimit = 4;
    const int largestAnswer = 4096;

    /// <summary>Null if the server makes none; the player has then been told to expect the long form.</summary>
    public static async Task<string?> shorten(Gamelink link)
    {
        var answer = await Device.Web.SendAsync(new(connection.defaultURL + "/shortLinks")
        {
            Body = Json.write(new Request(link.deepLink), Linkrecords.Default.Request),
            Authorization = "Bearer " + connection.getToken(),
            Seconds = timeLimit,
            MostBytes = largestAnswer,
        });
        if (answer.IsOk && Gamelink.uriOf(answer.Json["shortLink"].Text) is { } made)
            return made.AbsoluteUri;

        Log.Line($"No short link could be made: {(answer.IsOk ? "the answer has none" : answer.Failure)}");
        Genericbanner.banner.hideNotificationBanner("No short link could be made, so you get the long one.", picture: "link");
        return null;
    }

    /// <summary>The server that is meant when a link names another one. Null: it is this player's own, which may have several names.</summary>
    public static async Task<Linkorigin?> findOtherServer(Component owner, string address)
    {
        if (Linkorigin.read(address) is not { } origin)
            return null;
        await owner.Until(() => connection.defaultURL != "", timeLimit);
        if (origin.isAt(connection.defaultURL) || origin.isAt(Gamelink.website))
            return null;
        return await (keyIn(origin.path) is { } key ? isKnown(key) : isOwnAddress(origin)) ? null : origin;
    }

    /// <summary>
    /// A server that only its own computer can reach names an address that every computer takes for itself. Nothing else is ever
    /// asked at an address that a link names.
    /// </summary>
    public static async Task<bool> isOfAnotherComputer(Linkorigin origin) =>
        origin.server.IsLoopback && (await Device.Web.GetAsync(origin.server.GetLeftPart(UriPartial.Authority), timeLimit)).Status == 0;

    /// <summary>What a link of any form leads to; null for a broken one. For a short one it asks until the server can be reached.</summary>
    public static async Task<Gamelink?> resolve(Component owner, string address)
    {
        if (Gamelink.uriOf(address) is not { } uri)
            return null;
        if (keyIn(Gamelink.pathOf(uri)) is not { } key)
            return Gamelink.read(uri);

        for (int failures = 1; ; failures++)
        {
            await owner.Until(() => connection.defaultURL != "");
            var answer = await lookUp(key);
            if (answer.IsFromServer)
            {
                connection.forgetFailure();
                return answer.IsOk && Gamelink.uriOf(answer.Json["link"].Text) is { } deepLink ? Gamelink.read(deepLink) : null;
            }

            connection.noteFailure(connection.defaultURL, answer);
            await owner.Seconds(Retries.pauseAfter(failures));
        }
    }

    static async Task<bool> isKnown(string key) => (await lookUp(key)).IsOk;

    /// <summary>The page that the own server has at a deep link's path names the address by which friends reach it.</summary>
    static async Task<bool> isOwnAddress(Linkorigin origin) =>
        (await Device.Web.GetAsync(connection.defaultURL + origin.path, timeLimit)).Text.Split('\n', ' ').Contains(origin.address);

    static string? keyIn(string path) => path.Split('/') is ["", "l", var key] && key.All(char.IsAsciiLetterOrDigit) ? key : null;

    static Task<WebAnswer> lookUp(string key) => Device.Web.GetAsync($"{connection.defaultURL}/shortLinks/{key}", timeLimit);

    sealed record Request(string link);

    [JsonSerializable(typeof(Request))]
    sealed partial class Linkrecords : JsonSerializerContext;
}
