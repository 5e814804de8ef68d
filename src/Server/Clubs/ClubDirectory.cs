/*
 * Answers the club line's requests for lists of clubs, and lets a player found or delete a club.
 * The constructor ties each request name to its handler. Lists taken from the register are ordered
 * by Recommended or Busiest and go out through SendRows; lists of a player's ties hold ids, which
 * Wrapped turns into rows. Founding and deleting both end in SendOwn, so the client gets its own
 * club anew.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The lists of clubs, and the founding and deleting of one's own.</summary>
public sealed class ClubDirectory
{
    /// <summary>
    /// Limits what SendRows and Greet send. The recent, followed and joined clubs go through
    /// Wrapped, which doesn't cut them.
    /// </summary>
    const int LongestList = 60;
    const int HotClubs = 12;

    readonly ClubRegister _clubs;
    readonly ClubRooms _rooms;
    readonly ClubForms _forms;

    public ClubDirectory(GameServer server)
    {
        _clubs = server.Feature<ClubRegister>();
        _rooms = server.Feature<ClubRooms>();
        _forms = new(server);
        var line = server.Club;
        line.Greet = Greet;
        line.On("fetchAllClubs", SendAll);
        line.On("fetchHotClubs", (session, _) => SendRows(session, "hotClubs", Busiest(_clubs.All).Take(HotClubs)));
        line.On("fetchRecentClubs", SendRecent);
        line.On("fetchFollowingClubs", SendFollowed);
        line.On("fetchMyClub", (session, _) => SendOwn(session));
        line.On("createMyClub", Found);
        line.On("deleteClub", Delete);
    }

    static void SendRows(Session session, string name, IEnumerable<Club> clubs) =>
        session.Answer(name, () => new JsonObject { ["clubs"] = Json.List(clubs.Take(LongestList), club => ClubForms.Row(club, session)) });

    /// <summary>
    /// The same order as "fetchAllClubs" without a filter, but here each row also carries the ids
    /// of the visitors.
    /// </summary>
    void Greet(Session session)
    {
        var rows = Json.List(Recommended(session.Account).Take(LongestList), club =>
        {
            var row = ClubForms.Row(club, session);
            row["visiters"] = Json.List(_rooms.VisitorsOf(club), visitor => visitor.Id);
            return row;
        });
        session.Send("tokenAuthenticated", new() { ["clubs"] = rows });
    }

    /// <summary>
    /// A name goes before a country: with both, only the name counts. With neither, the recommended
    /// clubs are sent. The country NoCountry stands for all clubs, and a number outside 0 to
    /// NoCountry, or a value that is no number, gets the error.
    /// </summary>
    void SendAll(Session session, Payload request)
    {
        if (request["name"].Text?.Trim() is { } words)
            SendRows(session, "searchedClubs", Busiest(_clubs.All.Where(club => IsFoundBy(club, words))));
        else if (!request.Has("countryId"))
            SendRows(session, "allClubs", Recommended(session.Account));
        else if (request["countryId"].Int is >= 0 and <= Account.NoCountry and var country)
            SendRows(session, "allClubs", Busiest(_clubs.All.Where(club => country == Account.NoCountry || club.CountryId == country)));
        else
            session.Send("allClubsErr", new() { ["message"] = "There is no such country." });
    }

    /// <summary>
    /// Each name contains the empty text, so without the first test a search for blanks, trimmed to
    /// nothing, would find every club. An id must match whole, a name in any part and any case.
    /// </summary>
    static bool IsFoundBy(Club club, string words) =>
        words != "" && (club.Id == words || club.Name.Contains(words, StringComparison.OrdinalIgnoreCase));

    /// <summary>Rooms with people first, then the residents' clubs, the own country before others. No card jumps about.</summary>
    IEnumerable<Club> Recommended(Account person) => _clubs.All
        .OrderByDescending(club => _rooms.RoomOf(club)?.People.Count(other => other != person) ?? 0)
        .ThenByDescending(club => club.Regulars is not null)
        .ThenByDescending(club => club.CountryId == person.CountryId);

    /// <summary>
    /// The sort is stable: clubs with equally many visitors keep the order in which they came.
    /// </summary>
    IEnumerable<Club> Busiest(IEnumerable<Club> clubs) => clubs.OrderByDescending(club => _rooms.VisitorsOf(club).Count);

    void SendRecent(Session session, Payload _) =>
        session.Answer("recentClubs", () => new JsonObject { ["recentClubs"] = Wrapped(_clubs.Ties.VisitedBy(session.Account), session) });

    void SendFollowed(Session session, Payload _) =>
        session.Answer("followingClubs", () => new JsonObject { ["clubFollowing"] = Wrapped(_clubs.Ties.FollowedBy(session.Account), session) });

    void SendOwn(Session session) => session.Answer("myClub", () => new JsonObject
    {
        ["myClub"] = _clubs.OwnedBy(session.Account) is { } club ? _forms.Own(club, session) : null,
        ["clubJoined"] = Wrapped(_clubs.Ties.JoinedBy(session.Account), session),
    });

    /// <summary>
    /// Find gives null for an id whose club is gone, and OfType drops it: three ids, one of them of
    /// a deleted club, make two rows in the order of the ids.
    /// </summary>
    JsonArray Wrapped(IEnumerable<string> ids, Session viewer) =>
        Json.List(ids.Select(_clubs.Find).OfType<Club>(), club => new JsonObject { ["club"] = ClubForms.Row(club, viewer) });

    /// <summary>
    /// A player owns one club at most, so a second founding is refused before the register is
    /// touched.
    /// </summary>
    void Found(Session session, Payload _)
    {
        if (_clubs.OwnedBy(session.Account) is not null)
        {
            session.Send("createClubError");
            return;
        }

        _clubs.Found(session.Account);
        session.Send("clubCreated");
        SendOwn(session);
    }

    /// <summary>
    /// The own club is sent after the deletion, so that the client sees the state that results.
    /// </summary>
    void Delete(Session session, Payload _)
    {
        _clubs.DeleteClubOf(session.Account);
        SendOwn(session);
    }
}
