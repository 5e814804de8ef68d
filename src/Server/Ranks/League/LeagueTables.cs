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
    const int NoDivision = -1;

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

    public LeagueSeat Seat(Account person, Period season, int division)
    {
        const string inDivision = "FROM league_seats WHERE season = ?1 AND division = ?2";
        int last = (int)_database.Number($"SELECT max(number) {inDivision}", season.StartSecond, division);
        long seated = _database.Number($"SELECT count(*) {inDivision} AND number = ?3", season.StartSecond, division, last);
        int group = seated < MostPeopleInGroup ? last : last + 1;
        _database.Execute("INSERT INTO league_seats VALUES (?1, ?2, ?3, ?4)", person.Id, season.StartSecond, division, group);
        return new(season, division, group);
    }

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
            _latest = (season, Part(stored is [var text] ? [.. text.Split(' ').Select(ResidentCareer.Read)] : FirstCareers()));
        }

        return _latest.Value.Careers;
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

        _database.Execute("INSERT INTO league_residents VALUES (?1, ?2)", season.End.ToUnixTimeSeconds(), string.Join(' ', next));
        _latest = null;
    }
}

/// <param name="Division">Negative for a resident whose level is too low.</param>
public readonly record struct ResidentCareer(int Division, int Highest, int LegendPoints)
{
    public static ResidentCareer Read(string text)
    {
        int[] numbers = Array.ConvertAll(text.Split(','), number => int.Parse(number, CultureInfo.InvariantCulture));
        return new(numbers[0], numbers[1], numbers[2]);
    }

    public ResidentCareer AfterSeason(int place)
    {
        int next = LeagueTables.After(Division, place);
        return new(next, Math.Max(Highest, next), LegendPoints + LeagueTables.LegendPointsFor(Division, place));
    }

    public override string ToString() => FormattableString.Invariant($"{Division},{Highest},{LegendPoints}");
}
