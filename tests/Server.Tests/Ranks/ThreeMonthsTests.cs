/*
 * Runs the server through about three months of visits and compares its lists, prizes and league
 * results with a second calculation. Each visit stops the server, moves the clock, starts it
 * again, checks what has ended since the last visit, plays, and checks the running lists. People's
 * counts come from the recorded games, while those of residents are read from the server's own
 * tally. The expected divisions and the seats of each week are carried from visit to visit, so
 * results must be checked before new seats are taken.
 */
namespace Server.Tests;

/// <summary>
/// People play real games now and then, and in between the server is off. The test keeps its own count of what each game
/// brought, from the messages at the board, and works out every place, promotion and prize from that.
/// </summary>
public sealed class ThreeMonthsTests : WorldTests
{
    const int Days = 92;

    readonly List<Game> _games = [];
    /// <summary>
    /// The division in which the test expects each person, moved only after the server's result has
    /// been compared.
    /// </summary>
    readonly Dictionary<ScriptedPlayer, int> _divisions = [];
    /// <summary>
    /// Who asked for their league in which week. Only they are counted as rivals there.
    /// </summary>
    readonly Dictionary<Period, List<ScriptedPlayer>> _seated = [];
    /// <summary>
    /// The residents' ids by week and division, noted while the week runs, because its standings
    /// are needed after it is over.
    /// </summary>
    readonly Dictionary<Period, Dictionary<int, string[]>> _residentsOfDivisions = [];
    /// <summary>
    /// The kinds of prizes and moves that really came up. The last assertion needs them all, or the
    /// comparisons could pass without having tested some.
    /// </summary>
    readonly HashSet<string> _seen = [];
    ScriptedPlayer[] _people = [];

    DateTimeOffset Now => World.Server.Now;

    Rankings Rankings => World.Server.Feature<Rankings>();

    [Fact]
    public void Places_promotions_and_payments_agree_with_the_games()
    {
        var (eager, steady, rare) = (Arrive(), Arrive(), Arrive());
        _people = [eager, steady, rare];
        var end = Now.AddDays(Days);
        for (int visit = 0; Now < end; visit++)
        {
            var before = Now;
            World.Stop();
            // Always arrives at six in the morning. Every fifth visit comes after 16 days, which
            // skips whole weeks, the others after 2 to 4. So at least the day of the last visit is
            // over each time.
            World.Time.Advance(Period.Day(before).Start.AddDays(visit % 5 == 4 ? 16 : 2 + visit % 3).AddHours(6) - before);
            World.Start();
            foreach (var person in _people)
                person.Connect();
            // Has to come before the games, since it also seats everybody in the current week.
            CheckWhatHasEnded(before);

            // Different habits bring about different results: one person sometimes plays until the
            // evening, one stops after eight visits, and one plays a single cheap game on every
            // fourth.
            Play(eager, games: visit % 5 == 1 ? 90 : 2, bet: 100_000);
            Play(steady, games: visit < 8 ? 5 : 0, bet: 2_000);
            Play(rare, games: visit % 4 == 0 ? 1 : 0, bet: 500);
            CheckRunningLists();
        }

        Assert.Superset(new HashSet<string> { "xp", "earning", "ramadanDaily", "ramadanMonthly", "up", "down", "kept", "gems" }, _seen);
    }

    ScriptedPlayer Arrive()
    {
        // The coins are set and not booked, so they stay out of the earnings, as they do in the
        // test's own count. The booster lasts 184 days and cannot run out during the test.
        var person = World.Join();
        World.Set(person.Account, Reward.Coins(100_000_000));
        World.Set(person.Account, Reward.Xp(Levels.FirstXp(Tables.FirstLeagueLevel)));
        World.Set(person.Account, Reward.XpBooster(TimeSpan.FromDays(2 * Days)));
        person.Emit("joinRamadanRank");
        person.Seat.PlayByItself();
        // Must stand before TakeSeat, which looks it up.
        _divisions[person] = 0;
        TakeSeat(person);
        return person;
    }

    void TakeSeat(ScriptedPlayer person)
    {
        person.Emit("sendLeague");
        var week = Period.Week(Now);
        // Visits may fall into the same week, so what is there already is kept and nobody is
        // entered twice.
        _seated.TryAdd(week, []);
        _residentsOfDivisions.TryAdd(week, []);
        if (!_seated[week].Contains(person))
            _seated[week].Add(person);
        // People are left out here, as they are added from the seats when the place is worked out.
        var listed = Payload.Parse(person.Last("leagueSent")["league"].Text).Items.Select(entry => entry.NeedText("_id"));
        _residentsOfDivisions[week][_divisions[person]] = [.. listed.Where(id => Residents.NumberOf(id) is not null)];
        // At least twenty residents must lie beyond the last safe place, so that somebody can go
        // down.
        Assert.InRange(_residentsOfDivisions[week][_divisions[person]].Length, Tables.LastSafePlace + 20, 260);
    }

    /// <summary>No game is begun shortly before midnight, so each belongs to one day.</summary>
    void Play(ScriptedPlayer person, int games, int bet)
    {
        for (int game = 0; game < games && Period.Day(Now).SecondsLeft(Now) > QuickGames.LongestSeconds; game++)
        {
            int xp = person.Account.Xp;
            bool isWon = World.PlayQuickGame(person, bet);
            // The runs are the difference in the account and so include what the booster adds. The
            // coins are what a win pays out, twice the bet; a lost bet is not taken off.
            _games.Add(new(person.Id, Now, person.Account.Xp - xp, isWon ? 2L * bet : 0));
        }
    }

    /// <summary>
    /// What somebody has in a list for a period. Any list other than xp and earning counts stars.
    /// </summary>
    long Count(string list, string id, Period period)
    {
        if (Residents.NumberOf(id) is { } number)
        {
            var tally = Rankings.Play.In(period)[number];
            return list == "xp" ? tally.Xp : list == "earning" ? tally.Coins : tally.Stars;
        }

        var games = _games.Where(game => game.Player == id).ToList();
        // The start belongs to the period and the end does not, so no game counts in two periods
        // that follow each other.
        long Between(DateTimeOffset from, DateTimeOffset to, Func<Game, long> of) =>
            games.Where(game => game.At >= from && game.At < to).Sum(of);
        // Runs add up over the month, and only full stars count. A day gets the stars reached by
        // its end less those reached by its start. At ten runs a star, 9 runs on the first day and
        // 14 on the second give 0 and then 2, not 0 and 1.
        long StarsUntil(DateTimeOffset end) => Between(Period.Month(period.Start).Start, end, game => game.Xp) / Tables.RunsForStar;
        return list switch
        {
            "xp" => Between(period.Start, period.End, game => game.Xp),
            "earning" => Between(period.Start, period.End, game => game.Coins),
            _ => StarsUntil(period.End) - StarsUntil(period.Start),
        };
    }

    /// <summary>
    /// The order the server must follow: the higher count first, at a tie people before residents,
    /// then by id. Rows with a count of zero stay in, and callers that list them drop them. Without
    /// ids, everybody is ranked.
    /// </summary>
    List<(string Id, long Count)> InOrder(string list, Period period, IEnumerable<string>? ids = null) =>
    [
        .. (ids ?? _people.Select(person => person.Id).Concat(Enumerable.Range(0, Residents.Count).Select(Residents.IdOf)))
            .Select(id => (Id: id, Count: Count(list, id, period)))
            .OrderByDescending(row => row.Count)
            .ThenBy(row => Residents.NumberOf(row.Id) is not null)
            .ThenBy(row => row.Id, StringComparer.Ordinal),
    ];

    void CheckRunningLists()
    {
        var week = Period.Week(Now);
        // Seven days back is always the week before, even if nobody visited in it. Of that week
        // only the first three are shown.
        var lastWeek = Period.Week(Now.AddDays(-7));
        var global = GetJson("/docs/globalRank.json");
        var season = GetJson("/docs/ramadanRank.json");
        AssertList(global["xpRanks"], "xp", week);
        AssertList(global["earningRanks"], "earning", week);
        AssertList(global["prevXpRanks"], "xp", lastWeek, length: 3);
        AssertList(global["prevEarningRanks"], "earning", lastWeek, length: 3);
        AssertList(season["ramadanDailyRanks"], "ramadanDaily", Period.Day(Now));
        AssertList(season["ramadanMonthlyRanks"], "ramadanMonthly", Period.Month(Now));
        Assert.Equal((week.End - Now).TotalSeconds, global.NeedInt("remainingTime"), tolerance: 1);
        foreach (var person in _people)
        {
            person.Emit("sendProfile");
            // Without any runs this week nothing is found, and -1 + 1 gives the 0 that the profile
            // must show.
            int place = InOrder("xp", week).FindIndex(row => row.Id == person.Id && row.Count > 0) + 1;
            Assert.Equal(place, person.Last("profileSent")["stats"]["globalRank"].Int);
        }
    }

    /// <summary>
    /// Compares ids and counts in order, so a missing, extra or exchanged row fails.
    /// </summary>
    void AssertList(Payload text, string list, Period period, int length = Tables.RankListLength) => Assert.Equal(
        InOrder(list, period).Where(row => row.Count > 0).Take(length),
        Payload.Parse(text.Text).Items.Select(entry => (entry["user"].NeedText("_id"), entry["count"].Long!.Value)));

    /// <summary>
    /// Looks at the periods that were running at the last visit. The test records no games for
    /// those that passed in between.
    /// </summary>
    void CheckWhatHasEnded(DateTimeOffset lastVisit)
    {
        (string List, Period Period)[] periods =
        [
            ("xp", Period.Week(lastVisit)), ("earning", Period.Week(lastVisit)),
            ("ramadanDaily", Period.Day(lastVisit)), ("ramadanMonthly", Period.Month(lastVisit)),
        ];
        foreach (var person in _people)
        {
            // While a period still runs the place is passed as 0, which means that no prize may be
            // offered or paid.
            foreach (var (list, period) in periods)
                CollectPrize(person, list, period.End <= Now ? InOrder(list, period).FindIndex(row => row.Id == person.Id) + 1 : 0);
        }

        var week = Period.Week(lastVisit);
        // All places are worked out before any result is collected, because collecting changes the
        // divisions by which rivals are found.
        var places = _people.ToDictionary(person => person, person => LeaguePlace(person, week));
        foreach (var person in _people.Where(_ => week.End <= Now))
            CollectLeagueResult(person, week, places[person]);
        // Only now, so that everybody is seated in the division they have moved to.
        Array.ForEach(_people, TakeSeat);
    }

    /// <summary>Each claim is sent three times.</summary>
    void CollectPrize(ScriptedPlayer person, string list, int place)
    {
        // Places 1 to 3 have a prize. Place 0 and those from 4 on have none, and then the claims
        // below must change nothing.
        var prize = place is >= 1 and <= 3 ? Tables.RankPrizes[list][place - 1] : [];
        var (coins, gems) = (person.Account.Coins, person.Account.Diamonds);
        person.Emit("sendProfile");
        var profile = person.Last("profileSent");
        // Weekly and season prizes are offered in two lists, so both are searched for this type.
        var offered = profile["rankReward"].Items.Concat(profile["ramadanRankReward"].Items).Where(won => won["type"].Text == list);
        Assert.Equal(prize.Length == 0 ? [] : [place], offered.Select(won => won.NeedInt("position")));

        for (int claim = 0; claim < 3; claim++)
            person.Emit("collectRankReward", $$"""{"rankType":"{{list}}"}""");

        long Of(string kind) => prize.Where(item => item.Name == kind).Sum(item => item.Quantity);
        // Compared with the balance before the first claim, so a second payment would show.
        Assert.Equal((coins + Of(Reward.CoinsName), gems + Of(Reward.DiamondsName)), (person.Account.Coins, person.Account.Diamonds));
        if (prize.Length > 0)
            _seen.Add(list);
    }

    /// <summary>
    /// Needs the division of that week, so it has to be called before CollectLeagueResult moves the
    /// person. Only the earnings of the week count.
    /// </summary>
    int LeaguePlace(ScriptedPlayer person, Period week)
    {
        int division = _divisions[person];
        var rivals = _seated[week].Where(other => _divisions[other] == division).Select(other => other.Id);
        return InOrder("earning", week, rivals.Concat(_residentsOfDivisions[week][division])).FindIndex(row => row.Id == person.Id) + 1;
    }

    void CollectLeagueResult(ScriptedPlayer person, Period week, int place)
    {
        int division = _divisions[person];
        // The first 40 go up, but not above 5, and those after 160 go down, but not below 0.
        int next = place <= 40 ? Math.Min(5, division + 1) : place > 160 ? Math.Max(0, division - 1) : division;
        // Places 4 to 10 share the fourth prize: place 7 gives Min(7, 4) - 1 = 3. From 11 on there
        // is none.
        int prize = place > 10 ? 0 : Tables.Divisions[division].Gems[Math.Min(place, 4) - 1];
        int gems = person.Account.Diamonds;
        person.Emit("sendLeague");
        var result = person.Last("leagueSent");
        Assert.Equal((true, Tables.Divisions[division].Id), (result["viewPanel"].Flag, result["lastLeagueDivision"].Text));
        Assert.Equal((place, Count("earning", person.Id, week)), (result["lastLeaguePosition"].Int, result["lastLeagueEarnings"].Long));

        person.Emit("collectLeagueReward");
        // Sent again to show that the gems come only once.
        person.Emit("collectLeagueReward");

        Assert.Equal(gems + prize, person.Account.Diamonds);
        Assert.False(person.Last("leagueSent").Has("viewPanel"));
        Assert.Equal(Tables.Divisions[next].Id, person.Last("profileSent")["stats"]["league"]["division"].Text);
        // From here on the new division is expected, so the comparisons above had to use the old
        // one.
        _divisions[person] = next;
        _seen.Add(next > division ? "up" : next < division ? "down" : "kept");
        if (prize > 0)
            _seen.Add("gems");
    }

    /// <summary>
    /// At is the moment after the game has ended, and it decides the day, week and month the game
    /// counts for.
    /// </summary>
    sealed record Game(string Player, DateTimeOffset At, long Xp, long Coins);
}
