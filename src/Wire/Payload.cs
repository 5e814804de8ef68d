using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;

namespace Wire;

/// <summary>
/// JSON from a peer, read key by key. What is missing, null or of another kind reads as null and never throws, so
/// <c>coins = payload["assets"]["coins"].Long ?? coins</c> is the whole of "an absent key changes nothing".
/// </summary>
public readonly struct Payload(JsonElement element)
{
    /// <summary>No row shows more of a name.</summary>
    const int LongestName = 80;

    public bool Exists => element.ValueKind is not (JsonValueKind.Undefined or JsonValueKind.Null);

    public bool IsObject => element.ValueKind == JsonValueKind.Object;

    public bool IsList => element.ValueKind == JsonValueKind.Array;

    /// <summary>A text, or the text form of a number or a flag.</summary>
    public string? Text => element.ValueKind switch
    {
        JsonValueKind.String => StringOrNull(),
        JsonValueKind.Number or JsonValueKind.True or JsonValueKind.False => element.GetRawText(),
        _ => null,
    };

    /// <summary>A text that came as one.</summary>
    public string? OnlyText => element.ValueKind == JsonValueKind.String ? StringOrNull() : null;

    /// <summary>What a person or a club is called, fit to stand in a row. Other servers let anything into a name.</summary>
    public string? Name => OnlyText is { } name ? TypedText.OnOneLine(name, LongestName) : null;

    /// <summary>A name in whose place nothing else can stand: where nobody would see it, there are points.</summary>
    public string? ShownName => Name is "" && OnlyText is not "" ? "..." : Name;

    /// <summary>What somebody has written, fit to stand in one line.</summary>
    public string? Line => OnlyText is { } text ? TypedText.OnOneLine(text) : null;

    /// <summary>The file that came as base64 text; empty if none did.</summary>
    public byte[] File => element.ValueKind == JsonValueKind.String ? FileOrNothing() : [];

    /// <summary>The texts of a list.</summary>
    public List<string>? Texts => ListOf(item => item.Text);

    /// <summary>A number, also when it came as text.</summary>
    public double? Number => (double?)Exact;

    public long? Long => Exact is { } number and >= long.MinValue and <= long.MaxValue ? (long)Math.Round(number) : null;

    public int? Int => Long is { } number and >= int.MinValue and <= int.MaxValue ? (int)number : null;

    public bool? Flag => bool.TryParse(Text, out bool flag) ? flag : Exact is { } number ? number != 0 : null;

    public IReadOnlyList<Payload> Items => IsList ? [.. element.EnumerateArray().Select(item => new Payload(item))] : [];

    public IEnumerable<(string Key, Payload Value)> Members =>
        IsObject ? element.EnumerateObject().Select(member => (member.Name, new Payload(member.Value))) : [];

    /// <summary>A list of whole numbers; null unless every entry is one.</summary>
    public int[]? Ints =>
        IsList && Items is var items && items.All(item => item.Int is not null) ? [.. items.Select(item => item.Int!.Value)] : null;

    /// <summary>How long it is as it was written.</summary>
    public int Bytes => element.ValueKind == JsonValueKind.Undefined ? 0 : JsonMarshal.GetRawUtf8Value(element).Length;

    public string Json => element.ValueKind == JsonValueKind.Undefined ? "" : element.GetRawText();

    decimal? Exact => decimal.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out decimal number) ? number : null;

    public Payload this[string key] => IsObject ? MemberOrNothing(key) : default;

    public Payload this[int index] => IsList && index >= 0 && index < element.GetArrayLength() ? new(element[index]) : default;

    /// <summary>Text that is not JSON gives a payload that does not exist.</summary>
    public static Payload Parse(string? json) => Parse(Encoding.UTF8.GetBytes(json ?? ""));

    public static Payload Parse(ReadOnlySpan<byte> json)
    {
        if (json.StartsWith(Encoding.UTF8.Preamble)) // some editors put it before a file that they save
            json = json[Encoding.UTF8.Preamble.Length..];
        try
        {
            return json.IsEmpty ? default : new(JsonElement.Parse(json));
        }
        catch (JsonException)
        {
            return default;
        }
    }

    public static FormatException Missing(string key) => new($"The message has no usable \"{key}\".");

    public bool Has(string key) => this[key].Exists;

    /// <summary>The entries of a list that can be read; null when it is no list.</summary>
    /// <param name="most">What comes behind so many is left out, where a page makes controls for all.</param>
    public List<T>? ListOf<T>(Func<Payload, T?> read, int most = int.MaxValue) where T : class =>
        IsList ? [.. Items.Take(most).Select(read).OfType<T>()] : null;

    /// <summary>For a key without which the message makes no sense: its absence ends the handler, and the log says why.</summary>
    public Payload Need(string key) => Has(key) ? this[key] : throw Missing(key);

    public int NeedInt(string key) => this[key].Int ?? throw Missing(key);

    public string NeedText(string key) => this[key].Text ?? throw Missing(key);

    public string NeedName(string key) => this[key].Name ?? throw Missing(key);

    public int[] NeedInts(string key) => this[key].Ints ?? throw Missing(key);

    public override string ToString() => Json;

    Payload MemberOrNothing(string key)
    {
        try
        {
            return element.TryGetProperty(key, out var value) ? new(value) : default;
        }
        catch (InvalidOperationException)
        {
            return default; // half of a surrogate pair in one of the keys
        }
    }

    byte[] FileOrNothing()
    {
        try
        {
            return element.TryGetBytesFromBase64(out byte[]? file) ? file : [];
        }
        catch (InvalidOperationException)
        {
            return []; // half of a surrogate pair
        }
    }

    string? StringOrNull()
    {
        try
        {
            return element.GetString();
        }
        catch (InvalidOperationException)
        {
            return null; // half of a surrogate pair
        }
    }
}
