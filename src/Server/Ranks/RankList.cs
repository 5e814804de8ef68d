namespace Server;

public sealed record Score(string AccountId, long Amount)
{
    /// <summary>Those who have anything, from their amounts by number.</summary>
    public static IEnumerable<Score> OfResidents(IEnumerable<long> amounts) =>
        amounts.Index().Where(amount => amount.Item > 0).Select(amount => new Score(Residents.IdOf(amount.Index), amount.Item));

    /// <summary>Of equals a person stands before a resident, and otherwise the smaller id.</summary>
    public static List<Score> BestFirst(IEnumerable<Score> people, IEnumerable<Score> residents) =>
        [.. people.OrderBy(score => score.AccountId, StringComparer.Ordinal).Concat(residents).OrderByDescending(score => score.Amount)];
}

/// <summary>One ranking: the running sums of people for each period, beside those of the residents.</summary>
/// <param name="residents">Their amounts in a period, by their numbers.</param>
public sealed class RankList(GameServer server, string name, Rhythm rhythm, Func<Period, IEnumerable<long>> residents)
{
    public string Name => name;

    public Period Current => rhythm(server.Now);

    public Period Previous => rhythm(Current.Start.AddDays(-1));

    /// <summary>A rhythm for lists that never begin anew.</summary>
    public static Period Ever(DateTimeOffset moment) => new(DateTimeOffset.UnixEpoch, DateTimeOffset.MaxValue);

    /// <summary>Adds to the running period, and tells the new sum.</summary>
    public long Add(Account person, long amount)
    {
        server.Database.Execute(
            "INSERT INTO scores VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET amount = amount + ?4",
            name, Current.StartSecond, person.Id, amount);
        return AmountOf(person.Id, Current);
    }

    public long AmountOf(string id, Period period) => Residents.NumberOf(id) is { } number
        ? residents(period).ElementAt(number)
        : server.Database.Number(
            "SELECT amount FROM scores WHERE list = ?1 AND period = ?2 AND account = ?3", name, period.StartSecond, id);

    /// <summary>The best of those who have anything.</summary>
    public List<Score> Top(Period period, int count = Tables.RankListLength) =>
        [.. Score.BestFirst(BestPeople(period, count), Score.OfResidents(residents(period))).Take(count)];

    public List<Score> BestPeople(Period period, int count) => server.Database.Query(
        "SELECT account, amount FROM scores WHERE list = ?1 AND period = ?2 ORDER BY amount DESC, account LIMIT ?3",
        row => new Score(row.GetString(0), row.GetInt64(1)),
        name, period.StartSecond, count);

    /// <summary>From 1, also far beyond the end of the list; 0 for somebody who has nothing in the running period.</summary>
    public int PlaceOf(Account account)
    {
        var period = Current;
        long own = AmountOf(account.Id, period);
        if (own == 0)
            return 0;

        // A resident stands behind all people with the same amount.
        int ownNumber = Residents.NumberOf(account.Id) ?? -1;
        long people = server.Database.Number(
            "SELECT count(*) FROM scores WHERE list = ?1 AND period = ?2 AND amount >= ?3 AND (amount > ?3 OR account < ?4 OR ?5)",
            name, period.StartSecond, own, account.Id, account.IsResident);
        int others = residents(period).Index().Count(other => other.Item > own || (other.Item == own && other.Index < ownNumber));
        return 1 + (int)people + others;
    }

    public long Total(Period period) => residents(period).Sum()
        + server.Database.Number("SELECT sum(amount) FROM scores WHERE list = ?1 AND period = ?2", name, period.StartSecond);
}
