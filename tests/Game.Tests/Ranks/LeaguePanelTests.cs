/*
 * Plays the league through the keys on the screen, from its lock to a promotion whose gems are
 * claimed, and checks both sides of the line: the server's account and the client's static State.
 * A test starts a Testgame, earns enough experience to open the league, and lets days pass so that
 * a result falls due. Faults on the wire are set before the tap they are meant to hit, because
 * they act on messages still to come. The remaining tests feed a result or a number of seconds
 * directly to the code that words it.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public sealed class LeaguePanelTests
{
    /// <summary>
    /// Enough to lift the lock: the first test earns just this and then sees the unlock message.
    /// </summary>
    const int LeagueXp = 100;

    static League League => State.ranks.league;

    [AvaloniaFact]
    public void From_the_lock_over_the_first_league_to_a_promotion_that_is_paid_once()
    {
        using var game = Testgame.AtHome();
        game.AllowedPopups.Add(Popup.leaguereward);
        Assert.True(game.Sees("League unlocks at level 4!") && !game.CanTap("League unlocks at level 4!"));

        game.Earn(LeagueXp, coins: 30_000).PassUntil(() => game.Sees("League have been Unlocked"));
        game.TapEach("Collect");
        Assert.True(game.Sees("Bronze No. 1"));

        // Read after the unlock popup has been collected, so that the difference below is the
        // promotion's 30 gems alone.
        int gems = game.Account.Diamonds;
        game.ComeBackAfter(days: 2).PassUntil(() => game.Sees("You Have been promoted to Silver League"));
        game.World.Wire.Double("leagueRewardCollected");
        // Without a profile from the server, the client's gems have to come right through the
        // claim's own answer.
        game.World.Wire.Drop("profileSent");
        game.World.Wire.Delay("collectLeagueReward", 2, Way.ToServer);
        // Taken before the claim, so this message still announces the reward. Hearing it again
        // during the delayed claim must neither reopen the popup nor pay twice.
        string stale = game.World.Wire.Sent("leagueSent")[^1].Json;
        game.TapEach("Collect");
        game.Hear("leagueSent", stale).Pass(5);

        // A second payment on either side would show as gems + 60.
        Assert.Equal((gems + 30, gems + 30), (game.Account.Diamonds, State.users.diamonds));
        Assert.False(game.Sees("Congratulations"));
        Assert.Single(game.Tracked(), "league_unlocked_pnl");
        Assert.Single(game.Tracked(), "LR_promoted_Silver_league");
    }

    /// <summary>Its popup stands in "leagueSent" alone, and only a server that knows repeats gets the claim a second time.</summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reward_whose_claim_dies_with_the_line_is_paid_by_any_server(bool isPlainServer)
    {
        using var game = new Testgame { HasPlainServer = isPlainServer };
        game.AllowedPopups.Add(Popup.leaguereward);
        game.GoHome().Earn(LeagueXp, coins: 30_000).TapWhenThere("Collect").Pass(1);
        int gems = game.Account.Diamonds;
        game.ComeBackAfter(days: 2).PassUntil(() => game.Sees("You Have been promoted to Silver League"));
        game.World.Wire.CutAt("collectLeagueReward");
        game.TapEach("Collect");
        // A plain server gets no repeated claim, so the popup has to return and be tapped again.
        // With the other server the claim is repeated without the player's help.
        if (isPlainServer)
            game.PassUntil(() => game.Sees("You Have been promoted to Silver League"), atMost: 60);
        if (isPlainServer)
            game.TapEach("Collect");
        game.Pass(15);

        Assert.Equal((gems + 30, gems + 30), (game.Account.Diamonds, State.users.diamonds));
    }

    /// <summary>
    /// Earnings of 0 give "No Rank" and "Collect" at whatever place. With earnings, the key is
    /// "Collect" only where gems are shown. The pairs 10 and 11, and 40 and 41, stand on either
    /// side of a limit.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("bronze", "silver", 10, 5, "promoted to Silver", "Rank 10", 50, "Collect")]
    [InlineData("bronze", "silver", 11, 5, "promoted to Silver", "Rank 11", null, "Got it")]
    [InlineData("gold", "gold", 90, 0, "retained", "No Rank", null, "Collect")]
    [InlineData("legend", "legend", 7, 5, "Secured", "Rank 7", 50, "Collect")]
    [InlineData("legend", "legend", 40, 5, "Secured", "Rank 40", null, "Got it")]
    [InlineData("legend", "legend", 41, 5, "earnend 2 Legend Point", "Rank 41", null, "Got it")]
    [InlineData("gold", "silver", 170, 0, "earnend 2 Legend Point", "No Rank", 50, "Collect")]
    public void The_result_tells_what_became_of_the_player(
        string from, string to, int place, int earned, string detail, string rankLine, int? gems, string key)
    {
        using var game = Testgame.AtHome();
        game.Hear("leagueSent", $$"""
            {"viewPanel":true,"lastLeagueDivision":"league-{{from}}","lastLeaguePosition":{{place}},"lastLeagueEarnings":{{earned}},
             "leagueReward":[{"name":"diamonds","quantity":50},{"name":"legendPoints","quantity":2}]}
            """.ReplaceLineEndings(""));

        // The message names only the league the player was in, so the new one is passed in here.
        var outcome = new Leagueoutcome(League, League.divisionOf($"league-{to}")!);

        Assert.Contains(detail, outcome.detail);
        Assert.Equal((rankLine, gems, key), (outcome.rankLine, outcome.gems, outcome.collectText));
    }

    /// <summary>
    /// The rest is cut off, not rounded: 172,799 seconds are one short of two days and still read
    /// "1 Day".
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, "")]
    [InlineData(1, "1 Second")]
    [InlineData(119, "1 Minute")]
    [InlineData(899, "14 Minutes")]
    [InlineData(3600, "1 hour")]
    [InlineData(172_799, "1 Day")]
    [InlineData(277_200, "3 Days")]
    public void The_time_left_has_one_whole_unit(double seconds, string text) => Assert.Equal(text, Ranktimes.inWholeUnits(seconds));

    [AvaloniaFact]
    public void The_lowest_league_shows_nobody_in_danger()
    {
        using var game = Testgame.AtHome().Earn(LeagueXp, coins: 1000);
        game.TapEach("League");

        Assert.Equal((true, false), (game.Sees("41+"), game.Sees("161+")));
        Assert.Equal(Tone.Yellow, game.Find<Rankedlist>().toneOf(League.lastSafePlace + 1));
    }

    [AvaloniaFact]
    public void The_own_row_is_pinned_to_the_edge_behind_which_it_lies()
    {
        using var game = Testgame.AtHome().Earn(LeagueXp, coins: 1000);
        game.TapEach("League");
        var list = game.Find<Rankedlist>();
        string PinAfterScrollingTo(int index)
        {
            list.rows.ScrollTo(index);
            game.Names();
            game.Pass(.2);
            return list.ownStrip.IsVisible ? $"{list.ownStrip.VerticalAlignment}" : "None";
        }

        // Places count from one and rows from zero, so place 30 would be row 29.
        int own = League.playerPositionInLeague - 1;
        // From the first row the own one lies below, hence "Bottom", and from the last it lies
        // above, hence "Top". In between it is in view and needs no pin.
        Assert.Equal(["Bottom", "None", "Top"], new[] { 0, own + 1, League.standings.Count - 1 }.Select(PinAfterScrollingTo));
    }

    [AvaloniaFact]
    public void An_opening_asks_once_and_only_for_old_standings_and_never_waits_in_silence()
    {
        using var game = new Testgame { FrameSeconds = .25 }.GoHome().Earn(LeagueXp);
        var wire = game.World.Wire;
        // Clears the record, so that the counts below start after the league was unlocked.
        wire.Forget();
        game.TapEach("League", "Back");
        Assert.Empty(wire.Received("sendLeague"));

        game.Pass(11 * 60);
        wire.Drop("leagueSent", times: 1);
        wire.Edit("leagueSent", league => league["remainingTime"] = 0);
        wire.Delay("sendLeague", 1, Way.ToServer);
        game.Tap("League");
        game.PassUntil(() => game.Sees("The list could not be loaded"));
        game.PassUntil(() => game.Sees("My place"));
        game.Pass(270);
        // One request lost its answer and one repeated it. The remaining time of 0 in the answer
        // must not set off more during the 270 seconds.
        Assert.Equal(2, wire.Received("sendLeague").Count);

        wire.Edit("leagueSent", league => league.Remove("league"));
        game.PassUntil(() => game.Sees("You are not in a league yet"));
    }
}
