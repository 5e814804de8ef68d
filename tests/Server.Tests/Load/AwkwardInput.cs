/*
 * Builds requests that are costly to read, as JSON objects in Requests and as plain texts in
 * Bodies, which takes in each of those objects too. Meant gives the ids that let a request pass
 * for a real one, and With fills further keys with a value out of Values. Static fields are set in
 * the order they stand in, so Values and Clubs have to stay above Requests, and Requests above
 * Bodies.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>Requests as large as the server takes them. Their ids are those of <see cref="LongHistory"/>, so that each gets far.</summary>
static class AwkwardInput
{
    const int Size = 15_000;

    /// <summary>
    /// Each function makes a value of roughly the given number of characters as JSON, hence the
    /// divisors: "harmless " has 9, and an "a" in a list takes 4 with its quotes and comma.
    /// </summary>
    static readonly Func<int, JsonNode>[] Values =
    [
        size => new string('a', size),
        size => string.Concat(Enumerable.Repeat("harmless ", size / 9)),
        size => new string('9', size),
        size => Json.List(Enumerable.Repeat("a", size / 4)),
        size => Json.Object(Enumerable.Range(0, size / 10).Select(number => $"{number}"), _ => 1),
    ];

    static readonly string[] Clubs = [LongHistory.OwnClub, LongHistory.AnotherClub];

    /// <summary>
    /// The five values and two clubs make ten requests in which all keys share the size. After them
    /// each key has the whole size to itself.
    /// </summary>
    public static readonly IReadOnlyList<JsonObject> Requests =
    [
        [],
        .. Clubs.Select(Meant),
        .. Clubs.Select(WithFriend),
        new() { ["image"] = new string('a', Pictures.LargestEvent) },
        .. from value in Values from club in Clubs select With(MessageKeys.All, value, club),
        .. from key in MessageKeys.All select With([key], Values[1], LongHistory.OwnClub),
    ];

    /// <summary>
    /// A pair with its separator has 12 characters and "%25" has 3, so each of these texts is
    /// 15,000 characters long or just below.
    /// </summary>
    public static readonly IReadOnlyList<string> Bodies =
    [
        "",
        string.Join('&', Enumerable.Repeat("asset=coins", Size / 12)),
        string.Concat(Enumerable.Repeat("%25", Size / 3)),
        new('[', Size),
        .. Requests.Select(request => request.ToJsonString()),
    ];

    static JsonObject Meant(string club) => new()
    {
        ["clubId"] = club,
        ["kind"] = Identity.Facebook,
        ["userId"] = LongHistory.Friend,
        ["id"] = LongHistory.Friend,
        ["roomId"] = LongHistory.Room,
    };

    /// <summary>Whoever may be named in it is a friend.</summary>
    static JsonObject WithFriend(string club)
    {
        var request = Json.Object(MessageKeys.All.Where(key => key.EndsWith("Id", StringComparison.Ordinal)), _ => LongHistory.Friend);
        // The ids of Meant replace the friend's where both have a key, so that "clubId" names a
        // club. DeepClone is needed because a JsonNode can have only one parent.
        foreach (var (key, value) in Meant(club))
            request[key] = value!.DeepClone();
        request["_id"] = club;
        request["itemId"] = "gift-rose";
        request["itemCount"] = 1;
        request["receivers"] = Json.List([LongHistory.Friend]);
        request["data"] = new JsonObject { ["roomId"] = LongHistory.Room, ["message"] = "Hello!" };
        return request;
    }

    /// <summary>These keys share the size.</summary>
    static JsonObject With(string[] keys, Func<int, JsonNode> value, string club)
    {
        var request = Meant(club);
        // Keys that Meant has set keep their valid ids. The others get an equal share less the
        // key's own length, 15,000 - 4 = 14,996 for a single key of four letters, so a share has
        // to be longer than its key.
        foreach (string key in keys.Where(key => !request.ContainsKey(key)))
            request[key] = value(Size / keys.Length - key.Length);
        return request;
    }
}
