using System.Buffers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Game;

/// <summary>Writes the records that go to a server. What comes from one is read key by key, as a <see cref="Payload"/>.</summary>
public static class Json
{
    public const string empty = "{}";

    /// <param name="shape">From a list such as <see cref="Records"/>, so that a record without its line fails the build.</param>
    public static string write<T>(T record, JsonTypeInfo<T> shape)
    {
        var buffer = new ArrayBufferWriter<byte>();
        using var writer = new Utf8JsonWriter(buffer, Packets.Relaxed);
        JsonSerializer.Serialize(writer, record, shape);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }
}
