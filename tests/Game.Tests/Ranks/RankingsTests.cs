/*
 * Checks the ranking lists from both their sources: a document fetched by request, whose lists are
 * strings that hold JSON themselves, and messages pushed over the wire. The client fetches the
 * document once on its way home, so a test that wants a changed answer for that fetch sets it up
 * before GoHome, and counts of requests include that first one. Rewards for a place arrive in
 * "profileSent" and are claimed from a popup. What the player sees is compared with State and with
 * the server's account.
 */
using System.Text.Json.Nodes;
using Avalonia.Input;
using Avalonia.LogicalTree;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class RankingsTests
{
    const string Document = "/docs/globalRank.json";
    const string Failure = "The list could not be loaded. Trying again ...";

    [AvaloniaFact]
    public void A_won_game_moves_the_player_up_on_the_home_page_and_in_the_list()
    {
        using var game = Testgame.AtHome();
        Assert.True(game.Sees("Rankings Rank 100+"));
        // Booked on the server directly, so the player has the experience without having played
        // for it.
        game.World.Server.Wallets.Book(game.Account, Server.Reasons.Play, give: [Server.Reward.Xp(900)]);
        game.Pass(60);

        game.SitDown().Finish().TapWhenOffered("Home");
        game.TapWhenOffered("Close");
        // "Rank 1" is also the beginning of "Rank 100+", so the second condition is what proves
        // the move.
        game.PassUntil(() => game.Sees("Rankings Rank 1") && !game.Sees("100+"));

        game.TapEach("Rankings", "Billionaire");
        // The experience has no effect on the list of earnings, where the player stays outside the
        // first hundred.
        Assert.True(game.Sees("My place: 100+, 1K"));
        Assert.NotNull(State.ranks.league.ownDivision);
    }

    /// <summary>
    /// The three ways to be broken are a missing document, a body that is no JSON, and good JSON
    /// whose "xpRanks" is an array where a string is expected.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(404, "")]
    [InlineData(200, "no json")]
    [InlineData(200, """{"xpRanks":[],"earningRanks":"[]","remainingTime":5}""")]
    public void A_broken_document_gives_a_sentence_and_growing_pauses_that_end_with_the_panel(int status, string body)
    {
        using var game = new Testgame();
        var wire = game.World.Wire;
        // Of the eight bad answers, one is used on the way home and four in the ten seconds with
        // the panel open. After Escape no more are asked for. The reopened panel uses up the last
        // three and then gets the real lists.
        wire.Answer(Document, status, body, times: 8);
        game.GoHome().Pass(10);
        Assert.Equal(1, wire.RequestsFor(Document));

        game.Tap("Rankings");
        game.Pass(10);
        Assert.True(game.Sees(Failure));
        Assert.Equal(5, wire.RequestsFor(Document));

        game.Press(PhysicalKey.Escape);
        game.Pass(60);
        Assert.Equal(5, wire.RequestsFor(Document));

        game.Tap("Rankings");
        game.PassUntil(() => game.Sees("Global Expert"));
        Assert.False(game.Sees(Failure));
    }

    /// <summary>
    /// The rows fit a limit 120 seconds short of the interval: 600 - 120 = 480 lies between 470 and
    /// 481, and 60 - 120 is below zero, so there even one second is too old. Age counts at the
    /// opening, since the 20 seconds spent in the panel add no fetch to the first row.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(600, 470, 1)]
    [InlineData(600, 481, 2)]
    [InlineData(60, 1, 2)]
    public void An_opening_fetches_once_if_the_lists_are_old(int interval, int secondsLater, int fetches)
    {
        using var game = new Testgame { FrameSeconds = .25 };
        game.World.Wire.Edit("rulesSent", rules => rules["rankRefreshRates"]!["globalRanks"] = interval);
        game.GoHome().Pass(secondsLater);

        game.Tap("Rankings");
        game.Pass(20);

        Assert.Equal(fetches, game.World.Wire.RequestsFor(Document));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_document_that_was_written_just_before_its_periods_end_is_not_fetched_all_the_time(bool isOpen)
    {
        using var game = new Testgame();
        game.World.Wire.Answer(Document, 200, """{"xpRanks":"[]","earningRanks":"[]","remainingTime":1}""");
        game.GoHome();
        if (isOpen)
            game.Tap("Rankings");
        game.Pass(120);

        // Fetching whenever the stated second is over would give about 120 requests. At least two
        // are wanted, because the client must still ask again.
        Assert.InRange(game.World.Wire.RequestsFor(Document), 2, 6);
    }

    [AvaloniaFact]
    public void An_unreadable_list_closes_no_other()
    {
        using var game = new Testgame();
        // "xpRanks" is an array and cannot be read as a list, while "earningRanks" is a proper
        // string. The second must survive the failure of the first.
        game.World.Wire.Answer(Document, 200, """
            {"xpRanks":[1],"earningRanks":"[{\"user\":{\"_id\":\"a\",\"name\":\"Ann\"},\"count\":7}]","remainingTime":900}
            """);
        game.GoHome().TapEach("Rankings", "Billionaire");

        Assert.True(game.Sees("Ann"));
    }

    [AvaloniaFact]
    public void Without_the_weekly_lists_the_others_can_be_opened()
    {
        using var game = new Testgame();
        game.World.Wire.Answer(Document, 404);
        game.GoHome().TapEach("Rankings");
        game.PassUntil(() => game.Sees(Failure) && game.CanTap("League of Legends"), atMost: 10);
        Assert.False(game.Sees("Billionaire"));
    }

    [AvaloniaFact]
    public void The_next_reward_need_not_wait_until_the_last_is_forgotten()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.ranksreward);
        string Won(string type, int coins) =>
            $$"""{"rankReward":[{"type":"{{type}}","position":1,"reward":[{"name":"coins","quantity":{{coins}}}]}]}""";
        game.Hear("profileSent", Won("xp", 900)).TapWhenOffered("Collect");
        game.Pass(2);

        // Only four seconds or so separate the two rewards, and they differ in type and amount.
        // The popup must not take the second for a repeat of the first.
        game.Hear("profileSent", Won("earning", 700)).PassUntil(() => game.Sees("700 Coins"), atMost: 5);
    }

    [AvaloniaFact]
    public void Each_list_judges_the_own_place_by_itself_and_shows_the_present_name()
    {
        using var game = Testgame.AtHome();
        string Entry(string id, int count) => $$"""{"user":{"_id":"{{id}}","name":"Old"},"count":"{{count}}"}""";
        // Doubled braces in this string yield an empty entry {}, which keeps its place in the
        // count: the player comes fourth, after a, b and the empty one.
        string experts = $"[{Entry("a", 9)},{Entry("b", 8)},{{}},{Entry(game.Account.Id, 1225)}]";
        string document = new JsonObject { ["xpRanks"] = experts, ["earningRanks"] = "[]", ["remainingTime"] = 90 }.ToJsonString();
        game.World.Wire.Answer(Document, 200, document);
        // Keeps the server's own word on the player's places away, so that they must be found in
        // the document.
        game.World.Wire.Drop("userGlobalRanksSent");
        game.Pass(61);

        game.TapEach("Rankings");
        // A player missing from a list gets its length with a plus, so the empty list of earnings
        // reads "0+".
        Assert.True(game.Sees("Global Expert. My place: 4, 1.225K") && game.Sees("Billionaire. My place: 0+, 0"));
        Assert.Equal(3, State.ranks.global.lastWinners.Count);
    }

    /// <summary>
    /// From one day on, the second unit is the largest that is not zero: 90,061 seconds are a day,
    /// an hour, a minute and a second, and show the hour; 86,430 have neither hour nor minute, and
    /// show 30 seconds. Fractions are cut off, so 59.5 gives 59.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, "")]
    [InlineData(59.5, "59s")]
    [InlineData(307, "5M: 7s")]
    [InlineData(3600, "1h: 0s")]
    [InlineData(3660, "1h: 1m")]
    [InlineData(86430, "1D: 30S")]
    [InlineData(86461, "1D: 1Mins")]
    [InlineData(89400, "1D: 50M")]
    [InlineData(90061, "1D: 1HRS")]
    [InlineData(190800, "2D: 5HR")]
    public void The_time_left_has_two_units(double seconds, string text) => Assert.Equal(text, Ranktimes.ConvertRemTime(seconds));

    [AvaloniaFact]
    public void The_countdown_stays_true_through_sleep_and_the_new_week_comes_by_itself()
    {
        using var game = new Testgame { FrameSeconds = .5 };
        // Puts the start a few minutes before the week's end, near enough for the 300 seconds of
        // sleep and at most 70 more to reach it.
        game.Time.Advance(TimeSpan.FromHours(28.9));
        game.GoHome().TapEach("Rankings");

        game.Sleep(300);
        game.Pass(1);
        var now = game.World.Server.Now;
        Assert.Equal(Server.Period.Week(now).SecondsLeft(now), State.ranks.ranksResetTimer.SecondsLeft, 1.5);

        // No key is tapped while waiting. Just under seven days left means that the new week has
        // begun.
        game.PassUntil(() => game.Find<RankSection>().resetsIn.Text == "6D: 23HR", atMost: 70);
    }

    [AvaloniaFact]
    public void The_elite_list_always_opens_hides_its_amounts_and_stays_when_legends_are_pushed()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Rankings", "League of Legends");
        Assert.True(game.Sees("NOT LEGEND"));
        game.TapEach("Back", "RAZE VIVOR");

        game.Hear("legendRanksSent", """{"legendRanks":"[{\"user\":{\"_id\":\"a\",\"name\":\"Pushed\"},\"count\":1500}]"}""");

        // Legends pushed while the elite list is open must not replace it. They appear only after
        // the way back, in their own list.
        Assert.True(game.Sees("NOT ELITE") && game.Sees("******") && !game.Sees("Pushed"));
        game.TapEach("Back", "League of Legends");
        Assert.True(game.Sees("1. Pushed 1.5K") && game.Sees("My place: 1+"));
    }

    [AvaloniaFact]
    public void A_purchase_brings_the_player_into_the_elite_list_and_shows_its_amounts()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.coins).Buy("10K Coins, $1.99");
        game.Pass(5);
        game.AllowedPopups.Clear();

        game.ComeBackAfter(days: 0).TapEach("Rankings", "RAZE VIVOR");

        // The $1.99 purchase counts as 2. A player who is not in the list gives null here and
        // fails the test.
        Assert.Equal(2, Ranklists.ownIn(State.ranks.inApp.allList)?.count);
        Assert.False(game.Sees("******") || game.Sees("NOT ELITE"));
    }

    [AvaloniaFact]
    public void A_row_opens_its_players_profile_with_place_and_league()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Rankings", "Global Expert");
        var fifth = State.ranks.global.players[4];

        game.TapEach($"5. {fifth.name}");

        var honours = game.Find<Honours>().GetLogicalDescendants().OfType<Lettering>().Select(line => line.Text).ToList();
        Assert.Equal(fifth.id, game.World.Wire.Received("sendProfile")[^1]["id"].Text);
        // A figure stands directly before its label, so the place is the text just ahead of
        // "Global". The league's name comes first of all.
        Assert.Equal("5", honours[honours.IndexOf("Global") - 1]);
        Assert.Contains(honours[0], State.ranks.league.LeagueDivisionLists.Select(division => division.LeagueName));
    }

    [AvaloniaFact]
    public void Rewards_come_one_after_the_other_and_each_is_paid_once_on_a_slow_and_doubling_line()
    {
        using var game = Testgame.AtHome().Earn(xp: 2000, coins: 50_000_000);
        game.AllowedPopups.Add(Popup.ranksreward);
        // Read before the month away, so that the sums at the end hold the rewards and nothing
        // earned earlier.
        var (coins, gems) = (game.Account.Coins, game.Account.Diamonds);
        game.ComeBackAfter(days: 30).PassUntil(() => game.Sees("50K Coins"));
        game.World.Wire.Double("collectRankReward");
        game.World.Wire.Delay("collectRankReward", 6, Way.ToServer);

        game.Tap("Collect");
        // Enter straight after the tap tries to claim a second time, and the profile sent next
        // still lists the reward, as the claim is held up on its way to the server.
        game.Press(PhysicalKey.Enter);
        game.World.Server.Profiles.SendOwn(game.Account);
        game.PassUntil(() => game.Sees("300 Gems"));
        game.Tap("Collect");
        game.Pass(20);

        Assert.False(State.checkPanelExisInPanelQueue(Popup.ranksreward));
        Assert.Equal((coins + 50_000, gems + 400), (game.Account.Coins, game.Account.Diamonds));
        Assert.Equal((game.Account.Coins, game.Account.Diamonds), (State.users.coins, State.users.diamonds));
    }
}
