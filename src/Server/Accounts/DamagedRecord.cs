using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;
using Wire;

namespace Server;

/// <summary>After damage to the file a record may still be JSON, and hold a value that makes no sense.</summary>
static class DamagedRecord
{
    /// <summary>What is read for bytes that are no text. In a sound record every sign beyond ASCII is escaped.</summary>
    const char NoText = '\uFFFD';

    /// <summary>The same shape, which lets null stand only where that means something.</summary>
    public static JsonTypeInfo<T> WithoutGaps<T>(JsonTypeInfo<T> shape) =>
        (JsonTypeInfo<T>)new JsonSerializerOptions(shape.Options) { RespectNullableAnnotations = true }.GetTypeInfo(typeof(T));

    /// <summary>Null if anything in it can't be read.</summary>
    public static T? ReadWhole<T>(string record, JsonTypeInfo<T> shape) where T : class
    {
        try
        {
            var read = record.Contains(NoText) ? null : JsonSerializer.Deserialize(record, shape);
            // A value whose key is damaged is just missing, which nobody notices before it is written.
            if (read is not null)
                JsonSerializer.SerializeToUtf8Bytes(read, shape);
            return read;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>All values that can be read.</summary>
    /// <param name="sound">What stands for those that can't.</param>
    public static JsonObject SoundPartOf<T>(string record, JsonTypeInfo<T> shape, JsonObject sound) where T : class
    {
        foreach (var (key, value) in Payload.Parse(record).Members.Where(member => !member.Value.Json.Contains(NoText)))
        {
            var more = sound.DeepClone().AsObject();
            more[key] = JsonNode.Parse(value.Json);
            if (ReadWhole(more.ToJsonString(), shape) is not null)
                sound = more;
        }

        return sound;
    }
}
