/*
 * Answers the two ranking requests of a club and pays the prizes of each finished week. When a
 * week ends, its clubs go onto a list in the database, which PayNextStars works off in batches,
 * calling itself again after a pause while batches come back full. For each club, PayStars matches
 * the best givers with the prizes, PayStar decides who qualifies, and Pay books the prize and
 * tells the winner.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>Who has given most in a club, and the prizes of each week's stars.</summary>
public sealed class ClubRankings
{
    /// <summary>
    /// ClubGiving returns 20 givers at most, so a greater number here alone would show no more.
    /// </summary>
    const int Places = 20;
    const int DaysAWeek = 7;

    /// <summary>Each payment takes its time, and a popular server has thousands of clubs: players are served in between.</summary>
    const int ClubsPaidAtOnce = 20;
    /// <summary>
    /// For 1,000 clubs, 50 full batches add about five seconds of pauses.
    /// </summary>
    const double SecondsBetweenPayments = .1;

    readonly GameServer _server;
    readonly ClubRegister _clubs;
    readonly ClubForms _forms;

    public ClubRankings(GameServer server)
    {
        _server = server;
        _clubs = server.Feature<ClubRegister>();
        _forms = new(server);
        server.Club.On("sendClubRating", (session, request) => Answer(session, request, "clubRatingSent", Contributors));
        server.Club.On("sendClubGiftsRank", (session, request) => Answer(session, request, "clubGiftsSent", Stars));
        server.Calendar.WhenOver("clubStars", Period.Week, week =>
        {
            // Must come before the payment, which finds only clubs that are on the list.
            _clubs.Giving.CloseWeek(week);
            PayNextStars();
        });
        // Goes on with clubs still listed from before a stop.
        PayNextStars();
    }

    /// <summary>1, 2 or 3 for the best contributors of the last seven days, else null.</summary>
    public int? BadgeOf(Club club, Account account)
    {
        // The index counts from 0 and is -1 for anybody outside the first three, so index 0 gives
        // badge 1 and -1 gives null.
        int place = _clubs.Giving.BestOfLast(club, DaysAWeek).Take(3).ToList().FindIndex(giver => giver.Account == account);
        return place < 0 ? null : place + 1;
    }

    void Answer(Session session, Payload request, string name, Func<Club, Session, JsonObject> lists)
    {
        if (_clubs.Find(request["clubId"].Text) is { } club)
            session.Answer(name, () => lists(club, session));
        else
            session.Send("blocked");
    }

    /// <summary>
    /// Both spans roll and end with the current hour: at 14:20 the daily list runs from 15:00
    /// yesterday to 15:00 today.
    /// </summary>
    JsonObject Contributors(Club club, Session viewer) => new()
    {
        ["clubRatingDaily"] = Rows(_clubs.Giving.BestOfLast(club, days: 1), viewer),
        ["clubRatingWeekly"] = Rows(_clubs.Giving.BestOfLast(club, DaysAWeek), viewer),
    };

    /// <summary>
    /// Goes by the fixed weeks of Period.Week, unlike the rolling seven days of Contributors.
    /// </summary>
    JsonObject Stars(Club club, Session viewer) => new()
    {
        ["clubGiftWeekly"] = Rows(_clubs.Giving.Best(club, Period.Week(_server.Now)), viewer),
        ["clubGiftsLastWeek"] = Rows(_clubs.Giving.Best(club, Period.Week(_server.Now.AddDays(-DaysAWeek))), viewer),
        ["weeklyRewards"] = Json.List(Tables.ClubStarPrizes.Select((prize, place) => new JsonObject
        {
            ["position"] = place + 1,
            ["rewards"] = prize.Quantity,
            ["assetType"] = prize.Name,
        })),
    };

    JsonArray Rows(IEnumerable<ClubGiver> givers, Session viewer) =>
        Json.List(givers.Take(Places).Select((giver, place) => _forms.Giver(giver, place + 1, viewer)));

    /// <summary>The clubs leave the list together with their payments, so a stop of the server loses none.</summary>
    void PayNextStars() => _server.Database.Transaction(() =>
    {
        var next = _clubs.Giving.NextUnpaid(ClubsPaidAtOnce);
        _server.ForEach(next, unpaid =>
        {
            // A club deleted in the meantime is passed over, and its entry is gone from the list
            // all the same.
            if (_clubs.Find(unpaid.Club) is { } club)
                PayStars(club, Period.Week(DateTimeOffset.FromUnixTimeSeconds(unpaid.Week)));
        });
        // A full batch may have more behind it, a shorter one is the last. 45 clubs go as 20, 20
        // and 5; 40 need a third, empty run.
        if (next.Count == ClubsPaidAtOnce)
            _server.After(SecondsBetweenPayments, PayNextStars);
    });

    void PayStars(Club club, Period week) =>
        _server.ForEach(_clubs.Giving.Best(club, week).Zip(Tables.ClubStarPrizes), place => PayStar(place.First, place.Second, club, week));

    /// <summary>
    /// Whoever is refused here keeps their place, and the prize doesn't move down: behind a
    /// resident in first place, the second giver still gets the second prize.
    /// </summary>
    void PayStar(ClubGiver star, Reward prize, Club club, Period week)
    {
        if (star is { Points: >= Tables.FewestClubStarPoints, Account.IsResident: false })
            Pay(star.Account, prize, club, week);
    }

    void Pay(Account star, Reward prize, Club club, Period week)
    {
        // The key names club and week, so a club's stars of one week share it. Without a completed
        // booking no message goes out.
        if (_server.Wallets.Book(star, Reasons.ClubStar, give: [prize], once: $"clubStar:{club.Id}:{week.Key}") != Booking.Done)
            return;

        _server.Feature<SystemMessages>().Send(star, "You were a gift star of the week. Your prize is in your purse.", club.Name);
        // Waits for the commit of the whole batch, so that no client is shown a prize that is then
        // rolled back.
        _server.Database.AfterCommit(() => _server.Profiles.SendOwn(star));
    }
}
