using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// Six divisions with a season each week, and the list of legend points. A person takes part in each season in which they come by.
/// A season's standings can't change once it is over, so its outcome is written down for each person when they are next asked for.
/// </summary>
public sealed class Leagues
{
    const string LegendPointsName = "legendPoints";

    readonly GameServer _server;
    readonly Rankings _rankings;
    readonly AccountRows<Career> _careers;

    public Leagues(GameServer server)
    {
        _server = server;
        _rankings = server.Feature<Rankings>();
        _careers = new(server, "league", LeagueRecords.Default.Career);
        Groups = new(server);
        Legends = new(server, "legend", RankList.Ever, _ => Groups.ResidentsIn(Season).Select(career => (long)career.LegendPoints));

        _rankings.Publish("legendRank", reader => new() { ["legendRanks"] = _rankings.ListText(Legends.Top(Legends.Current), reader) });
        server.Wallets.Booked += SeatWinner;
        server.Profiles.WritingCard += WriteCard;

        // Clients don't ask at their first arrival in the lobby.
        server.Main.On("loadLobby", (session, _) => Send(session));
        server.Main.On("sendLeague", (session, _) => Send(session));
        server.Main.On("collectLeagueReward", Collect);
    }

    public LeagueTables Groups { get; }

    public RankList Legends { get; }

    Period Season => Period.Week(_server.Now);

    /// <summary>With the outcome of a season that is over.</summary>
    public Career CareerOf(Account person)
    {
        var career = _careers.Of(person);
        if (career.Seat is not { } seat || seat.Season.End > _server.Now)
            return career;

        var standings = StandingsFor(person, seat);
        int index = standings.FindIndex(score => score.AccountId == person.Id);
        career.Finish(seat.Division, place: index + 1, standings[index].Amount);
        _careers.Put(person, career);
        return career;
    }

    static JsonObject Describe(Division division, int order)
    {
        var rewards = division.Gems.Take(RankPrizes.Places).Select(gems => Reward.Diamonds(gems));
        if (order == LeagueTables.Highest)
            rewards = rewards.Append(new(LegendPointsName, LeagueTables.LegendPointsFor(order, place: 1)));
        return new() { ["_id"] = division.Id, ["name"] = division.Name, ["order"] = order, ["reward"] = Reward.List(rewards) };
    }

    static void WriteLastSeason(Career career, JsonObject league)
    {
        Reward[] waiting = [Reward.Diamonds(career.GemsWaiting), new(LegendPointsName, career.LegendPointsWaiting)];
        league["leagueReward"] = Reward.List(waiting.Where(reward => reward.Quantity > 0));
        if (career.HasNews)
        {
            league["viewPanel"] = true;
            league["lastLeagueDivision"] = career.Last is null ? "" : Tables.Divisions[career.Last.Division].Id;
        }

        if (career.Last is not { } last)
            return;
        league["lastLeaguePosition"] = last.Place;
        league["lastLeagueEarnings"] = last.Earnings;
    }

    /// <summary>If the table of seats was damaged, the person sits down again where their own record has them.</summary>
    List<Score> StandingsFor(Account person, LeagueSeat seat)
    {
        var standings = Groups.Standings(seat);
        if (standings.Exists(score => score.AccountId == person.Id))
            return standings;

        Groups.Put(person, seat);
        return Groups.Standings(seat);
    }

    /// <summary>Gives the person a seat in the running season, if their level allows it.</summary>
    Career Enter(Account person)
    {
        var career = CareerOf(person);
        if (career.Seat is not null || person.Level < Tables.FirstLeagueLevel)
            return career;

        career.HasNews |= career.Division is null;
        career.Division ??= 0;
        _server.Database.Transaction(() =>
        {
            career.Seat = Groups.Seat(person, Season, career.Division.Value);
            career.Division = career.Seat.Division;
            _careers.Put(person, career);
        });
        return career;
    }

    /// <summary>A game can end in a season in which its winner has not been in the lobby.</summary>
    void SeatWinner(Account account, LedgerRow row)
    {
        if (row.Reason == Reasons.Prize)
            Enter(account);
    }

    void Send(Session session)
    {
        var career = Enter(session.Account);
        session.Answer("leagueSent", () => Describe(career, session));
    }

    JsonObject Describe(Career career, Session session)
    {
        var league = new JsonObject
        {
            ["leagues"] = Json.List(Tables.Divisions.Select(Describe)).ToJsonString(),
            ["remainingTime"] = Season.SecondsLeft(_server.Now),
        };
        if (career.Seat is { } seat)
            league["league"] = _server.List(StandingsFor(session.Account, seat), score => Entry(score, session)).ToJsonString();
        WriteLastSeason(career, league);
        return league;
    }

    JsonObject? Entry(Score score, Session reader)
    {
        if (_server.Accounts.Find(score.AccountId) is not { } account)
            return null;

        var entry = Rankings.User(account, reader.Link);
        var league = Summary(account)!;
        league["earnings"] = score.Amount;
        entry.Section("stats")["league"] = league;
        entry["timeBasedUserAssets"] = _rankings.Membership(account);
        return entry;
    }

    void WriteCard(Account account, Session viewer, JsonObject card)
    {
        if (Summary(account) is { } league)
            card.Section("stats")["league"] = league;
    }

    /// <summary>Null for somebody who has never been in a league.</summary>
    JsonObject? Summary(Account account)
    {
        if (Residents.NumberOf(account.Id) is { } number)
        {
            var resident = Groups.ResidentsIn(Season)[number];
            return resident.Division < 0 ? null : Written(resident.Division, resident.Highest, resident.LegendPoints);
        }

        var career = CareerOf(account);
        return career.Division is { } division ? Written(division, career.Highest, Legends.AmountOf(account.Id, Legends.Current)) : null;

        static JsonObject Written(int division, int highest, long points) => new()
        {
            ["division"] = Tables.Divisions[division].Id,
            ["highestDivision"] = Tables.Divisions[highest].Id,
            [LegendPointsName] = points,
        };
    }

    /// <summary>The client credits itself on the answer, so the true wallet follows it.</summary>
    void Collect(Session session, Payload request)
    {
        var person = session.Account;
        var career = CareerOf(person);
        var gems = Reward.Diamonds(career.GemsWaiting);
        if (career.HasNews)
            _server.Wallets.Book(person, Reasons.League, give: [gems], alsoWrite: () => Clear(person, career));
        session.Send("leagueRewardCollected");
        Send(session);
        _server.Profiles.SendOwn(person);
    }

    void Clear(Account person, Career career)
    {
        if (career.LegendPointsWaiting > 0)
            Legends.Add(person, career.LegendPointsWaiting);
        career.HasNews = false;
        career.GemsWaiting = 0;
        career.LegendPointsWaiting = 0;
        _careers.Put(person, career);
    }
}
