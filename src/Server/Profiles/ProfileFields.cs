using Wire;

namespace Server;

/// <summary>The parts of a profile that a client has named. Naming none means all.</summary>
public sealed class ProfileFields(string names)
{
    /// <summary>For a profile that nobody has asked for: what is sent only on request stays out.</summary>
    public static ProfileFields Usual { get; } = new("id");

    public static ProfileFields Of(Payload request) => new(request["fields"].Text ?? "");

    public bool Include(string name) => names == "" || names.Split(' ').Contains(name);
}
