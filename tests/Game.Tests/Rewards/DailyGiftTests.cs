/*
 * Drives the daily gift, the members' gift and the welcome back gift through popups, missed days,
 * midnights and broken lines. Most tests bring the player back after some days with ComeBack,
 * naming the popups that may open, tap through the gifts, and then read the server's ledger by
 * reason. The ledger shows what was really paid, and ExpectPurseOfLedger ties the player's purse
 * to it. Time is moved in two ways: ComeBack starts a new visit, while StayHours and Sleep carry a
 * running game over midnight.
 */
using Avalonia.Automation.Peers;
using Avalonia.Input;
using Avalonia.VisualTree;
using Server;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class DailyGiftTests
{
    [AvaloniaFact]
    public void A_week_pays_its_seven_gifts_in_order_waits_over_missed_days_and_begins_anew()
    {
        using var game = Testgame.AtHome();
        // Eight visits over ten days. The gap of 3 days skips no gift: the third visit still pays
        // the third one, and the eighth pays the first again.
        foreach (int daysAway in new[] { 1, 1, 3, 1, 1, 1, 1, 1 })
        {
            game.ComeBack(daysAway, Popup.dailyrewardpanel).TapWhenThere("Open the gift").TapWhenThere("OK");
            game.PassUntil(() => game.CanTap("2 Players"), atMost: 3);
            game.ExpectPurseOfLedger();
        }

        // A further visit on the same day must offer nothing, so the lobby is free and the ledger
        // below gains no ninth row.
        game.ComeBack(days: 0).Pass(3);

        Assert.True(game.CanTap("2 Players"));
        var paid = game.World.Server.Ledger.RowsOf(game.Account).Where(row => row.Reason == Reasons.DailyGift);
        Assert.Equal([.. Tables.GiftWeek, Tables.GiftWeek[0]], paid.Select(row => row.Change));
    }

    [AvaloniaFact]
    public void A_closed_week_lets_the_next_popup_open_stays_away_and_can_be_opened_from_the_tab()
    {
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel).Await("Open the gift");
        game.Press(PhysicalKey.Escape);
        // Close can't be tapped yet right after Escape; the next line waits until it can.
        Assert.False(game.CanTap("Close"));
        game.TapWhenThere("Close").ReachLevel(1).TapWhenThere("Claim").TapWhenThere("Close").Pass(3);
        Assert.False(game.Sees("Open the gift"));

        // The first gift is still there to be taken, as closing the popup did not use it up.
        game.TapEach("Rewards", "Daily gifts", "Day 1", "OK");
        game.Pass(3);

        Assert.False(game.Sees("Daily gifts"));
        // The sum is 500 only if the first gift was paid, and paid once.
        Assert.Equal(500, game.World.Server.Ledger.Sum(game.Account, Rewarditem.coins, Reasons.DailyGift));
    }

    /// <summary>One who only hears the page comes to them with Tab.</summary>
    [AvaloniaTheory]
    [InlineData(Language.english, "Day 1. Coins: 500. Taken", "Day 2. ", "Ready", "To come")]
    [InlineData(Language.arabic, "اليوم 1. عملات: 500. تم الاستلام", "اليوم 2. ", "جاهز", "لم يحن بعد")]
    public void Each_day_says_what_it_holds_and_whether_that_is_taken_ready_or_to_come(
        Language language, string taken, string today, string ready, string toCome)
    {
        // Day 1 is taken here and day 2 is left ready, so the names cover the three states: index
        // 0 taken, index 1 ready, the rest to come.
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel).TapWhenThere("Open the gift").TapWhenThere("OK");
        game.Pass(5);
        game.ComeBack(days: 1).Await("Open the gift");
        // The language changes while the popup is open, so the cards must follow it and not keep
        // the names they were opened with.
        Words.showIn(language);
        var days = game.Find<DailyView>().GetVisualDescendants().OfType<DaycardView>().Select(card => card.key).ToList();
        string[] names = [.. days.Select(key => ControlAutomationPeer.CreatePeerForElement(key).GetName())];
        // Taken and coming days stay enabled too, or Tab would pass them by.
        Assert.All(days, key => Assert.True(key.IsEffectivelyEnabled));
        Assert.Equal(taken, names[0]);
        Assert.StartsWith(today, names[1]);
        Assert.EndsWith(ready, names[1]);
        Assert.All(names[2..], name => Assert.EndsWith(toCome, name));
    }

    [AvaloniaFact]
    public void A_programme_day_pays_each_of_its_items_twice_and_then_a_member_gets_the_members_gift()
    {
        using var game = Testgame.AtHome().Own(Server.Reward.Membership(TimeSpan.FromDays(5)));
        Server.Reward[] day = [Server.Reward.Coins(100), Server.Reward.Points(7)];
        game.World.Server.Feature<FreeRewards>().Daily.ProgrammeWeek = _ => [.. Enumerable.Repeat(day, 7)];
        // The profile is altered on its way to the client, so the client takes the player for one
        // who has joined the programme.
        game.World.Wire.Edit("profileSent", profile => profile["stats"]!["withDraw"] = true);

        game.ComeBack(days: 1, Popup.dailyrewardpanel, Popup.vipdailyrewardpanel);
        game.TapWhenThere("Open the gift").Await("OK").TapForAd("Double");
        game.Await("VIP gift").TapWhenThere("Collect").Pass(3);

        // The last claim is the one for the members' gift. It carries an empty object, so it names
        // no amount.
        Assert.Equal("{}", game.World.Wire.Received("collectDailyReward")[^1].Json);
        // The ad doubles 100 coins to 200 and 7 points to 14; the members' gift adds 5,000 coins.
        // The other 25,000 were there before.
        Assert.Equal((25_000 + 200 + 5_000, 14, 14), (game.Account.Coins, game.Account.Points, Wallet.nuzoPoints));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaTheory, InlineData(false, false), InlineData(true, false), InlineData(false, true), InlineData(true, true)]
    public void A_window_that_stays_open_over_midnight_gets_the_gifts_of_each_day(bool isMember, bool isLoyal)
    {
        using var game = Testgame.AtHome();
        if (isLoyal)
            game.OpenDashboard().JoinProgramme().TapEach("Back");
        if (isMember)
            game.AsMember();
        // Membership and programme are settled before this visit, so its first offer already
        // reckons with them.
        game.ComeBack(days: 1, Popup.dailyrewardpanel, Popup.vipdailyrewardpanel);

        for (int day = 1; day <= 3; day++)
        {
            game.TapWhenThere("Open the gift").TapWhenThere("OK");
            if (isMember)
                game.Await("VIP gift").TapWhenThere("Collect");
            game.Pass(3);
            Assert.True(game.CanTap("2 Players"));
            game.ExpectPurseOfLedger();

            // The game runs on over midnight without a new start, so the next gift must turn up in
            // the same window.
            game.StayHours(24);
        }

        // A members' gift writes a row for coins and one for gems. Distinct over reason and day
        // makes them one, so a count of 3 means three different days.
        var daysPaid = game.World.Server.Ledger.RowsOf(game.Account).Select(row => (row.Reason, Period.Day(row.At))).Distinct().ToList();
        Assert.Equal(3, daysPaid.Count(day => day.Reason == Reasons.DailyGift));
        Assert.Equal(isMember ? 3 : 0, daysPaid.Count(day => day.Reason == Reasons.MemberGift));
    }

    /// <summary>Only a server that knows repeats gets the claim a second time. The others still offer the gift.</summary>
    [AvaloniaTheory]
    [InlineData(Reasons.DailyGift, false)]
    [InlineData(Reasons.DailyGift, true)]
    [InlineData(Reasons.MemberGift, false)]
    [InlineData(Reasons.MemberGift, true)]
    public void A_gift_whose_claim_dies_with_the_line_is_paid_by_any_server(string reason, bool isPlainServer)
    {
        using var game = new Testgame { HasPlainServer = isPlainServer };
        game.GoHome().AsMember().ComeBack(days: 1, Popup.dailyrewardpanel, Popup.vipdailyrewardpanel);
        bool isDaily = reason == Reasons.DailyGift;
        game.TapWhenThere("Open the gift").Await("OK");
        // Both gifts are claimed by the same message. The daily gift has to be out of the way
        // before the cut is set, or its claim would be the one that dies.
        if (!isDaily)
            game.TapWhenThere("OK").Await("VIP gift");
        game.World.Wire.CutAt("collectDailyReward");
        game.TapWhenThere(isDaily ? "OK" : "Collect");

        // On the plain server the player must take the gift again. On the other one nobody taps,
        // and the payment has to come from the repeated claim.
        if (isPlainServer && isDaily)
            game.TapWhenThere("Open the gift").TapWhenThere("OK");
        else if (isPlainServer)
            game.TapWhenThere("Collect");
        game.Pass(12);

        var paid = game.World.Server.Ledger.RowsOf(game.Account).Where(row => row.Reason == reason).Select(row => row.Change);
        // The rows must match exactly, so a gift paid twice fails as much as one not paid.
        Assert.Equal(isDaily ? [Tables.GiftWeek[0]] : Tables.MemberGift, paid);
    }

    [AvaloniaFact]
    public void Whoever_sleeps_over_midnight_finds_the_new_days_gift_and_offers_at_the_wake_up()
    {
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel);
        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(3);
        // Forgets the messages so far, so that the rules found at the end can only have been sent
        // after this point.
        game.World.Wire.Forget();

        // The frames are long only for the day of sleep; the short ones are back before the
        // wake-up is watched.
        game.FrameSeconds = 4;
        game.Sleep(TimeSpan.FromHours(24).TotalSeconds);
        game.FrameSeconds = .05;

        game.PassUntil(() => game.CanTap("Open the gift"), atMost: 90);
        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(3);
        Assert.NotEmpty(game.World.Wire.Sent("rulesSent"));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_gift_that_lies_open_over_midnight_is_still_paid_and_the_next_one_follows()
    {
        // The gift is offered but not opened when midnight passes. Both days must then be paid, in
        // the order of the week.
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel).Await("Open the gift").StayHours(24);

        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(3);
        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(3);

        var paid = game.World.Server.Ledger.RowsOf(game.Account).Where(row => row.Reason == Reasons.DailyGift);
        Assert.Equal(Tables.GiftWeek.Take(2), paid.Select(row => row.Change));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_gift_that_lies_open_over_midnight_costs_no_day_even_if_the_next_one_is_offered_meanwhile()
    {
        using var game = new Testgame { HasPlainServer = false }.GoHome().ComeBack(days: 1, Popup.dailyrewardpanel);
        game.TapWhenThere("Open the gift").StayHours(24);
        // Here the gift is already opened and waits for OK. Asking for the profile brings the news
        // of the next day in between, which must not replace the gift in hand.
        State.requestOwnProfile();
        game.Pass(1);
        game.TapWhenThere("OK").Pass(3);

        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(3);
        var paid = game.World.Server.Ledger.RowsOf(game.Account).Where(row => row.Reason == Reasons.DailyGift);
        Assert.Equal(Tables.GiftWeek.Take(2), paid.Select(row => row.Change));
        game.ExpectPurseOfLedger();
    }

    [AvaloniaFact]
    public void A_member_gets_each_day_what_the_store_has_promised()
    {
        using var game = Testgame.AtHome().OpenShop(Shopsection.vip);
        game.TapEach("VIP DAILY BENIFITS");
        // These are the amounts that the ledger must show for the member below.
        Assert.True(game.Sees("5000 coins and 20 gems daily"));

        game.AsMember().ComeBack(days: 1, Popup.dailyrewardpanel, Popup.vipdailyrewardpanel);
        game.TapWhenThere("Open the gift").TapWhenThere("OK").TapWhenThere("Collect").Pass(3);

        long paid(string kind) => game.World.Server.Ledger.Sum(game.Account, kind, Reasons.MemberGift);
        Assert.Equal((5_000, 20), (paid(Rewarditem.coins), paid(Rewarditem.diamonds)));
    }

    [AvaloniaFact]
    public void The_welcome_back_gift_gives_way_to_the_days_gift_and_comes_at_the_next_start_until_it_is_taken()
    {
        using var game = Testgame.AtHome().ComeBack(days: 1, Popup.dailyrewardpanel, Popup.welcomebackreward);
        game.TapWhenThere("Open the gift").TapWhenThere("OK").Pass(5);
        // The welcome back gift was allowed to open too, yet the lobby is free after the day's
        // gift alone.
        Assert.True(game.CanTap("2 Players"));

        // Three starts on one day: the first offer is declined, the second is taken for an ad, and
        // the third must bring none.
        game.ComeBack(days: 0).TapWhenThere("No thanks").ComeBack(days: 0).Await("No thanks").TapForAd("Watch");
        game.TapWhenThere("Claim").ComeBack(days: 0).Pass(3);

        Assert.True(game.CanTap("2 Players"));
        Assert.Equal(500, game.World.Server.Ledger.Sum(game.Account, Rewarditem.coins, Reasons.WelcomeBack));
    }
}
