namespace Game;

/// <summary>One entry of any list of players that the server sends: of a board, a waiting room or a team.</summary>
public sealed record Boardplayer(string id, int locationId, string name)
{
    /// <summary>The members of a team are listed before they have seats.</summary>
    const int noSeat = -1;

    /// <summary>Where the player's picture lies; empty without one.</summary>
    public string picture { get; init; } = "";

    public int countryId { get; init; } = -1;

    public bool hasMembership { get; init; }

    public string dice { get; init; } = "";

    public string boardSkin { get; init; } = "";

    /// <summary>"A" or "B" in a team game.</summary>
    public string? team { get; init; }

    public Payload raw { get; init; }

    public bool isSeated => locationId != noSeat;

    public bool isOwn => id == connection.getuserId();

    public Person person => new(id, name, picture, hasMembership);

    /// <summary>The own player before any list has named them.</summary>
    public static Boardplayer own()
    {
        return new(connection.getuserId(), state.board.locationId, state.users.username)
        {
            picture = state.myAvatar ?? "",
            countryId = state.myFlagIndex,
            hasMembership = state.users.hasMembership,
            dice = connection.getgetSelectedice(),
        };
    }

    /// <summary>Entries without an id are left out, and nobody is listed twice.</summary>
    public static List<Boardplayer> readAll(Payload entries) =>
        [.. entries.Items.Where(entry => entry.Has("id")).Select(read).DistinctBy(player => player.id)];

    static Boardplayer read(Payload entry) => new(entry["id"].Text ?? "", entry["locationId"].asSeat ?? noSeat, nameOf(entry))
    {
        picture = Faces.pictureOf(entry) ?? "",
        countryId = entry["countryId"].Int ?? -1,
        hasMembership = entry["hasMembership"].Flag ?? false,
        dice = entry["dice"].Text ?? "",
        boardSkin = entry["boardSkin"].Text ?? "",
        team = entry["team"].Text,
        raw = entry,
    };

    static string nameOf(Payload entry) =>
        (entry["name"].Name ?? entry["FB"]["name"].Name ?? entry["apple"]["name"].Name) is { Length: > 0 } name
            ? name
            : entry["username"].Name ?? entry["name"].ShownName ?? "";
}
