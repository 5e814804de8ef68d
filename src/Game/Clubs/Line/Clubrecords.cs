using System.Text.Json.Serialization;

namespace Game;

public sealed record Createclub(string name, string roomOwner, string roomTypes = "standard");

public sealed record Visitclub(string userId, string clubId)
{
    /// <summary>The own id with that of a club, as it travels.</summary>
    public static string of(string clubId) => Json.write(new Visitclub(connection.getuserId(), clubId), Clubrecords.Default.Visitclub);
}

public sealed record Deleteclub(string userId)
{
    /// <summary>An account has one club at most, so its id names the club too.</summary>
    public static string own => Json.write(new Deleteclub(connection.getuserId()), Clubrecords.Default.Deleteclub);
}

public sealed record Sortcountries(int countryId);

public sealed record Searchountries(string name);

public sealed record Resumeclubs(string clubId, bool resumingClub = true);

public sealed record Followclub(string clubId)
{
    public static string of(string clubId) => Json.write(new Followclub(clubId), Clubrecords.Default.Followclub);
}

public sealed record Clubstore(string type);

public sealed record Purchaseclubitem(string itemId);

/// <summary>Exactly one field is changed. The others keep the values that they start with, which mean "as it is".</summary>
public sealed record Updateclub(string clubId, string name = "", int countryId = -1, string description = "")
{
    public IReadOnlyList<string> language { get; init; } = [];
}

/// <param name="image">A JPEG as base64 text, or the address of an avatar.</param>
/// <param name="requestId">Only for a server that repeats it in its answer.</param>
public sealed record uploadImageclubs(
    string image,
    string imageSource,
    bool displayMessage,
    string clubId,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? requestId);

public sealed record SendProfile(string userId);

/// <summary>What lies beside a cached file: the stamp that its catalogue entry had.</summary>
public sealed record GiftMeta(string updateTime);

[JsonSerializable(typeof(Createclub))]
[JsonSerializable(typeof(Visitclub))]
[JsonSerializable(typeof(Deleteclub))]
[JsonSerializable(typeof(Sortcountries))]
[JsonSerializable(typeof(Searchountries))]
[JsonSerializable(typeof(Resumeclubs))]
[JsonSerializable(typeof(Followclub))]
[JsonSerializable(typeof(Clubstore))]
[JsonSerializable(typeof(Purchaseclubitem))]
[JsonSerializable(typeof(Updateclub))]
[JsonSerializable(typeof(uploadImageclubs))]
[JsonSerializable(typeof(SendProfile))]
[JsonSerializable(typeof(GiftMeta))]
partial class Clubrecords : JsonSerializerContext;
