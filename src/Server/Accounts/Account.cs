using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>A player as the server keeps them. What a feature knows beyond this lies in rows of its own.</summary>
// A key that nobody knows is a damaged one, and the value of the true key is missing.
[JsonUnmappedMemberHandling(JsonUnmappedMemberHandling.Disallow)]
public sealed partial class Account
{
    /// <summary>The last place in the clients' table of flags, which holds a globe.</summary>
    public const int NoCountry = 150;

    public required string Id { get; init; }

    public required string Username { get; init; }

    public required string Name { get; set; }

    /// <summary>A path on this server, or empty.</summary>
    public string Picture { get; set; } = "";

    /// <summary>Before this, a new picture costs gems.</summary>
    public DateTimeOffset NextFreePicture { get; set; }

    public int CountryId { get; set; }

    /// <summary>0 not told, 1 male, 2 female.</summary>
    public int Gender { get; set; }

    public string Bio { get; set; } = "";

    public Stats Stats { get; set; } = new();

    public string Dice { get; set; } = Catalogue.PlainDice;

    public string BoardSkin { get; set; } = Catalogue.PlainBoard;

    /// <summary>No mystery reward is paid before this.</summary>
    public DateTimeOffset NextMystery { get; set; }

    /// <summary>The coins that lie on a board. If the disk loses that board, its players get them back.</summary>
    public long Stake { get; set; }

    /// <summary>False until the first handshake: up to then the token's answer may never have arrived.</summary>
    public bool HasConnected { get; set; }

    [JsonIgnore]
    public bool IsResident { get; init; }

    public string PictureFor(Session viewer) => Picture == "" ? "" : viewer.Link(Picture);

    /// <summary>Null if the record is damaged.</summary>
    internal static Account? ReadWhole(string record) => DamagedRecord.ReadWhole(record, Records.Default.Account);

    /// <exception cref="JsonException">It is no JSON at all. The next start finds that, and looks for an earlier record.</exception>
    internal static Account ReadInPart(string id, string username, string record)
    {
        var unknown = new Account { Id = id, Username = username, Name = username, CountryId = NoCountry, HasConnected = true };
        JsonNode.Parse(record);
        var sound = DamagedRecord.SoundPartOf(record, Records.Default.Account, JsonNode.Parse(unknown.Write())!.AsObject());
        sound[nameof(Id)] = id;
        sound[nameof(Username)] = username;
        return sound.Deserialize(Records.Default.Account)!;
    }

    internal string Write() => JsonSerializer.Serialize(this, Records.Default.Account);

    // Of a value whose key is damaged nothing is left but null.
    [JsonSourceGenerationOptions(RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true)]
    [JsonSerializable(typeof(Account))]
    sealed partial class Records : JsonSerializerContext;
}
