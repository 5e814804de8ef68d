using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>The two snapshots with every key, as a server other than ours might write them.</summary>
static class Samples
{
    public static readonly string Folder = Path.Combine(AppContext.BaseDirectory, "Reference");

    /// <summary>It is about the player who is signed in.</summary>
    public static string Profile(Action<JsonObject>? edit = null) => Edited("profile.json", profile =>
    {
        profile["id"] = Connection.getuserId();
        edit?.Invoke(profile);
    });

    public static string Rules(Action<JsonObject>? edit = null) => Edited("rules.json", edit);

    static string Edited(string file, Action<JsonObject>? edit)
    {
        var sample = JsonNode.Parse(File.ReadAllText(Path.Combine(Folder, file)))!.AsObject();
        edit?.Invoke(sample);
        return sample.ToJsonString();
    }
}
