namespace Game;

/// <summary>Where the operator's pages are. An empty address means that there is no such page.</summary>
public sealed record Addresses
{
    const string fileName = "addresses.json";

    /// <summary>Has "/buildInfo.json". Without one, the game server has it.</summary>
    public string website { get; init; } = "";

    /// <summary>Has "/socket.io/" for the clubs. Without one, the game server has it under "/club".</summary>
    public string clubServer { get; init; } = "";

    /// <summary>The chat's WebSocket. Without one, it is the game server's "/chat".</summary>
    public string chatServer { get; init; } = "";

    public string privacy { get; init; } = "";

    public string terms { get; init; } = "";

    public string subscriptions { get; init; } = "";

    public string facebookPage { get; init; } = "";

    /// <summary>The social network's page that lists the friends who play.</summary>
    public string friendFinder { get; init; } = "";

    public string instagramPage { get; init; } = "";

    /// <summary>Where a newer version of the game is.</summary>
    public string download { get; init; } = "";

    /// <summary>A mail address.</summary>
    public string support { get; init; } = "";

    /// <summary>The ways of sharing that are not offered, such as "WhatsApp Facebook".</summary>
    public string missingComposers { get; init; } = "";

    /// <summary>From "addresses.json" in the data folder, whose keys are the names above.</summary>
    public static Addresses read(DataFolder files)
    {
        var stored = Payload.Parse(files.Read(fileName));
        string of(string key) => stored[key].Text ?? "";
        return new()
        {
            website = of(nameof(website)).TrimEnd('/'),
            clubServer = of(nameof(clubServer)),
            chatServer = of(nameof(chatServer)),
            privacy = of(nameof(privacy)),
            terms = of(nameof(terms)),
            subscriptions = of(nameof(subscriptions)),
            facebookPage = of(nameof(facebookPage)),
            friendFinder = of(nameof(friendFinder)),
            instagramPage = of(nameof(instagramPage)),
            download = of(nameof(download)),
            support = of(nameof(support)),
            missingComposers = of(nameof(missingComposers)),
        };
    }
}
