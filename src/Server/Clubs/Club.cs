using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>A club as its owner has set it up. A change makes a new record: keep the id, not the club.</summary>
public sealed partial record Club
{
    public required string Id { get; init; }

    public required string OwnerId { get; init; }

    public required string Name { get; init; }

    /// <summary>A path on this server, or empty.</summary>
    public required string Picture { get; init; }

    public required string Announcement { get; init; }

    public required int CountryId { get; init; }

    public required IReadOnlyList<string> Languages { get; init; }

    public required string Theme { get; init; }

    /// <summary>Empty for the plain frame.</summary>
    public required string Card { get; init; }

    /// <summary>The ids of the themes and frames that the club has bought.</summary>
    public required IReadOnlyList<string> Bought { get; init; }

    /// <summary>In gems.</summary>
    public required int JoinCost { get; init; }

    /// <summary>Who of the residents belongs here. Null for the club of a person.</summary>
    [JsonIgnore]
    public ClubRegulars? Regulars { get; init; }

    public string PictureFor(Session viewer) => Picture == "" ? "" : viewer.Link(Picture);

    /// <summary>Null if the record is damaged.</summary>
    internal static Club? ReadWhole(string record) => DamagedRecord.ReadWhole(record, ClubRecords.Default.Club);

    /// <summary>This club with all that can be read of its damaged record.</summary>
    internal Club With(string record)
    {
        var sound = DamagedRecord.SoundPartOf(record, ClubRecords.Default.Club, JsonNode.Parse(Write())!.AsObject());
        return sound.Deserialize(ClubRecords.Default.Club)! with { Id = Id, OwnerId = OwnerId };
    }

    internal string Write() => JsonSerializer.Serialize(this, ClubRecords.Default.Club);

    [JsonSourceGenerationOptions(RespectNullableAnnotations = true)]
    [JsonSerializable(typeof(Club))]
    sealed partial class ClubRecords : JsonSerializerContext;
}
