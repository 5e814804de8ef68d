/*
 * Writes what clients are told of the season's event: its keys in the rules and the profile, a
 * player's own standing, and the document with both lists. The constructor hooks these writers up,
 * so they run when rules, profiles or the document are asked for. Each asks Kind at that moment,
 * so the turn of the month changes their output without a restart. In a cup, team standings join
 * people, counted in the entrants table, with residents, whose team and stars are computed.
 */
using System.Text.Json.Nodes;

namespace Server;

public sealed partial class SeasonEvent
{
    const int RefreshSeconds = 20;
    const int SecondsBetweenPanels = 7 * 86_400;
    const int Hundred = 100;

    static JsonArray CashPrizes() => Json.List(
        from list in Tables.SeasonPoints
        from currency in Tables.CashForHundredPoints
        from prize in list.Value.Index()
        select new JsonObject
        {
            // Places count from 1, as in Close, which looks up the points at place - 1.
            ["position"] = prize.Index + 1,
            ["type"] = list.Key,
            ["currency"] = currency.Key,
            ["cash"] = prize.Item * currency.Value / Hundred,
            ["reward"] = Reward.List([Reward.Points(prize.Item)]),
        });

    /// <summary>
    /// Residents have no row among the entrants, so their team is computed, and stays the same
    /// while level and cup do. In a cup of six teams, number 8 at level 7 gives 15 % 6 = 3, the
    /// fourth team listed, whose Id is then returned.
    /// </summary>
    static int TeamOfResident(SeasonKind cup, int number) => cup.Teams[(number + ResidentPlay.LevelOf(number)) % cup.Teams.Count].Id;

    void WriteRules(Session reader, JsonObject rules)
    {
        // Without this key a client forgets that its player has joined.
        rules["ramadanRanks"] = true;
        if (Kind is not { } kind)
            return;

        rules[kind.RulesKey] = true;
        rules["ramadanRanksEnded"] = false;
        rules["ramadanRanksRefreshRate"] = RefreshSeconds;
        rules["ramadanRanksPanelRefreshRate"] = SecondsBetweenPanels;
        RankPrizes.WriteTable(rules, Daily);
        RankPrizes.WriteTable(rules, Monthly);
        // The cash kind has prizes in place of the star goals and has no teams, so nothing below
        // applies to it.
        if (kind == SeasonKind.Cash)
        {
            rules["ramadanRankReward"] = CashPrizes();
            return;
        }

        rules["ramadanXpsCount"] = Tables.RunsForStar;
        rules["ramadanDiamondsCount"] = Tables.ExtrasForStar;
        if (kind.TeamsKey is { } key)
            rules[key] = Json.List(kind.Teams, team => new JsonObject { ["id"] = team.Id, ["name"] = team.Name });
    }

    void WriteProfile(Session session, JsonObject profile, ProfileFields fields)
    {
        // A team from an earlier cup counts only if this one has it too: 1 carries over from
        // asiacup to worldcup, 5 does not, and that player may choose again.
        if (Kind is { TeamsKey: not null } cup)
            profile["ramadanRanksCountrySelected"] = cup.HasTeam(TeamOf(session.Account));
    }

    /// <summary>The two gauges show the way to the next star.</summary>
    JsonObject StandingOf(Account person)
    {
        // Count gives a star whenever the month's total passes a multiple of the goal, so the
        // remainder is the progress since. With a goal of 100, a total of 250 would show 50.
        var standing = new JsonObject
        {
            ["userXps"] = _runs.AmountOf(person.Id, _runs.Current) % Tables.RunsForStar,
            ["userDiamonds"] = _extras.AmountOf(person.Id, _extras.Current) % Tables.ExtrasForStar,
            ["userRanks"] = Rankings.OwnRows(person, Daily, Monthly),
        };
        if (TeamOf(person) is { } team && Kind?.HasTeam(team) == true)
            standing["userCountryId"] = team;
        return standing;
    }

    JsonObject Document(Uri reader)
    {
        var cup = Kind is { TeamsKey: not null } kind ? kind : null;
        string Text(RankList list) =>
            _rankings.ListText(list.Top(list.Current), reader, cup is null ? null : (account, entry) => WriteTeam(cup, account, entry));

        var document = new JsonObject
        {
            ["ramadanDailyRanks"] = Text(Daily),
            ["ramadanMonthlyRanks"] = Text(Monthly),
            ["conqueredMiles"] = Math.Min(Monthly.Total(Monthly.Current), Tables.SeasonMiles),
            ["totalMiles"] = Tables.SeasonMiles,
            ["dailyRemainingTime"] = Daily.Current.SecondsLeft(_server.Now),
            ["monthlyRemainingTime"] = Monthly.Current.SecondsLeft(_server.Now),
        };
        if (cup is not null)
            document["countryRanks"] = TeamStandings(cup).ToJsonString();
        return document;
    }

    /// <summary>Who has no team in this cup yet stands under the flag of their country.</summary>
    void WriteTeam(SeasonKind cup, Account account, JsonObject entry)
    {
        // A missing row gives null and NoTeam is -1. HasTeam refuses both, which leads to the
        // country on the next line.
        int? team = Residents.NumberOf(account.Id) is { } number ? TeamOfResident(cup, number) : TeamOf(account);
        entry.Section("user")["countryId"] = cup.HasTeam(team) ? team : account.CountryId;
    }

    JsonArray TeamStandings(SeasonKind cup)
    {
        var month = Monthly.Current;
        // A row holds the stars of its latest month only, so older ones add a player but no stars.
        // Groups of NoTeam or of another cup's teams come back too, and drop out below, where only
        // this cup's teams are looked up.
        var people = _server.Database.Query(
            "SELECT team, count(*), sum(iif(month = ?1, stars, 0)) FROM entrants GROUP BY team",
            row => new TeamShare(row.GetInt64(0), row.GetInt64(1), row.GetInt64(2)),
            month.StartSecond);
        // Index comes before Where because the position in the full list is the resident's number.
        var residents = ResidentStars(month).Index()
            .Where(resident => ResidentPlay.IsInSeason(resident.Index))
            .Select(resident => new TeamShare(TeamOfResident(cup, resident.Index), Players: 1, resident.Item));
        // A lookup yields an empty group for a team that nobody has joined, so its sums are 0.
        var shares = people.Concat(residents).ToLookup(share => share.Team);
        long StarsOf(CupTeam team) => shares[team.Id].Sum(share => share.Stars);

        // The sort is stable: teams with equal stars keep the order in which the cup lists them.
        return Json.List(cup.Teams.OrderByDescending(StarsOf), team => new JsonObject
        {
            ["id"] = team.Id,
            ["name"] = team.Name,
            ["users"] = shares[team.Id].Sum(share => share.Players),
            ["stars"] = StarsOf(team),
        });
    }

    /// <param name="Team">In a damaged row of one player any number.</param>
    sealed record TeamShare(long Team, long Players, long Stars);
}
