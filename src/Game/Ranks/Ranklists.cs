using Avalonia.Controls;

namespace Game;

/// <summary>Reads the lists of the rankings, which travel as texts that hold JSON, and tells where somebody stands in one.</summary>
public static class Ranklists
{
    const double leaderOverlap = -14;

    /// <summary>Null if it is no list. An entry that names no player is left out, and costs the others no place.</summary>
    public static List<Ranked>? read(Payload text, Func<Payload, int, Ranked?> readEntry) =>
        Payload.Parse(text.OnlyText) is { IsList: true } list
            ? [.. list.Items.Select((entry, index) => readEntry(entry, index + 1)).OfType<Ranked>()]
            : null;

    /// <summary>A document is worth something as long as one of its lists is. An empty one beside an unreadable one tells nothing.</summary>
    public static bool areUsable(IReadOnlyList<Ranked>? one, IReadOnlyList<Ranked>? other) =>
        (one is not null && other is not null) || one?.Count > 0 || other?.Count > 0;

    /// <summary>An entry of the legend, elite and seasonal lists.</summary>
    public static Ranked? plain(Payload entry, int place) => player(entry["user"], entry, place, entry["count"]);

    public static Ranked? weekly(Payload entry, int place) => withTextPicture(plain(entry, entry["position"].Int ?? place));

    public static Ranked? lastWinner(Payload entry, int place)
    {
        var user = entry["user"];
        var social = user["FB"];
        return plain(entry, place) is { } winner
            ? winner with
            {
                name = (social.Exists ? social["name"] : user["username"]).Name ?? winner.name,
                picture = Faces.textPicture(winner.picture) ?? social["dpUrl"].Text,
            }
            : null;
    }

    public static Ranked? ofLeague(Payload entry, int place) =>
        withTextPicture(player(entry, entry, place, entry["stats"]["league"]["earnings"]));

    /// <summary>The player's amount in one list, from the server's own rows; 0 if they name none.</summary>
    public static long ownCount(Payload text, Func<string?, bool> isOfList) => Payload.Parse(text.OnlyText).Items
        .Where(row => isOfList(row["type"].Text))
        .Select(row => row["count"].Long)
        .LastOrDefault(count => count is not null) ?? 0;

    public static Ranked? ownIn(IReadOnlyList<Ranked> players) => players.FirstOrDefault(player => player.isOwn);

    public static string placeText(IReadOnlyList<Ranked> players, string id) =>
        players.FirstOrDefault(player => player.id == id) is { } listed ? $"{listed.place}" : $"{players.Count}+";

    public static string ownPlaceText(IReadOnlyList<Ranked> players) => placeText(players, connection.getuserId());

    /// <summary>The faces of the first three on the key that leads to their list.</summary>
    public static void showLeaders(StackPanel faces, IReadOnlyList<Ranked> players, double width)
    {
        faces.Spacing = leaderOverlap;
        faces.Children.Clear();
        faces.Children.AddRange(players.Take(Rankedlist.podiumPlaces).Select(player => (player with { isVip = false }).face(width)));
    }

    public static void OpenProfile(Ranked player) =>
        Signals.profileWanted.Raise(new(player.id, player.shownName, player.picture, player.isVip));

    static Ranked? withTextPicture(Ranked? player) => player is null ? null : player with { picture = Faces.textPicture(player.picture) };

    static Ranked? player(Payload user, Payload entry, int place, Payload count)
    {
        if (user["_id"].Text is not { } id)
            return null;
        bool isVip = entry["timeBasedUserAssets"][0]["assetType"].Text == "Membership";
        return new(id, user["name"].ShownName ?? "", user["image"].Text, isVip, place, count.Number ?? 0)
        {
            countryId = user["countryId"].Int ?? 0,
        };
    }
}
