namespace Game;

/// <summary>A person in a room, or a member of a club.</summary>
/// <param name="gender">0 not told, 1 male, 2 female.</param>
public sealed record Clubvisitors(string userId, string name, string image, bool isVip, int gender)
{
    /// <summary>Visitors bear their id under "id", members under "_id". None without one.</summary>
    public static Clubvisitors? read(Payload person) => (person["id"].Text ?? person["_id"].Text) is { } id
        ? new(id, person["name"].ShownName ?? "", person["image"].OnlyText ?? "", person["isVip"].Flag == true, person["gender"].Int ?? 0)
        : null;

    public static List<Clubvisitors> listOf(Payload people) => people.ListOf(read) ?? [];
}

/// <summary>A mic seat that is taken.</summary>
/// <param name="position">From 0.</param>
public sealed record MicPosition(string userId, string picture, string name, int position)
{
    public static List<MicPosition> listOf(Payload seats) => seats.ListOf(read) ?? [];

    static MicPosition? read(Payload seat) => Clubvisitors.read(seat["userId"]) is { } person && seat["position"].Int is { } position
        ? new(person.userId, person.image, person.name, position)
        : null;
}

/// <summary>A club: a row of a list, the player's own, or the room that the player is in. What its form doesn't have stays empty.</summary>
public sealed class Clubsdata
{
    public string _id = "";
    public string name = "";
    public string picture = "";
    public List<Clubvisitors> members = [];

    /// <summary>Who is in the room now, the player too.</summary>
    public List<Clubvisitors> visiters = [];

    public List<MicPosition> micPositions = [];

    /// <summary>The announcement.</summary>
    public string description = "";

    public int countryId;
    public string roomOwner = "";

    /// <summary>"chatFive", "chatTen" or "chatFifteen".</summary>
    public string micMode = "";

    public int roomLevel;

    /// <summary>How many members it may have.</summary>
    public int maxUsersAllowed;

    public bool isJoined;
    public bool isFollowing;

    /// <summary>The rating.</summary>
    public long totalXps;

    /// <summary>In gems.</summary>
    public long clubJoinCost;

    /// <summary>The id of the card frame.</summary>
    public string card = "";

    /// <summary>The id of the room's theme.</summary>
    public string clubBackgroundImageId = "";

    public List<string> laungages = [];

    public bool isOwn => roomOwner == connection.getuserId();

    /// <summary>Reads any of the three forms. None without an id: such a row is left out, and the rest of its list is kept.</summary>
    public static Clubsdata? read(Payload club) => club["_id"].Text is not { Length: > 0 } id ? null : new()
    {
        _id = id,
        name = club["name"].ShownName ?? "",
        picture = club["picture"].OnlyText ?? "",
        members = Clubvisitors.listOf(club["members"]),
        visiters = Clubvisitors.listOf(club["visiters"]),
        micPositions = MicPosition.listOf(club["micPositions"]),
        description = club["description"].Line ?? "",
        countryId = club["countryId"].Int ?? 0,
        roomOwner = club["roomOwner"].Text ?? "",
        micMode = club["micMode"].OnlyText ?? "",
        roomLevel = club["roomLevel"].Int ?? 0,
        maxUsersAllowed = club["maxUsersAllowed"].Int ?? 0,
        totalXps = club["totalRating"].Long ?? 0,
        card = club["card"].Text ?? "",
        laungages = club["language"].Texts ?? [],
    };

    /// <summary>Reads a whole "clubVisiter".</summary>
    public static Clubsdata? readRoom(Payload entry)
    {
        if (read(entry["club"]) is not { } club)
            return null;

        club.clubJoinCost = Math.Max(0, entry["clubCost"].Long ?? 0);
        club.clubBackgroundImageId = entry["backgroundId"].Text ?? "";
        club.isFollowing = entry["isFollowed"].Flag == true;
        club.isJoined = entry["isJoined"].Flag == true;
        return club;
    }

    /// <summary>The rows may come bare, or each under "club".</summary>
    public static List<Clubsdata> listOf(Payload rows) => rows.ListOf(row => read(row.Has("club") ? row["club"] : row)) ?? [];
}
