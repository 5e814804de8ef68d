namespace Game;

/// <summary>One player in a ranking.</summary>
/// <param name="place">From 1.</param>
/// <param name="count">What is ranked: experience, coins, stars.</param>
public sealed record Ranked(string id, string name, string? picture, bool isVip, int place, double count)
{
    /// <summary>The flag of the player's team, where a ranking has teams.</summary>
    public int countryId { get; init; }

    public bool isOwn => id == connection.getuserId();

    /// <summary>A list may be older than the player's last change of name.</summary>
    public string shownName => isOwn ? state.users.username : name;

    public Face face(double width)
    {
        var made = new Face { Width = width };
        made.showPlayer(id, isOwn ? state.userImageURLTxt : picture, isVip);
        return made;
    }
}
