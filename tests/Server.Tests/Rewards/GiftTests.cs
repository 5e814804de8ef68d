/*
 * Checks that the server pays each gift it has offered once: daily gifts, gifts for coming back,
 * dealt cards and videos. Each test starts with a freshly joined scripted player, who emits a
 * request that brings up an offer and then claims it, repeating claims or crossing midnight. The
 * outcome is read both from the ledger, through Paid, and from the messages the player got back.
 */
namespace Server.Tests;

public sealed class GiftTests : WorldTests
{
    const string Plain = """{"hasVideoWatched":false,"sendProfile":false}""";

    readonly ScriptedPlayer _player;

    public GiftTests() => _player = World.Join();

    [Theory]
    [InlineData("collectDailyReward", """{"hasVideoWatched":true}""")]
    [InlineData("collectDailyReward", "{}")]
    [InlineData("chooseMagicPic", """{"magicPicName":"coins","magicPicQuantity":500}""")]
    [InlineData("openChest", "{}")]
    [InlineData("sendDoubleChestBox", """{"coins":500}""")]
    [InlineData("collectVideoReward", "{}")]
    [InlineData("collectWelcomeBackReward", "{}")]
    [InlineData("collectVideoRewardAfterLevelUp", """{"name":"coins","quantity":500}""")]
    public void What_was_never_offered_is_not_paid(string claim, string body)
    {
        // Joining may have left rows of its own, so the measure is the count before the claim and
        // not zero.
        int rows = World.Server.Ledger.RowsOf(_player.Account).Count;
        _player.Emit(claim, body);
        Assert.Equal(rows, World.Server.Ledger.RowsOf(_player.Account).Count);
    }

    [Fact]
    public void A_days_gift_that_is_claimed_after_midnight_does_not_cost_the_next_and_a_repeat_does_not_take_it()
    {
        NextDay();
        _player.Emit("sendProfile");
        NextDay();

        // Plain names no day. The gift was offered before the second midnight, so the first claim
        // has to pay GiftWeek[0], and the second must not use up the gift that follows.
        _player.Emit("collectDailyReward", Plain);
        _player.Emit("collectDailyReward", Plain);
        _player.Emit("sendProfile");

        Assert.Equal([Tables.GiftWeek[0]], Paid(Reasons.DailyGift));
        var week = _player.Last("profileSent")["dailyReward"].Items.Select(day => day["hasCollected"].Flag == true);
        Assert.Equal([true, false, false, false, false, false, false], week);
    }

    [Fact]
    public void A_gift_that_lay_open_over_midnight_is_paid_once_beside_the_new_days_even_if_that_was_offered_meanwhile()
    {
        NextDay();
        _player.Emit("sendProfile");
        // Plain has a single closing brace, so replacing it appends a field: the claim then ends
        // with the giftDay that the server named before midnight.
        string late = Plain.Replace("}", $$""","giftDay":"{{_player.Last("profileSent")["giftDay"].Text}}"}""");
        NextDay();
        _player.Emit("sendProfile");

        _player.Emit("collectDailyReward", late);
        Assert.Equal([Tables.GiftWeek[0]], Paid(Reasons.DailyGift));
        _player.Emit("sendProfile");
        Assert.Equal(1, _player.Last("profileSent")["dailyReward"].Items.Count(day => day["hasCollected"].Flag == true));

        // Only the first Plain still finds something, the new day's GiftWeek[1]. The late claim
        // was paid above and the last one is a repeat, so two gifts are booked in all.
        foreach (string claim in new[] { Plain, late, Plain })
            _player.Emit("collectDailyReward", claim);
        Assert.Equal(Tables.GiftWeek.Take(2), Paid(Reasons.DailyGift));
    }

    [Fact]
    public void A_gift_for_coming_back_that_is_doubled_after_midnight_does_not_cost_the_next()
    {
        NextDay();
        _player.Emit("sendRules");
        _player.Emit("collectWelcomeBackReward");
        NextDay();
        _player.Emit("collectWelcomeBackReward");
        _player.Emit("collectWelcomeBackReward");
        Assert.Equal(2, Paid(Reasons.WelcomeBack).Count());

        _player.Emit("sendRules");
        Assert.NotEmpty(_player.Last("rulesSent")["welcomeBackReward"].Items);
    }

    [Fact]
    public void Opening_again_deals_the_same_cards_and_only_one_of_those_is_paid_also_after_a_restart()
    {
        _player.Emit("openMegicPic");
        _player.Emit("openMegicPic");
        // Sorted by their JSON, because both deals must hold the same cards but need not show them
        // in the same order.
        var deals = _player.All("magicPicOpened").Select(deal => deal["magicPic"].Items.Select(card => card.Json).Order()).ToList();
        Assert.Equal(deals[0], deals[1]);
        var (kind, amount) = _player.Last("magicPicOpened")["magicPic"][0].Members.Single();
        World.Restart();
        _player.Connect();

        // The million was never dealt and the third try repeats the second, so one row is
        // expected. Kind and amount were read before the restart, which the deal has to outlive.
        foreach (long quantity in new[] { 1_000_000, amount.Long!.Value, amount.Long.Value })
            _player.Emit("chooseMagicPic", $$"""{"magicPicName":"{{kind}}","magicPicQuantity":{{quantity}}}""");
        _player.Emit("openMegicPic");

        Assert.Equal([new(kind, amount.Long.Value)], Paid(Reasons.MagicPick));
        Assert.Single(_player.All("openMegicPicError"));
    }

    [Fact]
    public void A_collect_that_is_repeated_every_three_seconds_pays_one_video()
    {
        _player.Emit("sendVideoReward");
        // The claims fall at 0, 3, 6, 9 and 12 seconds. All five are answered, yet only
        // DailyVideos[0] is booked.
        for (int repeat = 0; repeat < 5; repeat++)
        {
            _player.Emit("collectVideoReward");
            World.Pass(3);
        }

        Assert.Equal([Tables.DailyVideos[0]], Paid(Reasons.DailyVideo));
        Assert.Equal(5, _player.All("videoRewardCollected").Count);
        Assert.Equal(_player.Account.Coins, _player.Last("profileSent")["assets"]["coins"].Long);
    }

    /// <summary>A client of another make asks until it is answered. After a reconnect that is no longer within moments of the first time.</summary>
    [Fact]
    public void The_answer_for_the_last_video_comes_again_however_late_the_repeat_is()
    {
        _player.Emit("sendVideoReward");
        // With a minute between them the claims count as separate videos until the list is used
        // up. The two beyond it are answered but not paid.
        for (int repeat = 0; repeat < Tables.DailyVideos.Count + 2; repeat++)
        {
            _player.Emit("collectVideoReward");
            World.Pass(60);
        }

        Assert.Equal(Tables.DailyVideos, Paid(Reasons.DailyVideo));
        Assert.Equal(Tables.DailyVideos.Count + 2, _player.All("videoRewardCollected").Count);
        Assert.Equal(_player.Account.Coins, _player.Last("profileSent")["assets"]["coins"].Long);
    }

    void NextDay() => World.Server.Calendar.Advance(TimeSpan.FromDays(1));

    IEnumerable<Reward> Paid(string reason) =>
        World.Server.Ledger.RowsOf(_player.Account).Where(row => row.Reason == reason).Select(row => row.Change);
}
