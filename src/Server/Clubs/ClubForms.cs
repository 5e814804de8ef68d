/*
 * Builds the JSON objects that describe clubs, their visitors, members, seats and givers to one
 * viewer. Person and Basics make the common core of a person and of a club, and the other methods
 * add keys to it. Whole extends Basics with what follows from the club's level, and Own and Entry
 * then add to its result or overwrite parts of it. Pictures are chosen for the viewer, so a form
 * made for one session does not suit another.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>The forms in which clubs and their people travel.</summary>
public sealed class ClubForms(GameServer server)
{
    const string RoomType = "standard";

    readonly ClubRegister _clubs = server.Feature<ClubRegister>();

    /// <summary>
    /// The id goes under "id" here, but under "_id" for members, givers, senders and seats.
    /// </summary>
    public static JsonObject Visitor(Account account, Session viewer) => Person("id", account, viewer);

    /// <summary>"onlineUsers".</summary>
    public static JsonObject Visitors(ClubRoom room, Session viewer) =>
        new() { ["visiters"] = Json.List(room.Visitors, visitor => Visitor(visitor, viewer)) };

    /// <summary>"clubMicListSent".</summary>
    public static JsonObject Seats(ClubRoom room, Session viewer) => new() { ["micPositions"] = SeatList(room, viewer) };

    /// <summary>The giver of a gift.</summary>
    public static JsonObject Sender(Account account, Session viewer) => Person("_id", account, viewer);

    /// <summary>A club in a list.</summary>
    public static JsonObject Row(Club club, Session viewer)
    {
        var row = Basics(club, viewer);
        row["card"] = club.Card;
        row["visitersAllowed"] = true;
        return row;
    }

    /// <summary>"clubMembers".</summary>
    public JsonObject Members(Club club, Session viewer) => new()
    {
        ["members"] = MemberList(club, viewer),
        ["maxUsersAllowed"] = _clubs.CapacityOf(club),
    };

    public JsonObject Giver(ClubGiver giver, int position, Session viewer)
    {
        var row = Person("_id", giver.Account, viewer);
        row["position"] = position;
        // Points are a long, so 3,000,000,000 goes out as 2,147,483,647.
        row["count"] = Math.Min(giver.Points, int.MaxValue);
        row["hasMembership"] = giver.Account.IsMember(server.Now);
        return row;
    }

    public JsonObject Own(Club club, Session owner)
    {
        var form = Whole(club, owner);
        form["card"] = club.Card;
        // Bare ids, not person objects as in Entry. VisitorsOf also answers when no room is open,
        // with the residents present by the clock.
        form["visiters"] = Json.List(server.Feature<ClubRooms>().VisitorsOf(club), visitor => visitor.Id);
        form["micPositions"] = new JsonArray();
        return form;
    }

    /// <summary>"clubVisiter".</summary>
    public JsonObject Entry(ClubRoom room, Session viewer)
    {
        var club = room.Club;
        var tie = _clubs.Ties.Of(club, viewer.Account);
        var form = Whole(club, viewer);
        form["totalRating"] = _clubs.Giving.RatingOf(club);
        form["language"] = Json.List(club.Languages);
        // Only the first visitors are named. Union puts the viewer in even when they stand beyond
        // that cut, and doesn't name them twice.
        form["visiters"] = Json.List(room.Visitors.Take(ClubRoom.MostNamedAtEntry).Union([viewer.Account]), visitor => Visitor(visitor, viewer));
        // Replaces the value from Whole, which follows the level of this moment. A room gets its
        // seats when it opens, and gifts may have raised the level since.
        form["micMode"] = MicMode(room.Seats.Count);
        form["micPositions"] = SeatList(room, viewer);
        return new()
        {
            ["club"] = form,
            ["clubCost"] = club.JoinCost,
            ["backgroundId"] = club.Theme,
            ["isFollowed"] = tie.Follows,
            ["isJoined"] = tie.IsMember,
        };
    }

    static string MicMode(int seats) => seats switch { 5 => "chatFive", 10 => "chatTen", _ => "chatFifteen" };

    /// <summary>
    /// Seats are numbered from 0 before the empty ones are dropped, so if only the first and fourth
    /// are taken, the positions are 0 and 3. "muteUser" is true only when Mutes pairs the person
    /// with themselves.
    /// </summary>
    static JsonArray SeatList(ClubRoom room, Session viewer) =>
        Json.List(room.Seats.Index().Where(seat => seat.Item is not null), seat => new JsonObject
        {
            ["userId"] = Person("_id", seat.Item!, viewer),
            ["position"] = seat.Index,
            ["muteUser"] = room.Mutes.Contains((seat.Item!, seat.Item!)),
            ["lockMic"] = false,
        });

    static JsonObject Person(string idKey, Account account, Session viewer) => new()
    {
        [idKey] = account.Id,
        ["name"] = account.Name,
        ["image"] = account.PictureFor(viewer),
        ["gender"] = account.Gender,
    };

    /// <summary>
    /// Makes a new object at each call, so callers may add keys to it.
    /// </summary>
    static JsonObject Basics(Club club, Session viewer) => new()
    {
        ["_id"] = club.Id,
        ["name"] = club.Name,
        ["picture"] = club.PictureFor(viewer),
        ["description"] = club.Announcement,
        ["countryId"] = club.CountryId,
        ["roomTypes"] = RoomType,
        ["roomOwner"] = club.OwnerId,
    };

    JsonObject Whole(Club club, Session viewer)
    {
        // Read once, as each LevelOf queries the rating. Seats, level and capacity in one form
        // thus agree.
        int level = _clubs.LevelOf(club);
        var form = Basics(club, viewer);
        form["micMode"] = MicMode(Tables.ClubSeats(level));
        form["roomLock"] = false;
        form["roomLevel"] = level;
        form["allowVisiters"] = true;
        form["maxUsersAllowed"] = Tables.ClubCapacity(level);
        form["changeThemes"] = true;
        form["blockeList"] = new JsonArray();
        form["members"] = MemberList(club, viewer);
        return form;
    }

    JsonArray MemberList(Club club, Session viewer) => Json.List(_clubs.Ties.MembersOf(club), member =>
    {
        var form = Person("_id", member, viewer);
        form["isVip"] = member.IsMember(server.Now);
        return form;
    });
}
