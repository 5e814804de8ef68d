using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Game.Tests;

/// <summary>Makes messages that are nearly right, from real ones and from the keys that the client's source reads.</summary>
sealed partial class Spoiler(Random chance, string ownId)
{
    const int EntryKeys = 40;

    public static readonly string[] Nonsense = ["null", "\"text\"", "-1", "1e300", "true", "[]", "[null,[7]]", "{}"];

    static readonly string[] Numbers = ["0", "1", "2", "3", "4", "5", "7", "16", "92", "-1", "2147483647", "-2147483648"];
    static readonly string[] Wrong = [.. Nonsense, .. Numbers, "\"\"", "\"{0}{9}\"", "\"../x\"", "[5,-1,99]", "[{}]"];
    static readonly string[] Keys = KeysInTheSource();

    /// <summary>A real message in which one value, at any depth, is wrong.</summary>
    public string Spoil(string sample)
    {
        var message = JsonNode.Parse(sample is "" ? "{}" : sample);
        if (Values(message).ToArray() is not [_, ..] values)
            return MakeUp();
        Pick(values).ReplaceWith(JsonNode.Parse(Pick(Wrong)));
        return message!.ToJsonString();
    }

    /// <summary>For an event of which no real message is known: it has every key that any handler asks for.</summary>
    public string MakeUp()
    {
        string entry = Members(Keys.Where(_ => chance.Next(Keys.Length) < EntryKeys).Union(["id", "_id", "name", "locationId"]), Value);
        return Members(Keys, key => chance.Next(12) switch
        {
            0 => entry,
            1 => $"[{entry}]",
            _ => key == "players" ? $"[{entry}]" : Value(key),
        });
    }

    /// <summary>Of a list, the first entry stands for all.</summary>
    public static IEnumerable<JsonNode> Values(JsonNode? node) => (node switch
    {
        JsonObject members => members.Select(member => member.Value),
        JsonArray list => list.Take(1),
        _ => [],
    }).OfType<JsonNode>().SelectMany(child => Values(child).Prepend(child));

    public T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

    static string Members(IEnumerable<string> keys, Func<string, string> value) =>
        "{" + string.Join(',', keys.Select(key => $"\"{key}\":{value(key)}")) + "}";

    static string[] KeysInTheSource() =>
    [
        .. Directory.EnumerateFiles(Path.Combine(WordListTests.Root, "src", "Game"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => KeyPattern().Matches(File.ReadAllText(file)))
            .Select(match => match.Groups[1].Value)
            .Distinct()
            .Order(StringComparer.Ordinal),
    ];

    [GeneratedRegex("""(?:[\w\])]\[|(?:[Nn]eed\w*|Has)\(|Seat\(\w+, )"(\w+)"[\])]""")]
    private static partial Regex KeyPattern();

    string Value(string key) =>
        key is "id" or "_id" && chance.Next(2) == 0 ? $"\"{ownId}\"" : Pick(chance.Next(4) == 0 ? Wrong : Numbers);
}
