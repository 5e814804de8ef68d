using System.Text.Json.Nodes;

namespace Server;

/// <summary>A person at the sign-in service. All of this is public, and none of it opens an account.</summary>
/// <param name="Kind">The key under which it travels in profiles and lists of players.</param>
/// <param name="Picture">A path on this server.</param>
public sealed record Identity(string Kind, string Id, string Name, string Picture)
{
    public const string Facebook = "FB";
    public const string Apple = "apple";
}

public sealed partial class Account
{
    /// <summary>Null for a guest.</summary>
    public Identity? Identity { get; set; }

    /// <summary>Adds "FB" or "apple" to a profile or to an entry of a list. A guest has neither.</summary>
    public JsonObject WriteIdentity(JsonObject entry, Session viewer)
    {
        if (Identity is not { } person)
            return entry;

        entry[person.Kind] = new JsonObject { ["id"] = person.Id, ["name"] = person.Name };
        if (person.Kind == Identity.Facebook)
            entry.Section(person.Kind)["dpUrl"] = viewer.Link(person.Picture);
        return entry;
    }
}
