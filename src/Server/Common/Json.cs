using System.Text.Json.Nodes;

namespace Server;

/// <summary>Lists for payloads. <c>JsonArray.Add&lt;T&gt;</c> and collection initialisers need reflection; these do not.</summary>
public static class Json
{
    public static JsonArray List<T>(IEnumerable<T> items, Func<T, JsonNode?> node) => new(items.Select(node).ToArray());

    public static JsonArray List(IEnumerable<JsonNode?> nodes) => new(nodes.ToArray());

    public static JsonArray List(IEnumerable<int> numbers) => List(numbers, number => number);

    public static JsonArray List(IEnumerable<string> texts) => List(texts, text => text);

    /// <summary>The object under this key, which several features may write into. It is made if it is not there yet.</summary>
    public static JsonObject Section(this JsonObject parent, string key) => (parent[key] ??= new JsonObject()).AsObject();

    public static JsonObject Object(IEnumerable<string> keys, Func<string, JsonNode?> value) =>
        new(keys.Select(key => KeyValuePair.Create(key, value(key))));
}
