/*
 * Checks the monthly season event: which kind runs, how runs and spent gems turn into stars, and
 * how joining, teams and failed bookings show in messages and ranking documents. Tests book
 * rewards directly on the wallets and then read what the player was sent or what the documents
 * list. World.Settle stands between a booking and the check for its news.
 */
namespace Server.Tests;

public sealed class SeasonEventTests : WorldTests
{
    [Fact]
    public void The_kinds_take_turns_unless_the_console_chooses()
    {
        var player = World.Join();
        var console = new TypedCommands(World.Server);
        string[] keys = [.. SeasonKind.All.Select(kind => kind.RulesKey)];
        // The running kind shows by its key in the rules. The answer is null when none runs, and
        // two at once make SingleOrDefault throw.
        string? Running()
        {
            player.Emit("sendRules");
            return keys.SingleOrDefault(player.Last("rulesSent").Has);
        }

        HashSet<string?> seen = [];
        foreach (string _ in keys)
        {
            seen.Add(Running());
            // No month is longer than 31 days, so each step leaves the current one. There are as
            // many steps as kinds, so a kind that came twice would leave another unseen.
            World.Server.Calendar.Advance(TimeSpan.FromDays(31));
        }

        Assert.Equal(keys.Order(), seen.Order());
        console.Obey("event cash");
        Assert.Equal("eidNuzoPointRanks", Running());
        console.Obey("event off");
        Assert.Null(Running());
    }

    [Fact]
    public void Only_who_has_joined_earns_stars_for_runs_and_for_spent_gems()
    {
        var player = World.Join();
        // Settles after each booking, so that the news of one is out before the next is made.
        void Book(string reason, Reward? give = null, Reward? take = null)
        {
            World.Server.Wallets.Book(player.Account, reason, give is null ? [] : [give], take is null ? [] : [take]);
            World.Settle();
        }

        // Booked before joining, so these 50 runs must not count.
        Book(Reasons.Play, give: Reward.Xp(50));
        player.Emit("joinRamadanRank");
        // Nine runs are too few for a star, but 14 more make 23 and bring two. The 26 gems spent
        // bring one. Gems received bring none, nor do runs after the season is switched off.
        Book(Reasons.Play, give: Reward.Xp(9));
        Book(Reasons.Play, give: Reward.Xp(14));
        Book(Reasons.Gift, take: Reward.Diamonds(26));
        Book(Reasons.Mystery, give: Reward.Diamonds(100));
        World.Server.Commands.SetSeason(false);
        Book(Reasons.Play, give: Reward.Xp(50));

        player.Emit("sendUserRamadanRanks");
        var own = player.Last("userRamadanRanksSent");
        Assert.Equal([2, 1], player.All("ramadanRankStarsUpdated").Select(news => news.NeedInt("quantity")));
        // What is left towards the next star: 3 of the 23 runs and 1 of the 26 gems. Below, the
        // day and the month each show all three stars.
        Assert.Equal((3, 1), (own["userXps"].Int, own["userDiamonds"].Int));
        Assert.Equal([3, 3], Payload.Parse(own["userRanks"].Text).Items.Select(row => row.NeedInt("count")));
    }

    [Fact]
    public void A_team_is_chosen_once_among_those_of_the_cup_and_gets_the_players_stars()
    {
        var season = World.Server.Feature<SeasonEvent>();
        season.Choice = "asiacup";
        var player = World.Join();
        (int?, int?) SriLanka() => Payload.Parse(GetJson("/docs/ramadanRank.json")["countryRanks"].Text).Items
            .Where(team => team["id"].Int == 34).Select(team => (team["users"].Int, team["stars"].Int)).Single();
        // Read before joining, so that only the difference this player makes is checked.
        var (users, stars) = SriLanka();

        // Only the third request may take effect. The first names no team and the second one
        // outside the cup, and neither may use up the choice. The fourth comes after it is made.
        foreach (string request in (string[])["{}", """{"countryId":18}""", """{"countryId":34}""", """{"countryId":1}"""])
            player.Emit("joinRamadanRank", request);
        // Thirty runs are three stars, for the team as well.
        World.Server.Wallets.Book(player.Account, Reasons.Play, give: [Reward.Xp(30)]);

        Assert.Equal((users + 1, stars + 3), SriLanka());
        Assert.Equal(Catalogue.EventBoard, player.Last("profileSent")["boardSkin"].Text);
        Assert.Contains(Catalogue.EventBoard, player.Account.OwnedBoardSkins);
        // In another cup the earlier choice of a team must no longer count.
        season.Choice = "worldcup";
        player.Emit("sendProfile");
        Assert.False(player.Last("profileSent")["ramadanRanksCountrySelected"].Flag);
    }

    [Fact]
    public void A_booking_that_fails_leaves_no_trace_in_the_lists()
    {
        var player = World.Join();
        player.Emit("joinRamadanRank");

        // The extra write fails inside the booking, and the error must reach the caller. With 5000
        // runs the player would be sure to show in the lists if anything were left behind.
        Assert.Throws<IOException>(() =>
            World.Server.Wallets.Book(player.Account, Reasons.Play, give: [Reward.Xp(5000)], alsoWrite: () => throw new IOException()));

        World.Settle();
        Assert.Empty(player.All("ramadanRankStarsUpdated"));
        Assert.DoesNotContain(player.Id, GetJson("/docs/globalRank.json").Json + GetJson("/docs/ramadanRank.json").Json);
    }

    [Fact]
    public void Games_from_before_the_rankings_count_too()
    {
        var player = World.Join();
        World.Server.Wallets.Book(player.Account, Reasons.Play, give: [Reward.Xp(5000)]);
        // The table goes together with its entry in versions, so the next start sets up the scores
        // as if for the first time and has to fill them from what was booked before.
        World.Server.Database.Execute("DROP TABLE scores");
        World.Server.Database.Execute("DELETE FROM versions WHERE feature = 'scores'");

        World.Restart();

        var first = Payload.Parse(GetJson("/docs/globalRank.json")["xpRanks"].Text)[0];
        Assert.Equal((player.Id, 5000), (first["user"]["_id"].Text, first["count"].Int));
    }
}
