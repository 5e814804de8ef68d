namespace Game;

/// <summary>What a list or a seat knows of a player before the profile has come.</summary>
public sealed record Person(string id, string name, string? picture, bool isVip = false)
{
    public bool isOwn => id == connection.getuserId();

    public static Person own() => new(connection.getuserId(), state.users.username, state.myAvatar, state.users.hasMembership);
}
