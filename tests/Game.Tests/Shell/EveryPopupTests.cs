/*
 * Runs one scenario for each value of the Popup enum: bring the popup about by its cause, keep a
 * second one waiting behind it, close the first and watch the second take its turn. RowOf supplies
 * the cause, the words to look for and the keys that close the popup, and the theory method plays
 * that row on a fresh Testgame. The helpers after RowOf are causes that need more than one step.
 * They share the game's AllowedPopups set, which the theory narrows to the popup under test before
 * the cause runs and again afterwards.
 */
using Avalonia.Input;

namespace Game.Tests;

public sealed class EveryPopupTests
{
    /// <summary>
    /// Stands among a row's keys for the physical key; the other entries are labels to tap.
    /// </summary>
    const string Escape = "Escape";
    const string SmallPurchase = "10K Coins, $1.99";
    const int DaysOfWeek = 7;
    const int LeagueXp = 260;
    const int GamesBeforeAllOffers = 20;

    /// <summary>
    /// Taken from the enum itself, so a new Popup value becomes a test case at once and fails in
    /// RowOf until it has a row.
    /// </summary>
    public static TheoryData<Popup> All => [.. Enum.GetValues<Popup>()];

    [AvaloniaTheory]
    [MemberData(nameof(All))]
    public void It_opens_by_its_cause_and_closes_by_its_keys_and_the_next_one_follows(Popup popup)
    {
        var (cause, words, keys) = RowOf(popup);
        using var game = new Testgame();
        game.AllowedPopups.Clear();
        game.AllowedPopups.Add(popup);

        cause(game);
        game.PassUntil(() => IsShown(popup) && game.Sees(words));
        // The follower has to differ from the popup under test, so the club promotion gets another
        // one behind it.
        var next = popup == Popup.clubPromotionPanel ? Popup.referralrewardready : Popup.clubPromotionPanel;
        // Some causes allow a further popup on their way, such as the tutorial offer in
        // SkipTutorial. The intersection drops those again, so that nothing but the follower can
        // come next.
        game.AllowedPopups.IntersectWith([popup]);
        game.AllowedPopups.Add(next);
        State.queuePopup(next);
        game.Pass(2.5);
        // The follower has been queued for 2.5 seconds by now and must still wait, because the
        // first popup is open.
        Assert.True(IsShown(popup) && !IsShown(next));

        // A row without keys skips this loop, and its popup has to go by itself within the ten
        // seconds allowed below. A purchase has "Home" as its last key, since the follower does
        // not open in the shop.
        foreach (string key in keys)
        {
            if (key == Escape)
                game.Press(PhysicalKey.Escape);
            else
                game.TapWhenThere(key);
            game.Pass(.5);
        }

        game.PassUntil(() => IsShown(next), atMost: 10);
        game.Await(RowOf(next).Words).Press(PhysicalKey.Escape);
        game.Pass(1);
        Assert.False(State.checkPanelExisInPanelQueue(popup) || State.anyQueuePanelActive);
        Assert.Null(game.Window.layers.Top);
    }

    /// <summary>
    /// An open popup keeps its entry in the queue, so being queued is not enough: the entry must
    /// also be marked as displayed.
    /// </summary>
    static bool IsShown(Popup popup) => State.panelsQueue.Exists(entry => entry.name == popup && entry.isDisplayed);

    static Row RowOf(Popup popup) => popup switch
    {
        Popup.vipsubscription => new(game => Buy(game, Shopsection.vip, "Try it free"), "VIP Subscription", "OK", "Home"),
        Popup.loginrewards => new(game => game.SignUp(), "Welcome! This is for you", "Collect"),
        Popup.referralreward => new(ComeByLink, "A gift for you", "Collect"),
        Popup.tutorialpanel => new(game => game.GoToTutorialOffer(), "New here?", "Skip"),
        Popup.startgameforefully => new(SkipTutorial, "Your first game", Escape),
        Popup.welcomebackreward => new(game => game.GoHome().ComeBack(days: 1), "A gift is waiting for you.", "No thanks"),
        Popup.chancetorecovercoins => new(game => game.GoHome().GiveUpGame(), "Win it back", "No thanks"),
        Popup.dailyrewardpanel => new(game => game.GoHome().ComeBack(days: 1), "Open the gift", "Open the gift", "OK"),
        Popup.vipdailyrewardpanel => new(TakeDaysGiftAsMember, "VIP gift", "Collect"),
        Popup.cashwithdraw => new(game => ComeBackOn(game, DayOfWeek.Thursday), "Have a look", "No thanks"),
        Popup.leveluppanel => new(game => game.GoHome().ReachLevel(2), "Level up!", "Claim", "Close"),
        Popup.ranksreward => new(game => game.GoHome().Earn(xp: 2000).ComeBackAfter(days: 2), "Global Expert", "Collect"),
        Popup.shopitems => new(game => Buy(game, Shopsection.coins, SmallPurchase), "Thank you! It is all yours.", "OK", "Home"),
        Popup.firstinappreward => new(game => Buy(game, Shopsection.coins, SmallPurchase), "A bonus, with our thanks!", "Collect", "Home"),
        Popup.onetimeoffer => new(game => ComeBackOn(game, DayOfWeek.Tuesday), "One time Offer", Escape),
        Popup.watchadstoearnrewards => new(LeaveGame, "GOT IT", "GOT IT"),
        Popup.leaguereward => new(game => game.GoHome().Earn(LeagueXp).ComeBackAfter(days: 0), "Congratulations", "Collect"),
        Popup.refferalpopup => new(RunOutOfGems, "Invite friends", Escape),
        Popup.freerewardindicatorafter24hours => new(LeaveGameAfterLesson, "Free Video Credit"),
        Popup.ramadanrankspanel => new(game => game.InSeason("cash").GoHome().Earn().Earn(xp: 5), "Enter the event", "Close"),
        Popup.ramadanranksrewarddisplayed => new(WinSeasonDay, "Ramadan Ranks Daily Reward", "Collect"),
        Popup.ramadanpanel => new(game => ComeBackIn(game, "ramadan"), "Ramadan Kareem", "Close"),
        Popup.eidpanel => new(game => ComeBackIn(game, "eid"), "Eid Mubarak", "Close"),
        Popup.gametolobbyreward => new(game => game.GoHomeWithAds().ReachLadder(), "Climb for more", "Close"),
        Popup.referralrewardready => new(game => game.GoHome().Refer("Omar"), "Your reward is ready", "Later"),
        Popup.gemsandcoinsaddbackack => new(LeaveProgrammeToBuy, "All yours again", "OK"),
        Popup.specialofferpromotion => new(game => ComeBackOn(game, DayOfWeek.Wednesday), "Special Offer", Escape),
        Popup.clubPromotionPanel => new(game => game.GoHome().Earn().Earn().Earn(xp: 5), "Visit the clubs", "Close"),
        _ => throw new ArgumentOutOfRangeException(nameof(popup)),
    };

    /// <summary>The store's other popups stay shut.</summary>
    static void Buy(Testgame game, Shopsection section, string key)
    {
        // Copied before GoHome and OpenShop run, so that the intersection removes whatever these
        // calls add to the set. Intersecting the set with itself would remove nothing.
        Popup[] allowed = [.. game.AllowedPopups];
        game.GoHome().OpenShop(section).AllowedPopups.IntersectWith(allowed);
        game.Buy(key);
    }

    /// <summary>The promotions take turns by the day of the week.</summary>
    static void ComeBackOn(Testgame game, DayOfWeek day)
    {
        // Has to be saved on the server before the player comes back, because the new session is
        // judged by the stored account.
        game.GoHome().Account.Stats.GamesPlayed = GamesBeforeAllOffers;
        game.World.Server.Accounts.Save(game.Account);
        // The difference runs from -6 to 6, so adding a week gives 1 to 13 days and at least one
        // day passes. From a Friday to Thursday it is 7 + (4 - 5) = 6 days; from a Thursday to
        // Thursday it is 7.
        game.ComeBack(days: DaysOfWeek + (day - game.World.Server.Calendar.Today.Start.DayOfWeek));
    }

    static void ComeByLink(Testgame game)
    {
        // The referrer must exist first, since the link carries its id. The link is opened between
        // launch and login, so the player is new when it arrives.
        var referrer = game.World.Join();
        game.Launch().OpenLink($"{game.World.Address}deepLinks/id{referrer.Id}").GoHome();
    }

    static void SkipTutorial(Testgame game)
    {
        // "Skip" is a key of the tutorial offer, which therefore has to be allowed on the way to
        // the popup under test.
        game.AllowedPopups.Add(Popup.tutorialpanel);
        game.GoToTutorialOffer().Tap("Skip");
    }

    /// <summary>
    /// The ordinary daily gift comes first and is passed to ComeBack as allowed; only after it is
    /// opened and confirmed does the member's gift have its turn.
    /// </summary>
    static void TakeDaysGiftAsMember(Testgame game) =>
        game.GoHome().AsMember().ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").TapWhenThere("OK");

    static void LeaveGame(Testgame game)
    {
        game.GoHome().SitDown().Leave();
        game.PassUntil(() => Scenemanager.inLobby);
    }

    /// <summary>
    /// Leaving twice is deliberate: the first return brings the lesson with "GOT IT", and only a
    /// return after that brings the popup under test.
    /// </summary>
    static void LeaveGameAfterLesson(Testgame game)
    {
        game.AllowedPopups.Add(Popup.watchadstoearnrewards);
        LeaveGame(game);
        game.TapWhenOffered("GOT IT");
        LeaveGame(game);
    }

    /// <summary>
    /// The gems are set to zero before the player sits down, so the return to the lobby finds none
    /// left.
    /// </summary>
    static void RunOutOfGems(Testgame game) => LeaveGame(game.GoHome().Own(Server.Reward.Diamonds(0)));

    static void WinSeasonDay(Testgame game)
    {
        // The season's ranking is opened before any XP is earned, and the reward is looked for on
        // the following day.
        game.InSeason("cash").GoHome().TapEach("Rankings", "Season");
        game.Earn(xp: 450).ComeBackTomorrowLoyal();
    }

    /// <summary>No greeting of Eid comes in a player's first two sessions.</summary>
    static void ComeBackIn(Testgame game, string theme)
    {
        // The left side runs first, so the second session has already begun when the theme is set.
        // The ComeBack below then starts the third session, the first one that can greet.
        game.GoHome().ComeBack(days: 0).World.Server.Deployment.Theme = theme;
        game.ComeBack(days: 0);
    }

    static void LeaveProgrammeToBuy(Testgame game)
    {
        game.GoHome().JoinAsPayingPlayer().Pass(3);
        game.AskFor(Shopsection.coins);
        game.AllowedPopups.Add(Popup.gemsandcoinsaddbackack);
        game.Buy("Leave and buy");
    }

    /// <param name="Words">What only this popup shows.</param>
    /// <param name="Keys">What the player taps to be rid of it. Without any it goes by itself.</param>
    sealed record Row(Action<Testgame> Cause, string Words, params string[] Keys);
}
