using System.Text.Encodings.Web;
using System.Text.Json;

namespace Game;

/// <summary>Writes the records that go to a server. What comes from one is read key by key, as a <see cref="Payload"/>.</summary>
public static class Json
{
    public const string empty = "{}";

    static readonly Records records = new(new JsonSerializerOptions
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    });

    /// <summary>All public fields in their order. The record needs its line in <see cref="Records"/>.</summary>
    public static string write(object record) => JsonSerializer.Serialize(record, record.GetType(), records);
}
