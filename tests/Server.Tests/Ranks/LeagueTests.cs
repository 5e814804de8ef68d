/*
 * Checks the weekly leagues by moving the server's calendar past the end of a week and reading
 * what the standings, careers, messages and ranking documents then say. Some tests look at the
 * residents alone, others add players through InLeague, and one plays real games. A week has to be
 * noted before the calendar moves, because the Week property follows the clock.
 */
namespace Server.Tests;

public sealed class LeagueTests : WorldTests
{
    /// <summary>
    /// Looked up anew at each use, so it belongs to the server that runs at that moment, also after
    /// a restart.
    /// </summary>
    LeagueTables Groups => World.Server.Feature<Leagues>().Groups;

    Period Week => Period.Week(World.Server.Now);

    [Fact]
    public void The_leagues_open_at_level_four_and_say_so_until_that_is_taken_note_of()
    {
        var player = World.Join();
        player.Emit("loadLobby");
        Assert.False(player.Last("leagueSent").Has("league"));

        World.Set(player.Account, Reward.Xp(Levels.FirstXp(4)));
        // Asked twice, because asking alone must not clear the notice. Only collectLeagueReward
        // does, even when there is no earlier league to be paid for.
        player.Emit("sendLeague");
        player.Emit("sendLeague");
        Assert.Equal((true, ""), (player.Last("leagueSent")["viewPanel"].Flag, player.Last("leagueSent")["lastLeagueDivision"].Text));

        player.Emit("collectLeagueReward");
        Assert.False(player.Last("leagueSent").Has("viewPanel"));
        Assert.Contains(player.Id, player.Last("leagueSent")["league"].Text);
    }

    [Theory]
    [InlineData(40, "league-gold")]
    [InlineData(41, "league-silver")]
    [InlineData(160, "league-silver")]
    [InlineData(161, "league-bronze")]
    public void The_borders_lie_where_the_standings_change_colour(int place, string next)
    {
        // The career finishes in division 1, silver. Place 40 still goes up to gold, 41 to 160
        // stay, and 161 goes down to bronze.
        var career = new Career();
        career.Finish(division: 1, place, earnings: 1);
        Assert.Equal(next, Tables.Divisions[career.Division!.Value].Id);
    }

    [Fact]
    public void Residents_rise_and_fall_by_their_places_and_keep_every_zone_filled()
    {
        for (int season = 0; season < 20; season++)
        {
            // Kept from before the advance: afterwards Week is already the next one, for which the
            // residents' new divisions are read.
            var week = Week;
            World.Server.Calendar.Advance(week.End - World.Server.Now);
            var next = Groups.ResidentsIn(Week);
            var silver = Groups.Standings(new(week, Division: 1, Group: 0));

            // The standings come in order of place, so the new divisions must read as 40 times
            // gold, 120 times silver and 40 times bronze. That holds only if the group has exactly
            // 200 residents and no player.
            int[] moves = [.. silver.Select(score => next[Residents.NumberOf(score.AccountId)!.Value].Division)];
            Assert.Equal([.. Enumerable.Repeat(2, 40), .. Enumerable.Repeat(1, 120), .. Enumerable.Repeat(0, 40)], moves);
            var sizes = next.Where(career => career.Division >= 0).CountBy(career => career.Division);
            Assert.All(sizes, size => Assert.InRange(size.Value, 200, 220));
        }
    }

    /// <summary>Five quick games a day at the smallest bet, half of them won.</summary>
    [Fact]
    public void An_hour_a_day_wins_the_first_league()
    {
        // Five games on seven days are 35, of which 17 are won, and each win brings twice the bet.
        long earned = 17 * 2 * Tables.Bets[0];
        List<int> places = [];
        for (int season = 0; season < 12; season++)
        {
            var week = Week;
            World.Server.Calendar.Advance(week.End - World.Server.Now);
            // Nobody really plays here. The place is one more than the number of residents who
            // earned more than the sum above.
            places.Add(1 + Groups.Standings(new(week, Division: 0, Group: 0)).Count(score => score.Amount > earned));
        }

        // Such a player must come first in at least one of the twelve seasons and never fall
        // behind the last paid place.
        Assert.Contains(1, places);
        Assert.InRange(places.Max(), 1, Tables.LastPaidLeaguePlace);
    }

    /// <summary>Real games against the residents, five a day, for a bet that rises with the division.</summary>
    [Fact]
    public void An_hour_a_day_wins_each_league_from_bronze_to_legend()
    {
        const int gamesAnHour = 5;
        int[] bets = [2_000, 5_000, 10_000, 50_000, 50_000, 100_000];
        // Starts at the beginning of a week, so that the first season has seven full days like the
        // others.
        World.Server.Calendar.Advance(Week.End - World.Server.Now);
        var player = InLeague(earned: 0);
        player.Seat.PlayByItself();
        foreach (var (division, bet) in bets.Index())
        {
            // Renews the stake money for each season, as lost games cost their bet. Set changes
            // the balance without counting as league earnings.
            World.Set(player.Account, Reward.Coins(30L * bet));
            for (int day = 0; day < 7; day++)
            {
                for (int game = 0; game < gamesAnHour; game++)
                    World.PlayQuickGame(player, bet);
                // Jumps to midnight. The seventh jump also ends the week, so the career read below
                // already holds the season just played.
                World.Server.Calendar.Advance(World.Server.Calendar.Today.End - World.Server.Now);
            }

            // The division must equal the index of the season, which works only if every earlier
            // season ended in a promotion.
            var last = World.Server.Feature<Leagues>().CareerOf(player.Account).Last!;
            Assert.Equal((division, 1), (last.Division, last.Place));
        }
    }

    [Fact]
    public void Uncollected_rewards_add_up_and_legend_points_enter_their_list_once()
    {
        var player = InLeague(earned: 0);
        const int seasons = 20;
        for (int season = 0; season < seasons; season++)
        {
            // Far more than the residents earn, so that the player comes first each week. Nothing
            // is collected in between, and all rewards have to wait.
            World.Server.Wallets.Book(player.Account, Reasons.Prize, give: [Reward.Coins(50_000_000)]);
            World.Server.Calendar.Advance(TimeSpan.FromDays(7));
        }

        int gems = player.Account.Diamonds;
        player.Emit("collectLeagueReward");
        // The second request must add nothing to the gems.
        player.Emit("collectLeagueReward");

        // The player climbs one division a season. If the highest is number 5, seasons one to five
        // pay the first prize of each lower division and the other 15 pay 400 gems each.
        int inLegend = seasons - LeagueTables.Highest;
        Assert.Equal(gems + Tables.Divisions.SkipLast(1).Sum(division => division.Gems[0]) + inLegend * 400, player.Account.Diamonds);
        var legends = Payload.Parse(GetJson("/docs/legendRank.json")["legendRanks"].Text).Items;
        // Single also fails when the player is listed twice, so the seasons must be added up in
        // one entry.
        Assert.Equal(inLegend, legends.Single(entry => entry["user"]["_id"].Text == player.Id)["count"].Int);
    }

    [Fact]
    public void A_crowd_is_split_into_groups_and_a_deleted_player_leaves_theirs()
    {
        var players = Enumerable.Range(0, 45).Select(_ => InLeague(earned: 1000)).ToList();
        players[0].Emit("deleteAccount");

        // Counts the entries that are no residents, the asking player included.
        int PeopleBeside(ScriptedPlayer player)
        {
            player.Emit("sendLeague");
            var standings = Payload.Parse(player.Last("leagueSent")["league"].Text).Items;
            return standings.Count(entry => Residents.NumberOf(entry.NeedText("_id")) is null);
        }

        // The 45 players fill a group of 40 and leave 5 for the next. The deletion takes the first
        // group down to 39, and nobody moves up from the second.
        Assert.Equal((39, 5), (PeopleBeside(players[1]), PeopleBeside(players[^1])));
        Assert.DoesNotContain(players[0].Id, GetJson("/docs/globalRank.json").Json);
    }

    [Fact]
    public void Every_start_finds_the_same_residents_and_each_has_a_profile()
    {
        // Compared as whole text, so names, order and counts must all be the same after the
        // restart. The player who joins in between has earned nothing and changes no list.
        string lists = GetJson("/docs/globalRank.json").Json;
        World.Restart();
        var player = World.Join();

        Assert.Equal(lists, GetJson("/docs/globalRank.json").Json);
        foreach (var (index, entry) in Payload.Parse(Payload.Parse(lists)["xpRanks"].Text).Items.Index())
        {
            player.Emit("sendProfile", $$"""{"id":"{{entry["user"]["_id"].Text}}"}""");
            var card = player.Last("profileSent");
            Assert.Equal((entry["user"]["name"].Text, index + 1), (card["name"].Text, card["stats"]["globalRank"].Int));
            Assert.True(card["assets"]["xps"].Int >= entry["count"].Int, "A resident has earned more in a week than in a lifetime.");
        }
    }

    /// <summary>
    /// The level comes first, since it opens the leagues. The coins are booked as a prize and not
    /// set, because a booking counts as earnings.
    /// </summary>
    ScriptedPlayer InLeague(int earned)
    {
        var player = World.Join();
        World.Set(player.Account, Reward.Xp(Levels.FirstXp(Tables.FirstLeagueLevel)));
        World.Server.Wallets.Book(player.Account, Reasons.Prize, give: [Reward.Coins(earned)]);
        return player;
    }
}
