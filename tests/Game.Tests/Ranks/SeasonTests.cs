/*
 * Follows the seasonal event through its kinds: the popup that announces it, joining with or
 * without a team, the lists, and the prize on a later day. InSeason sets the kind on the server,
 * and the client learns of it with the rules, either on its way home or when it asks for them
 * again. The messages and popups bear the same names whatever the kind, so the kind shows only in
 * texts, keys and prizes. Tests that need the popup must play two games first, because it does not
 * come after one.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public sealed class SeasonTests
{
    const string Enter = "Enter the event";

    /// <summary>
    /// A kind with teams also has a map, but not the other way round. Only "cash" pays points, and
    /// it alone lacks the line "EARN 10 RUNS", which is why one number serves for both checks
    /// below.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("goals", "40 stars earned", false, false, 0)]
    [InlineData("freedom", "40 Ratings earned", true, false, 0)]
    [InlineData("miles", "40 Ratings earned", true, false, 0)]
    [InlineData("asiacup", "40 Ratings earned", true, true, 0)]
    [InlineData("worldcup", "40 Ratings earned", true, true, 0)]
    [InlineData("cash", "40 stars earned", false, false, 200)]
    public void Each_kind_from_joining_to_claiming(string kind, string toast, bool hasMap, bool hasTeams, int points)
    {
        using var game = Announced(kind);
        game.TapEach(Enter);
        if (hasTeams)
        {
            // Confirming without a team must stop at the client: a sentence appears and no request
            // to join leaves.
            game.TapEach("Confirm");
            Assert.True(game.Sees("Please Select your Team first"));
            Assert.Empty(game.World.Wire.Received("joinRamadanRank"));
            game.TapEach("Pakistan", "Confirm");
        }

        game.PassUntil(() => game.Sees("My place: 100+, 0"));
        Assert.Equal((hasMap, hasTeams, points == 0), (game.CanTap("Miles"), game.CanTap("Teams"), game.Sees("EARN 10 RUNS")));
        Assert.False(State.checkPanelExisInPanelQueue(Popup.ramadanrankspanel));
        // Ten experience make one star or rating, so 400 give the 40 in the toast and in the list.
        game.Earn(xp: 400);
        Assert.True(game.Sees(toast));
        game.ComeBackAfter(days: 0).TapEach("Rankings", "Season");
        Assert.True(game.Sees("My place: 1, 40"));

        // Read after the games are paid, so that the difference is the first place's 10,000 coins.
        long coins = game.Account.Coins;
        game.AllowedPopups.Add(Popup.ramadanranksrewarddisplayed);
        game.ComeBackTomorrowLoyal().PassUntil(() => game.Sees("Reward For 1st Position Have Been Added"));
        game.Tap("Collect");
        game.Pass(4);

        Assert.Equal((coins + 10_000, points), (game.Account.Coins, game.Account.Points));
        Assert.Equal((game.Account.Coins, points), (State.users.coins, State.users.nuzoPoints));
        Assert.False(State.anyQueuePanelActive);
        // Neither of the two restarts may make the client join again.
        Assert.Single(game.World.Wire.Received("joinRamadanRank"));
    }

    [AvaloniaFact]
    public void The_kind_that_follows_a_cup_asks_for_no_team_and_shows_no_goals_of_the_cup()
    {
        using var game = new Testgame().InSeason("asiacup").GoHome();
        game.InSeason("cash");
        // Asking for the rules again brings the new kind to a client that is already running and
        // still holds the cup's.
        State.send("sendRules");
        game.Pass(1);

        game.TapEach("Rankings", "Season");

        Assert.True(game.Sees("My place"));
        Assert.False(game.CanTap("Teams") || game.CanTap("Miles") || game.Sees("EARN 10 RUNS"));
    }

    [AvaloniaFact]
    public void The_popup_waits_for_the_second_game_and_then_keeps_its_distance()
    {
        using var game = new Testgame().InSeason("goals");
        game.AllowedPopups.Add(Popup.ramadanrankspanel);
        game.GoHome().Earn().Pass(2);
        Assert.False(game.Sees(Enter));

        game.Earn(xp: 1).Pass(.5);
        // The popup cannot be closed at once. Two seconds later the key is there.
        Assert.True(game.Sees(Enter) && !game.CanTap("Close"));
        game.Pass(2);
        game.TapEach("Close");
        game.ComeBackAfter(days: 6.9).Pass(1);
        Assert.False(game.Sees(Enter));

        // The two absences add up to 7.1 days. Nothing showed after 6.9, which fits a distance of
        // a week.
        game.ComeBackAfter(days: .2).Pass(1);
        Assert.True(game.Sees(Enter));
    }

    [AvaloniaFact]
    public void Who_has_joined_without_a_team_can_still_choose_one()
    {
        using var game = new Testgame().InSeason("goals").GoHome();
        game.TapEach("Rankings", "Season");

        // The player joined under "goals", which has no teams. Having joined must not hide the
        // choice once the kind has them.
        game.InSeason("asiacup").ComeBackAfter(days: 0).TapEach("Rankings", "Season", "India", "Confirm");

        game.PassUntil(() => State.ranks.seasonLists.selectedCountryId == 1);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_team_whose_choice_the_server_never_heard_can_be_chosen_again(bool isRestarted)
    {
        using var game = new Testgame().InSeason("asiacup");
        // With this field gone, the profile cannot tell the client which team the server knows, so
        // a choice made earlier has to be offered again.
        game.World.Wire.Edit("profileSent", profile => profile.Remove("ramadanRanksCountrySelected"));
        game.GoHome();
        // Only the first request is lost, so the second choice reaches the server.
        game.World.Wire.Drop("joinRamadanRank", times: 1);
        game.TapEach("Rankings", "Season", "India", "Confirm");
        game.Pass(10);

        // Both ways end on the rankings page: one with a freshly started client, the other with
        // the state of the same run.
        if (isRestarted)
            game.ComeBackAfter(days: 0).TapEach("Rankings");
        else
            game.TapEach("Back");
        game.TapEach("Season", "India", "Confirm");

        game.PassUntil(() => State.ranks.seasonLists.selectedCountryId == 1);
    }

    [AvaloniaFact]
    public void An_ended_event_can_be_looked_at_and_is_not_announced()
    {
        using var game = new Testgame().InSeason("miles");
        game.World.Wire.Edit("rulesSent", rules => rules["ramadanRanksEnded"] = true);
        // Two games would bring the popup in a running event, so its absence from the queue is due
        // to the end.
        game.GoHome().Earn().Earn(xp: 1).TapEach("Rankings", "Season");

        Assert.True(game.Sees("Ended"));
        Assert.False(State.checkPanelExisInPanelQueue(Popup.ramadanrankspanel));
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_event_that_ends_while_its_popup_waits_for_its_turn_invites_nobody(bool hasEnded)
    {
        using var game = new Testgame().InSeason("goals");
        game.AllowedPopups.Add(Popup.ramadanrankspanel);
        // The second game is paid while the rankings are open, so the popup has to wait until the
        // player is back on the home page. The new rules arrive in between.
        game.GoHome().Earn().TapEach("Rankings");
        game.Earn(xp: 1).Pass(1);
        if (hasEnded)
            game.World.Wire.Edit("rulesSent", rules => rules["ramadanRanksEnded"] = true);
        game.Act(Connection.requestRules);
        game.Pass(1);
        game.TapEach("Back");
        game.Pass(3);

        // The case without an end shows that the popup does come by this route, and that its
        // absence in the other case is no accident.
        Assert.Equal(!hasEnded, game.Sees(Enter));
    }

    [AvaloniaFact]
    public void The_clouds_give_way_as_far_as_the_miles_reach()
    {
        using var game = new Testgame().InSeason("miles");
        game.World.Wire.Answer("/docs/ramadanRank.json", 200, """
            {"ramadanDailyRanks":"[]","ramadanMonthlyRanks":"[]","conqueredMiles":2500,"totalMiles":10000,
             "dailyRemainingTime":500,"monthlyRemainingTime":500}
            """);
        game.GoHome().TapEach("Rankings", "Season", "Miles");
        game.Pass(1);

        Assert.True(game.Sees("2.5K miles/10K miles"));
        // 2,500 of 10,000 miles are a quarter, so three quarters stay covered.
        Assert.Equal(.75, game.Find<MilesMap>().Cover, precision: 3);
    }

    [AvaloniaFact]
    public void The_open_screen_turns_to_the_new_day_whatever_its_refresh_interval()
    {
        using var game = new Testgame().InSeason("cash");
        // Starts the game twenty seconds before the day changes. The screen must then turn over
        // without a key being tapped, and "23h: 59m" can only belong to the new day.
        game.Time.Advance(TimeSpan.FromHours(5) - TimeSpan.FromSeconds(20));
        game.GoHome().TapEach("Rankings", "Season");

        game.PassUntil(() => game.Sees("23h: 59m"));
    }

    [AvaloniaFact]
    public void Two_rewards_each_keep_their_own_place()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.ramadanranksrewarddisplayed);
        // The server never hears of the claim, so the second popup has to come without an answer
        // to the first.
        game.World.Wire.Drop("collectRankReward");
        string Won(string type, int place) => $$"""{"type":"{{type}}","position":{{place}},"reward":[{"name":"coins","quantity":5}]}""";
        game.Hear("profileSent", $$"""{"ramadanRankReward":[{{Won("ramadanDaily", 2)}},{{Won("ramadanMonthly", 5)}}]}""");

        game.PassUntil(() => game.Sees("Reward For 2nd") && game.Sees("Ramadan Ranks Daily Reward"));
        game.Tap("Collect");
        // Both the place and the title must have changed. Places 2 and 5 also take different
        // endings, "2nd" and "5th".
        game.PassUntil(() => game.Sees("Reward For 5th") && game.Sees("Ramadan Ranks Monthly Reward"));
    }

    [AvaloniaTheory]
    [InlineData("ramadanRankReward", false)]
    [InlineData("rankReward", true)]
    public void A_place_that_pays_nothing_is_told_in_the_weekly_rankings_and_not_in_the_event(string list, bool isTold)
    {
        using var game = Testgame.AtHome();
        // Both popups are allowed, so that the difference comes from the list alone.
        game.AllowedPopups.UnionWith([Popup.ranksreward, Popup.ramadanranksrewarddisplayed]);

        game.Hear("profileSent", $$"""{"{{list}}":[{"type":"xp","position":2,"reward":[]}]}""").Pass(1);

        Assert.Equal(isTold, game.CanTap("Collect"));
    }

    /// <summary>
    /// Goes as far as the announcement: two games, then a wait until its key can be tapped. The
    /// caller owns the game and has to dispose of it.
    /// </summary>
    static Testgame Announced(string kind)
    {
        var game = new Testgame().InSeason(kind);
        game.AllowedPopups.Add(Popup.ramadanrankspanel);
        game.GoHome().Earn().Earn().PassUntil(() => game.CanTap(Enter));
        return game;
    }
}
