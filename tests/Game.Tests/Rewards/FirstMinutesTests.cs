/*
 * Counts the popups that stand between a player and the game, for a new player, a returning one
 * and one who plays each evening, and checks that a player without coins soon has enough for a
 * bet. DismissPopups does the counting: it turns down what opens and returns the names in the
 * order they came. PopupsAfterWin plays a game to its end, finds the way home and then hands over
 * to it.
 */
using Avalonia.Input;
using Server;

namespace Game.Tests;

/// <summary>The promises that hold with every popup and every ad switched on.</summary>
public sealed class FirstMinutesTests
{
    /// <summary>
    /// The order is the order of preference: DismissPopups taps the first of these that can be
    /// tapped, and presses Escape if there is none.
    /// </summary>
    static readonly string[] WaysOut = ["Continue", "No thanks", "Skip", "Close", "GOT IT", "Collect", "Claim"];

    [AvaloniaFact]
    public void A_new_player_meets_at_most_three_popups_before_the_first_roll_and_the_days_gift_after_the_first_game()
    {
        using var game = new Testgame { OffersTutorial = true };
        game.Ads.IsOn = true;
        game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
        game.Launch().Tap("Play as guest");

        Assert.Equal([Popup.loginrewards, Popup.tutorialpanel, Popup.startgameforefully], DismissPopups(game));
        // A second start on the same day brings no popup at all. The day's gift is held back until
        // a game has been played.
        Assert.Empty(DismissPopups(game.ComeBack(days: 0)));

        game.SitDown().Leave();
        Assert.Contains(Popup.dailyrewardpanel, DismissPopups(game));
    }

    [AvaloniaFact]
    public void A_returning_player_meets_at_most_three_popups_on_any_day_of_a_week()
    {
        using var game = Testgame.AtHome();
        game.Ads.IsOn = true;
        for (int day = 0; day < 7; day++)
            Assert.InRange(DismissPopups(game.ComeBack(days: 1, Enum.GetValues<Popup>())).Count, 1, 3);
    }

    [AvaloniaFact]
    public void Who_plays_three_games_each_evening_meets_every_promotion_in_a_week_and_never_more_than_three_popups_in_a_row()
    {
        Popup[] promotions =
            [Popup.onetimeoffer, Popup.specialofferpromotion, Popup.cashwithdraw, Popup.ramadanrankspanel, Popup.clubPromotionPanel];
        using var game = new Testgame().InSeason("goals").GoHomeWithAds(end: "variantA");
        game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
        List<List<Popup>> rows = [];

        // It begins on a Saturday, so the last morning brings the results of the first whole week.
        for (int day = 0; day < 9; day++)
        {
            for (int round = 0; round < 3; round++)
                rows.Add(PopupsAfterWin(game));
            game.Kill();
            game.Time.Advance(TimeSpan.FromDays(1));
            rows.Add(DismissPopups(game.GoHome()));
        }

        // The pointing hand is no panel: it lies on the home page and holds nobody up.
        rows.ForEach(row => row.Remove(Popup.freerewardindicatorafter24hours));
        Assert.All(rows, row => Assert.True(row.Count <= 3, string.Join(", ", row)));
        Assert.All(rows, row => Assert.True(row.Intersect(promotions).Count() <= 2, string.Join(", ", row)));
        // Each promotion must have turned up in at least one row, so the limits above can't be met
        // by showing none.
        Assert.Empty(promotions.Except(rows.SelectMany(row => row)));
        Assert.Contains(Popup.leaguereward, rows[^1]);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Without_a_coin_the_smallest_bet_is_earned_within_two_minutes_even_when_the_days_gifts_are_gone(bool isToldByProfile)
    {
        using var game = Testgame.AtHome();
        // Uses up the first pick, so that each round below begins with a pick that is not ready
        // and has to be waited for.
        game.PickCard().TapWhenThere("Collect").Pass(3);
        for (int time = 0; time < 3; time++)
        {
            Assert.False(game.CanTap("Magic pick"));
            game.World.Set(game.Account, Server.Reward.Coins(0));
            // The client learns of the empty purse either through the server or by its own wallet
            // alone; the pick must come in both cases.
            if (isToldByProfile)
                game.Own(Server.Reward.Coins(0));
            else
                Wallet.coins = 0;
            var since = game.Time.GetUtcNow();

            game.PassUntil(() => game.CanTap("Magic pick"));
            game.PickCard(number: time + 1).TapWhenThere("Collect");
            game.PassUntil(() => game.CanTap("2 Players"));

            // The clock runs from the loss of the coins until the lobby is free again, so waiting,
            // picking and collecting share the 120 seconds.
            Assert.InRange((game.Time.GetUtcNow() - since).TotalSeconds, 0, 120);
            Assert.True(game.Account.Coins >= Tables.Bets[0]);
            game.ExpectPurseOfLedger();
        }

        // What was earned in the last round must really be enough to start a game.
        game.StartBoard();
    }

    static List<Popup> PopupsAfterWin(Testgame game)
    {
        game.SitDown().Finish();
        string[] wayHome = ["Continue", "No thanks", "Home", "Close"];
        // Goes from page to page until Close has been tapped. Close stands last in the list, so it
        // is tapped only when no other way on is there.
        for (string? key = null; key != "Close"; game.Pass(.5))
        {
            game.PassUntil(() => wayHome.Any(game.CanTap));
            key = wayHome.First(game.CanTap);
            game.Tap(key);
        }

        return DismissPopups(game);
    }

    /// <summary>Says no to whatever opens, until the lobby has been quiet for a while.</summary>
    static List<Popup> DismissPopups(Testgame game)
    {
        // Quiet is counted in steps of half a second, and each popup sets it back to 0. Sixteen
        // steps without one end the wait at the start, fifteen more after a popup.
        const double quietSeconds = 8;
        const double step = .5;
        List<PanelQueue> seen = [];
        for (double quiet = 0; quiet < quietSeconds; quiet += step)
        {
            game.Pass(step);
            if (State.panelsQueue.Find(entry => entry.isDisplayed) is not { } shown)
                continue;

            quiet = 0;
            // A popup that is slow to close is added at each step; Distinct makes one of it at the
            // end. The limit of 200 sightings stops the loop if something never goes away.
            seen.Add(shown);
            Assert.True(seen.Count < 200, $"{shown.name} does not close: {string.Join(" | ", game.Names())}");
            if (WaysOut.FirstOrDefault(game.CanTap) is { } key)
                game.Tap(key);
            else
                game.Press(PhysicalKey.Escape);
        }

        return [.. seen.Distinct().Select(entry => entry.name)];
    }
}
