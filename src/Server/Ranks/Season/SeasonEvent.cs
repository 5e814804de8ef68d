using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// The season's event: who has joined earns stars for experience and for spent gems, in a daily and a monthly list.
/// Its kinds take turns by the month. Clients join once and for all, so a player stays in from one to the next.
/// </summary>
public sealed partial class SeasonEvent
{
    public const string DailyName = "ramadanDaily";
    public const string MonthlyName = "ramadanMonthly";
    public const string Off = "off";
    public const string ByCalendar = "calendar";

    const string ChoiceSwitch = "seasonEvent";
    const int NoTeam = -1;

    readonly GameServer _server;
    readonly Rankings _rankings;
    readonly RankList _runs;
    readonly RankList _extras;

    public SeasonEvent(GameServer server)
    {
        _server = server;
        _rankings = server.Feature<Rankings>();
        MakeTable();
        Daily = new(server, DailyName, Period.Day, ResidentStars);
        Monthly = new(server, MonthlyName, Period.Month, ResidentStars);
        _runs = new(server, "runs", Period.Month, _ => []);
        _extras = new(server, "extras", Period.Month, _ => []);

        _rankings.Publish("ramadanRank", Document);
        server.Wallets.Writing += Count;
        server.Calendar.WhenOver(DailyName, Period.Day, day => Close(Daily, day));
        server.Calendar.WhenOver(MonthlyName, Period.Month, month => Close(Monthly, month));
        server.Rules.Writing += WriteRules;
        server.Profiles.WritingOwn += WriteProfile;
        server.Main.On("joinRamadanRank", Join);
        server.Main.On("sendUserRamadanRanks", (session, _) => session.Answer("userRamadanRanksSent", () => StandingOf(session.Account)));
        string kinds = string.Join(", ", SeasonKind.All.Select(kind => kind.Name));
        server.Commands.Add($"event {ByCalendar}|KIND", $"the event's kinds take turns, or stay at one: {kinds}", Obey);
    }

    public RankList Daily { get; }

    public RankList Monthly { get; }

    /// <summary>Whether somebody is in the cash programme. Only loyal players win the cash prizes.</summary>
    public Func<Account, bool> EarnsPoints { get; set; } = _ => false;

    /// <summary>What the operator has chosen: <see cref="Off"/>, <see cref="ByCalendar"/> or the name of a kind.</summary>
    public string Choice
    {
        get => _server.Switches[ChoiceSwitch] ?? ByCalendar;
        set => _server.Switches[ChoiceSwitch] = value;
    }

    /// <summary>Null while the event is off.</summary>
    public SeasonKind? Kind => KindAt(_server.Now);

    /// <summary>Whether those who own the event's board see it at that moment.</summary>
    public bool LaysBoardAt(DateTimeOffset moment) => KindAt(moment) is { LaysBoard: true };

    /// <summary>An entrant's row repeats the stars of their latest month, so that the teams are summed from one small index.</summary>
    void MakeTable()
    {
        _server.Database.Upgrade("season",
            "CREATE TABLE entrants (account TEXT PRIMARY KEY, team INTEGER NOT NULL) WITHOUT ROWID",
            "ALTER TABLE entrants ADD month INTEGER NOT NULL DEFAULT 0",
            "ALTER TABLE entrants ADD stars INTEGER NOT NULL DEFAULT 0",
            $"""
            UPDATE entrants SET month = period, stars = amount FROM scores
            WHERE scores.account = entrants.account AND list = '{MonthlyName}' AND period = {Period.Month(_server.Now).StartSecond}
            """,
            "CREATE INDEX entrants_by_team ON entrants (team, month, stars)");
        _server.Accounts.DeleteAlong("entrants");
    }

    SeasonKind? KindAt(DateTimeOffset moment)
    {
        string choice = Choice;
        return choice == ByCalendar
            ? SeasonKind.All[(moment.UtcDateTime.Month - 1) % SeasonKind.All.Count]
            : SeasonKind.All.FirstOrDefault(kind => kind.Name == choice);
    }

    string? Obey(string[] words) =>
        words is ["event", var choice] && (choice == ByCalendar || SeasonKind.All.Any(kind => kind.Name == choice))
            ? TypedCommands.Do(() => Choice = choice)
            : null;

    IEnumerable<long> ResidentStars(Period period) => _rankings.Play.In(period).Select(tally => tally.Stars);

    /// <summary>Null for somebody who has not joined, or whose row is damaged: they join anew.</summary>
    int? TeamOf(Account person) => _server.Database.Query(
        "SELECT team FROM entrants WHERE account = ?1 AND team BETWEEN ?2 AND ?3",
        row => (int?)row.GetInt32(0), person.Id, NoTeam, int.MaxValue).FirstOrDefault();

    /// <summary>A team can't be changed while its cup runs: the stars that it has got would go along.</summary>
    void Join(Session session, Payload request)
    {
        var person = session.Account;
        if (Kind is not { } kind)
            return;

        int? team = TeamOf(person);
        int? wanted = request["countryId"].Int;
        if (!kind.HasTeam(team) && kind.HasTeam(wanted))
            JoinTeam(person, wanted!.Value);
        else if (team is null)
            Enrol(person, NoTeam);
        session.Send("ramadanRankJoined");
    }

    /// <summary>The cup's board comes with the team, and is laid for those who have chosen no other.</summary>
    void JoinTeam(Account person, int team)
    {
        bool hasBoard = person.OwnedBoardSkins.Contains(Catalogue.EventBoard);
        Reward[] gift = hasBoard ? [] : [Reward.BoardSkin(Catalogue.EventBoard)];
        _server.Wallets.Book(person, Reasons.Season, gift, alsoWrite: () =>
        {
            if (!hasBoard && person.BoardSkin == Catalogue.PlainBoard)
                person.BoardSkin = Catalogue.EventBoard;
            Enrol(person, team);
        });
        _server.Profiles.SendOwn(person);
    }

    void Enrol(Account person, int team) => _server.Database.Execute(
        "INSERT INTO entrants (account, team) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET team = ?2", person.Id, team);

    void Count(Account person, LedgerRow row)
    {
        bool areRuns = row is { Reason: Reasons.Play, Change.Name: Reward.XpName };
        bool areExtras = row is { Reason: not (Reasons.Operator or Reasons.Frozen), Change: { Name: Reward.DiamondsName, Quantity: < 0 } };
        if (!(areRuns || areExtras) || TeamOf(person) is null || Kind is null)
            return;

        long gained = Math.Abs(row.Change.Quantity);
        long total = (areRuns ? _runs : _extras).Add(person, gained);
        int goal = areRuns ? Tables.RunsForStar : Tables.ExtrasForStar;
        long stars = total / goal - (total - gained) / goal;
        if (stars == 0)
            return;

        Daily.Add(person, stars);
        long ofMonth = Monthly.Add(person, stars);
        _server.Database.Execute(
            "UPDATE entrants SET month = ?2, stars = ?3 WHERE account = ?1", person.Id, Monthly.Current.StartSecond, ofMonth);
        var news = new JsonObject { ["quantity"] = stars };
        _server.Database.AfterCommit(() => _server.Main.Send(person.Id, "ramadanRankStarsUpdated", news));
    }

    /// <summary>A period in which no person has earned a star, as while the event is off, has no winners to pay.</summary>
    void Close(RankList list, Period period)
    {
        if (list.BestPeople(period, count: 1).Count == 0)
            return;
        bool paysCash = KindAt(period.Start) == SeasonKind.Cash;
        _rankings.Prizes.Award(list, period, (winner, place) =>
            paysCash && EarnsPoints(winner) ? Tables.SeasonPoints[list.Name][place - 1] : 0);
    }
}
