using Rules;

namespace Server;

/// <param name="Spent">In the store, in whole units of its currency.</param>
public readonly record struct Tally(long Xp, long Coins, long Stars, long Spent)
{
    public Tally Plus(Tally other) => new(Xp + other.Xp, Coins + other.Coins, Stars + other.Stars, Spent + other.Spent);
}

/// <summary>
/// The games that residents play among themselves. Each is a function of the resident and the day, so they go on while the server
/// is off, and every start finds the same past.
/// </summary>
public sealed class ResidentPlay(GameServer server)
{
    const int MinutesADay = 24 * 60;
    const int MinutesAGame = 12;
    const int PeriodsKept = 12;
    const int DaysKept = 64;
    const int EveryNthIsInSeason = 3;
    const int LevelsForEachBet = 9;
    const double GamesADayForEachLevel = .11;
    const double ShareOfEager = .05;
    const double ChanceOfFourSeats = .35;
    const double ChanceOfLowerBet = .3;
    const double ChanceOfRestDay = .2;
    const double ChanceOfUndo = .25;
    const double ChanceOfPurchase = .004;
    const int GemsForUndos = 6;
    const int MostCaptures = 4;

    static readonly int[] Purchases = [1, 2, 5, 5, 10, 20, 50];
    static readonly Dictionary<int, IReadOnlyList<int>> Shares =
        new[] { 2, Seats.Count }.ToDictionary(seats => seats, seats => Tables.PrizeShares(seats));
    static readonly Lazy<Habit[]> Habits = new(() => [.. Enumerable.Range(0, Residents.Count).Select(HabitOf)]);

    readonly Dictionary<(long FirstMinute, long EndMinute), Tally[]> _tallies = [];
    readonly Dictionary<long, Tally[]> _wholeDays = [];

    /// <summary>What each draw of chance is for. A game's draws are told apart by its number in the day.</summary>
    enum Draw
    {
        Pace,
        Eagerness,
        Bet,
        Skill,
        Hour,
        Rest,
        Games,
        Purchase,
        Price,
        Win,
        Captures,
        Homes,
        Undo,
        Table,
        Caution,
    }

    public static bool IsInSeason(int number) => number % EveryNthIsInSeason == 1;

    /// <summary>It grows with the coins that the resident wins on an average day.</summary>
    public static double Strength(int number) => Habits.Value[number].Strength;

    public static int LevelOf(int number) => Habits.Value[number].Level;

    public static bool IsInLeague(int number) => LevelOf(number) >= Tables.FirstLeagueLevel;

    /// <summary>What each resident, by number, has done in the period up to now.</summary>
    public IReadOnlyList<Tally> In(Period period)
    {
        long first = MinuteOf(period.Start);
        long end = MinuteOf(period.End < server.Now ? period.End : server.Now);
        if (_tallies.TryGetValue((first, end), out var known))
            return known;
        if (_tallies.Count == PeriodsKept)
            _tallies.Clear();
        return _tallies[(first, end)] = Part(Sum(first, end));
    }

    static Tally[] Part(Tally[] tallies)
    {
        long[] Parted(Func<Tally, long> amount) => Lineup.Part(tallies.Select(amount));
        var (xp, coins, stars, spent) =
            (Parted(tally => tally.Xp), Parted(tally => tally.Coins), Parted(tally => tally.Stars), Parted(tally => tally.Spent));
        return [.. tallies.Select((_, number) => new Tally(xp[number], coins[number], stars[number], spent[number]))];
    }

    static long MinuteOf(DateTimeOffset moment) => moment.ToUnixTimeSeconds() / 60;

    /// <summary>Those of a higher level play more, and for more.</summary>
    static Habit HabitOf(int number)
    {
        int level = Residents.LevelOf(number);
        double Trait(Draw draw) => Chance(number, day: 0, draw);
        bool isEager = Trait(Draw.Eagerness) < ShareOfEager;
        int bet = Math.Clamp((int)((double)level / LevelsForEachBet + 2 * Trait(Draw.Bet) - 1.5), 0, Tables.Bets.Count - 2);
        return new(
            number,
            level,
            GamesADay: (level + 3) * GamesADayForEachLevel * double.Lerp(.5, isEager ? 2.2 : 1.2, Trait(Draw.Pace)),
            Bet: bet,
            WinChance: double.Lerp(.34, .56, Trait(Draw.Skill)),
            FirstMinute: (int)(Trait(Draw.Hour) * MinutesADay * .9));
    }

    static Tally[] AllOnDay(long day, long minutes) => Array.ConvertAll(Habits.Value, habit => OnDay(habit, day, minutes));

    /// <param name="minutes">Of the day that have passed.</param>
    static Tally OnDay(Habit habit, long day, long minutes)
    {
        int number = habit.Number;
        if (minutes <= habit.FirstMinute || Chance(number, day, Draw.Rest) < ChanceOfRestDay)
            return default;

        long planned = (long)Math.Round(2 * habit.GamesADay * Chance(number, day, Draw.Games));
        long played = Math.Min(planned, (minutes - habit.FirstMinute) / MinutesAGame);
        long xp = 0;
        long coins = 0;
        long gems = 0;
        for (int game = 0; game < played; game++)
        {
            int seats = Chance(number, day, Draw.Table, game) < ChanceOfFourSeats ? Seats.Count : 2;
            int bet = Tables.Bets[Math.Max(0, habit.Bet - (Chance(number, day, Draw.Caution, game) < ChanceOfLowerBet ? 1 : 0))];
            int place = (int)(Chance(number, day, Draw.Win, game) * seats / (2 * habit.WinChance));
            bool isWon = place == 0;
            int captures = (int)(Chance(number, day, Draw.Captures, game) * (MostCaptures + 1));
            int homes = isWon ? Seats.PawnsEach : (int)(Chance(number, day, Draw.Homes, game) * Seats.PawnsEach);
            xp += captures * Tables.XpForCapture + homes * Tables.XpForHome + (isWon ? Tables.XpForWin : 0);
            coins += (long)bet * seats * Shares[seats].ElementAtOrDefault(place) / 100;
            gems += Chance(number, day, Draw.Undo, game) < ChanceOfUndo ? GemsForUndos : 0;
        }

        long stars = IsInSeason(number) ? xp / Tables.RunsForStar + gems / Tables.ExtrasForStar : 0;
        bool buys = Chance(number, day, Draw.Purchase) < ChanceOfPurchase * habit.GamesADay;
        return new(xp, coins, stars, buys ? Purchases[(int)(Chance(number, day, Draw.Price) * Purchases.Length)] : 0);
    }

    /// <summary>From 0 to below 1, and always the same for the same arguments: the mixing steps of SplitMix64.</summary>
    static double Chance(int number, long day, Draw draw, int game = 0)
    {
        ulong bits = (((ulong)day << 32) | ((ulong)number << 16) | ((ulong)game << 8) | (ulong)draw) * 0x9E3779B97F4A7C15;
        bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
        return ((bits ^ (bits >> 31)) >> 11) / (double)(1UL << 53);
    }

    Tally[] Sum(long firstMinute, long endMinute)
    {
        var sums = new Tally[Residents.Count];
        for (long dayStart = firstMinute; dayStart < endMinute; dayStart += MinutesADay)
        {
            long day = dayStart / MinutesADay;
            long minutes = endMinute - dayStart;
            var tallies = minutes < MinutesADay ? AllOnDay(day, minutes) : WholeDay(day);
            for (int number = 0; number < sums.Length; number++)
                sums[number] = sums[number].Plus(tallies[number]);
        }

        return sums;
    }

    /// <summary>A day that is over is played through once, and not again for each list in each minute.</summary>
    Tally[] WholeDay(long day)
    {
        if (_wholeDays.TryGetValue(day, out var known))
            return known;
        if (_wholeDays.Count == DaysKept)
            _wholeDays.Remove(_wholeDays.Keys.Min());
        return _wholeDays[day] = AllOnDay(day, MinutesADay);
    }

    /// <param name="Bet">Its index among the bets.</param>
    /// <param name="WinChance">At a board of two.</param>
    /// <param name="FirstMinute">Of the day, at which the resident sits down.</param>
    sealed record Habit(int Number, int Level, double GamesADay, int Bet, double WinChance, int FirstMinute)
    {
        public double Strength => GamesADay * WinChance * Tables.Bets[Bet];
    }
}
