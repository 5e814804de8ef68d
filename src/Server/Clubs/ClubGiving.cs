using System.Text.Json.Nodes;

namespace Server;

public sealed record ClubGiver(Account Account, long Points);

/// <summary>
/// The points that gifts have brought each club, by giver and hour. The ledger can't tell them: it knows neither
/// the club nor the residents.
/// </summary>
public sealed class ClubGiving
{
    /// <summary>As many as a ranking shows.</summary>
    const int MostRanked = 20;

    const int SecondsAnHour = 3600;

    /// <summary>A club keeps its rating when a giver deletes their account. An earlier version took the points away again.</summary>
    const string KeepsPoints = "DROP TRIGGER IF EXISTS club_points_removed";

    readonly GameServer _server;
    readonly Database _database;

    internal ClubGiving(GameServer server)
    {
        _server = server;
        _database = server.Database;
        _database.Upgrade("clubGiving",
            """
            CREATE TABLE club_giving (
                club TEXT NOT NULL, hour INTEGER NOT NULL, account TEXT NOT NULL, points INTEGER NOT NULL,
                PRIMARY KEY (club, hour, account)) WITHOUT ROWID
            """,
            "CREATE INDEX club_giving_of_account ON club_giving (account)",
            // A club's rating grows with its rows.
            "CREATE TABLE club_ratings (club TEXT PRIMARY KEY, points INTEGER NOT NULL) WITHOUT ROWID",
            "INSERT INTO club_ratings SELECT club, sum(points) FROM club_giving GROUP BY club",
            """
            CREATE TRIGGER club_points_added AFTER INSERT ON club_giving BEGIN
                INSERT INTO club_ratings VALUES (new.club, new.points) ON CONFLICT DO UPDATE SET points = points + new.points;
            END
            """,
            """
            CREATE TRIGGER club_points_changed AFTER UPDATE ON club_giving BEGIN
                UPDATE club_ratings SET points = points + new.points - old.points WHERE club = new.club;
            END
            """,
            KeepsPoints,
            "CREATE INDEX club_giving_by_hour ON club_giving (hour, club)",
            // Clubs whose stars of a week have won, and not been paid yet.
            "CREATE TABLE unpaid_stars (number INTEGER PRIMARY KEY, week INTEGER NOT NULL, club TEXT NOT NULL)",
            KeepsPoints);
        server.Accounts.DeleteAlong("club_giving");
    }

    /// <summary>Belongs into the booking that takes the price, as its <c>alsoWrite</c>.</summary>
    public void Note(Club club, Account giver, Reward paid) => _database.Execute(
        "INSERT INTO club_giving VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET points = points + ?4",
        club.Id, HourOf(_server.Now), giver.Id, Tables.ClubPoints(paid));

    public long RatingOf(Club club) =>
        (club.Regulars?.Fame ?? 0) + _database.Number("SELECT points FROM club_ratings WHERE club = ?1", club.Id);

    /// <summary>Of the last so many days, the best first.</summary>
    public IReadOnlyList<ClubGiver> BestOfLast(Club club, int days)
    {
        var endOfThisHour = DateTimeOffset.FromUnixTimeSeconds((HourOf(_server.Now) + 1) * SecondsAnHour);
        return Best(club, new(endOfThisHour.AddDays(-days), endOfThisHour));
    }

    /// <summary>The best first. The period begins and ends on a full hour.</summary>
    public IReadOnlyList<ClubGiver> Best(Club club, Period period)
    {
        var untilNow = period.End < _server.Now ? period : period with { End = _server.Now };
        var unseen = new JsonObject((club.Regulars?.All ?? []).Select(resident =>
            KeyValuePair.Create(resident.Id, (JsonNode?)club.Regulars!.GivenUnseen(resident, untilNow))));
        var best = _database.Query(
            """
            SELECT account, sum(points) AS given FROM (
                SELECT account, points FROM club_giving WHERE club = ?1 AND hour >= ?2 AND hour < ?3
                UNION ALL SELECT key, value FROM json_each(?4))
            GROUP BY account HAVING given > 0 ORDER BY given DESC, account LIMIT ?5
            """,
            row => (Account: _server.Accounts.Find(row.GetString(0)), Points: row.GetInt64(1)),
            club.Id, HourOf(period.Start), HourOf(period.End), unseen.ToJsonString(), MostRanked);
        return [.. best.Where(giver => giver.Account is not null).Select(giver => new ClubGiver(giver.Account!, giver.Points))];
    }

    /// <summary>Puts all clubs with gifts of that week on the list for <see cref="NextUnpaid"/>.</summary>
    internal void CloseWeek(Period week) => _database.Execute(
        "INSERT INTO unpaid_stars (week, club) SELECT DISTINCT ?3, club FROM club_giving WHERE hour >= ?1 AND hour < ?2",
        HourOf(week.Start), HourOf(week.End), week.StartSecond);

    /// <summary>Takes the next clubs off the list, with the starts of their weeks.</summary>
    internal IReadOnlyList<(long Week, string Club)> NextUnpaid(int count)
    {
        var next = _database.Query(
            "SELECT number, week, club FROM unpaid_stars ORDER BY number LIMIT ?1",
            row => (Number: row.GetInt64(0), Week: row.GetInt64(1), Club: row.GetString(2)), count);
        if (next.Count > 0)
            _database.Execute("DELETE FROM unpaid_stars WHERE number <= ?1", next[^1].Number);
        return next.ConvertAll(unpaid => (unpaid.Week, unpaid.Club));
    }

    static long HourOf(DateTimeOffset moment) => moment.ToUnixTimeSeconds() / SecondsAnHour;
}
