/*
 * Runs through the ways in which a player is handed gifts and checks that the purse in the lobby
 * never falls meanwhile. Ways maps a name to the steps of one scenario, and each name becomes a
 * test case. Watchedpurse sits in the game loop and notes each fall between two updates, so drops
 * that last a moment are found too. Two more tests look at the moment before a gift is collected,
 * when it must not show yet.
 */
namespace Game.Tests;

/// <summary>What a panel hands over is new to the player: no purse has shown it before, and none takes it back.</summary>
[Trait("Server", "any")]
public sealed class PromisedGiftTests
{
    /// <summary>
    /// Each entry gets a launched game that is not signed in yet, and has to collect all its gifts
    /// itself. A new entry is tested without further code, but its popups must be among those the
    /// test allows.
    /// </summary>
    static readonly Dictionary<string, Action<Testgame>> Ways = new()
    {
        ["a friend's invitation"] = game =>
        {
            var friend = game.World.Join();
            game.Pass(.2);
            State.referralId = friend.Account.Id;
            game.Tap("Play as guest");
            game.TapWhenThere("Collect").Pass(3);
            game.Await("A gift for you").TapWhenThere("Collect");
        },
        ["one level"] = game => Win(game.GoHome(), xp: 10).TapWhenThere("Claim"),
        ["several levels"] = game => Win(game.GoHome(), xp: 150).Await("3.75K").TapWhenThere("Claim"),
        ["several levels while the shop is open"] = game =>
        {
            // The level is won while the shop covers the home screen. Its panel is awaited only
            // after the shop has been left.
            Win(game.GoHome().OpenShop(Shopsection.coins), xp: 150).Pass(3);
            game.TapEach("Home");
            game.Await("3.75K").TapWhenThere("Claim");
        },
        ["several levels while another is celebrated"] = game =>
        {
            // The second win arrives while the first panel is still open. That one is claimed and
            // closed first, and only then can the panel with 3.5K come up.
            Win(game.GoHome(), xp: 10).Await("Level up!");
            Win(game, xp: 150).TapWhenThere("Claim").TapWhenThere("Close");
            game.Await("3.5K").TapWhenThere("Claim");
        },
        ["several levels far up"] = game =>
        {
            // The first win only lifts the player to level 48 and is cleared away, so that 37.5K
            // belongs to the second win alone.
            Win(game.GoHome(), xp: Server.Levels.FirstXp(48)).TapWhenThere("Claim").TapWhenThere("Close");
            Win(game, xp: 1_500).Await("37.5K").TapWhenThere("Claim");
        },
        ["a level at a board"] = game =>
        {
            game.GoHome().SitDown();
            game.World.Server.Wallets.Book(game.Account, Server.Reasons.Play, give: [Server.Reward.Xp(25)]);
            game.Finish();
            game.TapWhenThere("Home").TapWhenThere("Close").TapWhenThere("Claim");
        },
        ["a first purchase"] = game =>
        {
            game.GoHome().OpenShop(Shopsection.coins).Buy("50K");
            game.TapWhenThere("OK").TapWhenThere("Collect").Pass(3);
            game.TapEach("Home");
        },
    };

    public static TheoryData<string> Names => [.. Ways.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(Names))]
    public void The_purse_only_grows_while_gifts_are_handed_over(string way)
    {
        using var game = new Testgame();
        game.AllowedPopups.UnionWith([Popup.loginrewards, Popup.referralreward, Popup.leveluppanel, Popup.firstinappreward]);
        var purse = new Watchedpurse();
        // The watcher joins the loop after the launch and before the first step, so no handover
        // escapes it.
        game.Launch();
        GameLoop.AddForRun(purse);

        Ways[way](game);
        game.Pass(4);

        // Not falling is only half of it: a gift that never reached the purse would pass here, so
        // the purse is compared with the ledger as well.
        Assert.Empty(purse.Falls);
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void On_a_slow_line_too_no_gift_of_a_sign_up_is_in_the_purse_before_it_is_collected()
    {
        using var game = new Testgame();
        game.AllowedPopups.UnionWith([Popup.loginrewards, Popup.referralreward]);
        game.Launch();
        var friend = game.World.Join();
        game.Pass(.2);
        State.referralId = friend.Account.Id;
        // Set after the friend has joined, so that only the player's own sign-up is slow.
        game.World.Wire.Delay(null, 1.5);
        game.Tap("Play as guest");

        // These are the gems shown before each of the two gifts is collected: 0 before the first,
        // 50 before the second. The final 60 means that the second brings 10.
        foreach (int gems in new[] { 0, 50 })
        {
            game.PassUntil(() => game.CanTap("Collect"), atMost: 15);
            Assert.Equal(gems, Shared.purse.shown(Rewarditem.diamonds));
            game.TapEach("Collect");
        }

        game.Pass(3);
        Assert.Equal(60, Shared.purse.shown(Rewarditem.diamonds));
    }

    [AvaloniaFact]
    public void A_booster_that_a_level_has_paid_runs_at_home_only_once_it_is_claimed()
    {
        using var game = new Testgame();
        game.AllowedPopups.Add(Popup.leveluppanel);
        string? atHome() => Main.main_!.view.remBoosterTimeTxt.Text;

        Win(game.GoHome(), xp: Server.Levels.FirstXp(25)).Await("Claim");
        // The booster already runs in the state, yet the home screen must keep its plain label
        // until the claim.
        Assert.True(State.xpBoosterTimeRemaning.IsRunning);
        Assert.Equal("Booster", atHome());

        game.TapWhenThere("Claim").Pass(3);
        Assert.Contains("59 minutes", atHome());
    }

    /// <summary>
    /// Wins the XP on the server and returns the same game, so that calls can be chained. It does
    /// not wait for the level panel.
    /// </summary>
    static Testgame Win(Testgame game, int xp)
    {
        game.Act(() => game.World.Server.Commands.Win(game.Account, Server.Reward.Xp(xp)));
        return game;
    }

    /// <summary>
    /// Compares the purse with its own last reading at each update and keeps the falls as text,
    /// which the failing assertion then prints.
    /// </summary>
    sealed class Watchedpurse : Component
    {
        (long Coins, long Gems) _last;

        public List<string> Falls { get; } = [];

        protected override void Update(float seconds)
        {
            // Outside the lobby or without the game's rules there is no reading, and (0, 0) stands
            // for that.
            var now = Scenemanager.inLobby && State.userhaveGameRules
                ? (Coins: Shared.purse.shown(Rewarditem.coins), Gems: Shared.purse.shown(Rewarditem.diamonds))
                : default;
            // A missing reading is not a fall. The first one after it is compared with (0, 0) and
            // so cannot count as a fall either, which makes each return to the lobby a fresh
            // start.
            if (now != default && (now.Coins < _last.Coins || now.Gems < _last.Gems))
                Falls.Add($"{_last} → {now}");
            _last = now;
        }
    }
}
