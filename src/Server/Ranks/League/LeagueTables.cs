using System.Globalization;

namespace Server;

/// <summary>Where somebody plays in one season. A division with many people has several groups.</summary>
/// <param name="Division">From 0, the lowest.</param>
public sealed record LeagueSeat(Period Season, int Division, int Group);

/// <summary>
/// Who stands where in a league's season. Each group holds all residents of its division, so that its three zones are filled.
/// The residents themselves go up and down by their places in the first group.
/// </summary>
public sealed class LeagueTables
{
    const int MostPeopleInGroup = 40;
    const int ResidentsInDivision = 200;
    internal const int NoDivision = -1;

    /// <summary>The strongest resident begins with so many legend points, and the weakest of the highest division with one.</summary>
    const int MostFirstPoints = 12;

    readonly Database _database;
    readonly Rankings _rankings;
    (Period Season, ResidentCareer[] Careers)? _latest;

    internal LeagueTables(GameServer server)
    {
        _database = server.Database;
        _rankings = server.Feature<Rankings>();
        _database.Upgrade("leagues",
            """
            CREATE TABLE league_seats (
                account TEXT NOT NULL, season INTEGER NOT NULL, division INTEGER NOT NULL, number INTEGER NOT NULL,
                PRIMARY KEY (account, season)) WITHOUT ROWID
            """,
            "CREATE INDEX league_groups ON league_seats (season, division, number)",
            "CREATE TABLE league_residents (season INTEGER PRIMARY KEY, careers TEXT NOT NULL)");
        server.Accounts.DeleteAlong("league_seats");
        server.Calendar.WhenOver("leagues", Period.Week, MoveResidents);
    }

    public static int Highest => Tables.Divisions.Count - 1;

    /// <summary>The division of the next season.</summary>
    public static int After(int division, int place) => place switch
    {
        <= Tables.LastPromotedPlace => Math.Min(division + 1, Highest),
        <= Tables.LastSafePlace => division,
        _ => Math.Max(division - 1, 0),
    };

    public static int LegendPointsFor(int division, int place) => division == Highest && place <= Tables.LastPromotedPlace ? 1 : 0;

    /// <summary>The one that the person has in this season, if their record was lost since; else a new one in that division.</summary>
    public LeagueSeat Seat(Account person, Period season, int division)
    {
        if (SeatOf(person, season) is { } taken)
            return taken;

        const string inDivision = "FROM league_seats WHERE season = ?1 AND division = ?2";
        int last = (int)_database.Number($"SELECT max(number) {inDivision}", season.StartSecond, division);
        long seated = _database.Number($"SELECT count(*) {inDivision} AND number = ?3", season.StartSecond, division, last);
        var seat = new LeagueSeat(season, division, seated < MostPeopleInGroup ? last : last + 1);
        Put(person, seat);
        return seat;
    }

    public void Put(Account person, LeagueSeat seat) => _database.Execute(
        "INSERT OR REPLACE INTO league_seats VALUES (?1, ?2, ?3, ?4)",
        person.Id, seat.Season.StartSecond, seat.Division, seat.Group);

    /// <summary>Best first, by the prizes won in the season.</summary>
    public List<Score> Standings(LeagueSeat seat)
    {
        var people = _database.Query(
            """
            SELECT seat.account, coalesce(score.amount, 0) FROM league_seats seat
            LEFT JOIN scores score ON score.account = seat.account AND score.list = ?4 AND score.period = seat.season
            WHERE seat.season = ?1 AND seat.division = ?2 AND seat.number = ?3
            """,
            row => new Score(row.GetString(0), row.GetInt64(1)),
            seat.Season.StartSecond, seat.Division, seat.Group, Rankings.BillionaireName);
        var careers = ResidentsIn(seat.Season);
        var tallies = _rankings.Play.In(seat.Season);
        var residents = Enumerable.Range(0, Residents.Count)
            .Where(number => careers[number].Division == seat.Division)
            .Select(number => new Result(number, tallies[number].Coins));
        return Score.BestFirst(people, Lineup.Of(residents).Select(result => new Score(Residents.IdOf(result.Number), result.Amount)));
    }

    /// <summary>As they began the season, by their numbers.</summary>
    public IReadOnlyList<ResidentCareer> ResidentsIn(Period season)
    {
        if (_latest?.Season != season)
        {
            var stored = _database.Query(
                "SELECT careers FROM league_residents WHERE season = ?1", row => row.GetString(0), season.StartSecond);
            _latest = (season, Part(stored is [var text] && ReadCareers(text) is { } careers ? careers : FirstCareers()));
        }

        return _latest.Value.Careers;
    }

    /// <summary>Null if any of it is damaged: the leagues of all people would stand still with it.</summary>
    static ResidentCareer[]? ReadCareers(string text)
    {
        ResidentCareer[] careers = [.. text.Split(' ').Select(ResidentCareer.Read).OfType<ResidentCareer>()];
        return careers.Length == Residents.Count ? careers : null;
    }

    /// <summary>In a server's first season each resident plays among their equals.</summary>
    static ResidentCareer[] FirstCareers()
    {
        var careers = new ResidentCareer[Residents.Count];
        Array.Fill(careers, new(NoDivision, NoDivision, 0));
        var strongestFirst = Enumerable.Range(0, Residents.Count).Where(ResidentPlay.IsInLeague).OrderByDescending(ResidentPlay.Strength);
        foreach (var (index, number) in strongestFirst.Index())
        {
            int division = Math.Max(0, Highest - index / ResidentsInDivision);
            int points = division == Highest ? (int)Math.Ceiling(MostFirstPoints / Math.Sqrt(index + 1)) : 0;
            careers[number] = new(division, division, points);
        }

        return careers;
    }

    static ResidentCareer[] Part(ResidentCareer[] careers)
    {
        long[] points = Lineup.Part(careers.Select(career => (long)career.LegendPoints));
        return [.. careers.Zip(points, (career, parted) => career with { LegendPoints = (int)parted })];
    }

    /// <summary>Null also for a damaged row.</summary>
    LeagueSeat? SeatOf(Account person, Period season) => _database.Query(
        """
        SELECT division, number FROM league_seats
        WHERE account = ?1 AND season = ?2 AND division BETWEEN 0 AND ?3 AND number BETWEEN 0 AND ?4
        """,
        row => new LeagueSeat(season, row.GetInt32(0), row.GetInt32(1)),
        person.Id, season.StartSecond, Highest, int.MaxValue).FirstOrDefault();

    /// <summary>A season may be closed twice, if the file has lost the mark of the first time.</summary>
    void MoveResidents(Period season)
    {
        var next = ResidentsIn(season).ToArray();
        for (int division = 0; division <= Highest; division++)
        {
            foreach (var (index, score) in Standings(new(season, division, Group: 0)).Index())
            {
                if (Residents.NumberOf(score.AccountId) is { } number)
                    next[number] = next[number].AfterSeason(place: index + 1);
            }
        }

        _database.Execute("INSERT OR REPLACE INTO league_residents VALUES (?1, ?2)", season.End.ToUnixTimeSeconds(), string.Join(' ', next));
        _latest = null;
    }
}

/// <param name="Division">Negative for a resident whose level is too low.</param>
public readonly record struct ResidentCareer(int Division, int Highest, int LegendPoints)
{
    /// <summary>Null for a damaged text.</summary>
    public static ResidentCareer? Read(string text)
    {
        int?[] numbers = Array.ConvertAll(text.Split(','), Number);
        return numbers is [{ } division and >= LeagueTables.NoDivision, { } highest, { } legendPoints]
            && highest >= division && highest <= LeagueTables.Highest
            ? new(division, highest, legendPoints)
            : null;

        static int? Number(string digits) => int.TryParse(digits, CultureInfo.InvariantCulture, out int number) ? number : null;
    }

    public ResidentCareer AfterSeason(int place)
    {
        int next = LeagueTables.After(Division, place);
        return new(next, Math.Max(Highest, next), LegendPoints + LeagueTables.LegendPointsFor(Division, place));
    }

    public override string ToString() => FormattableString.Invariant($"{Division},{Highest},{LegendPoints}");
}
