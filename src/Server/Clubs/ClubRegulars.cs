namespace Server;

/// <summary>
/// The residents of one club. What they do while no person watches follows from the clock alone, so such a room costs nothing.
/// </summary>
/// <param name="All">The owner first.</param>
/// <param name="Fame">The rating that the club had before any person came.</param>
public sealed record ClubRegulars(IReadOnlyList<Account> All, int Fame)
{
    const int SecondsOfAStay = 1200;
    const double ShareThatIsIn = .55;
    const int AlwaysIn = 3;
    const int MostPointsADay = 2400;

    /// <summary>Each has a clock of their own, so they come and go one by one.</summary>
    public IReadOnlyList<Account> PresentAt(DateTimeOffset now) => [.. All.Where((_, place) => place < AlwaysIn || IsIn(place, now))];

    /// <summary>A day's points come in evenly through that day.</summary>
    internal long GivenUnseen(Account resident, Period period)
    {
        int place = All.ToList().IndexOf(resident);
        double points = 0;
        for (var day = Period.Day(period.Start); day.Start < period.End; day = Period.Day(day.End))
        {
            var from = day.Start > period.Start ? day.Start : period.Start;
            var until = day.End < period.End ? day.End : period.End;
            double generosity = Math.Pow(Luck(place, day.Number), 3);
            points += generosity * MostPointsADay * (until - from).TotalDays;
        }

        return (long)points;
    }

    bool IsIn(int place, DateTimeOffset now)
    {
        double ownClock = now.ToUnixTimeSeconds() + Luck(place, 0) * SecondsOfAStay;
        return Luck(place, (long)(ownClock / SecondsOfAStay)) < ShareThatIsIn;
    }

    /// <summary>From 0 to 1, and always the same for one resident, club and turn.</summary>
    double Luck(int place, long turn)
    {
        ulong mixed = unchecked((ulong)(turn * 1_000_003 + place * 7_919 + Fame) * 0x9E3779B97F4A7C15);
        mixed = unchecked((mixed ^ (mixed >> 31)) * 0xBF58476D1CE4E5B9);
        return (mixed ^ (mixed >> 29)) / (double)ulong.MaxValue;
    }
}
