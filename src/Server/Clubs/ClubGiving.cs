namespace Server;

public sealed record ClubGiver(Account Account, long Points);

/// <summary>
/// The points that gifts have brought each club, by giver and hour. The ledger can't tell them: it knows neither
/// the club nor the residents.
/// </summary>
public sealed class ClubGiving
{
    const int SecondsAnHour = 3600;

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
            """);
        server.Accounts.DeleteAlong("club_giving");
    }

    /// <summary>Belongs into the booking that takes the price, as its <c>alsoWrite</c>.</summary>
    public void Note(Club club, Account giver, Reward paid) => _database.Execute(
        "INSERT INTO club_giving VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET points = points + ?4",
        club.Id, HourOf(_server.Now), giver.Id, Tables.ClubPoints(paid));

    public long RatingOf(Club club) =>
        (club.Regulars?.Fame ?? 0) + _database.Number("SELECT sum(points) FROM club_giving WHERE club = ?1", club.Id);

    /// <summary>Of the last so many days, the best first.</summary>
    public IReadOnlyList<ClubGiver> BestOfLast(Club club, int days)
    {
        var endOfThisHour = DateTimeOffset.FromUnixTimeSeconds((HourOf(_server.Now) + 1) * SecondsAnHour);
        return Best(club, new(endOfThisHour.AddDays(-days), endOfThisHour));
    }

    /// <summary>The best first. The period begins and ends on a full hour.</summary>
    public IReadOnlyList<ClubGiver> Best(Club club, Period period)
    {
        var points = _database.Query(
            "SELECT account, sum(points) FROM club_giving WHERE club = ?1 AND hour >= ?2 AND hour < ?3 GROUP BY account",
            row => KeyValuePair.Create(row.GetString(0), row.GetInt64(1)),
            club.Id, HourOf(period.Start), HourOf(period.End)).ToDictionary();
        var untilNow = period.End < _server.Now ? period : period with { End = _server.Now };
        foreach (var resident in club.Regulars?.All ?? [])
            points[resident.Id] = points.GetValueOrDefault(resident.Id) + club.Regulars!.GivenUnseen(resident, untilNow);

        return
        [
            .. from giver in points
               let account = _server.Accounts.Find(giver.Key)
               where account is not null && giver.Value > 0
               orderby giver.Value descending, giver.Key
               select new ClubGiver(account, giver.Value),
        ];
    }

    internal List<string> ClubsWithGifts(Period period) => _database.Query(
        "SELECT DISTINCT club FROM club_giving WHERE hour >= ?1 AND hour < ?2",
        row => row.GetString(0), HourOf(period.Start), HourOf(period.End));

    internal void Forget(Club club) => _database.Execute("DELETE FROM club_giving WHERE club = ?1", club.Id);

    static long HourOf(DateTimeOffset moment) => moment.ToUnixTimeSeconds() / SecondsAnHour;
}
