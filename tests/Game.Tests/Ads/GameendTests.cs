/*
 * Checks the offers that follow a finished game: a plain claim, a wheel, a meter and a reel, and
 * the bonus keys behind them. Most tests start from AtOffer, which plays a game to its end and
 * waits for the offer; they then tap through simulated ads and compare what the screen shows with
 * what the server's ledger has booked. The rest call the wheel's arithmetic, the header and the
 * short time format directly, without a game.
 */
using Avalonia.Input;
using Rules;
using Server;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class GameendTests
{
    [AvaloniaTheory]
    [InlineData("variantB", "Spin", 1)]
    [InlineData("variantB", "Spin", 2)]
    [InlineData("variantB", "Spin", 3)]
    [InlineData("variantC", "Stop", 1)]
    [InlineData("variantC", "Stop", 4)]
    [InlineData("variantD", "Spin", 1)]
    [InlineData("variantD", "Spin", 2)]
    [InlineData("variantD", "Spin", 3)]
    public void A_game_of_chance_pays_what_it_shows_and_a_second_ad_pays_it_again(string variant, string key, int seed)
    {
        using var game = AtOffer(variant, seed);
        // The wait differs with the seed, so the moving meter is stopped at different places:
        // after .2 s for seed 1 and .8 s for seed 4.
        game.Pass(seed * .2);
        long coinsBefore = State.ownPurse.shown(Rewarditem.coins);
        game.TapForAd(key);
        var view = game.Find<GameendofferView>();
        double played = game.PassUntil(() => view.confetti.IsVisible);
        Assert.True(played > (variant == "variantC" ? 1 : 3), $"The toy was seen for {played} s.");

        // The expected prize is read off the toy where it came to rest, not foretold from the
        // seed. The reel's position can run past the end of its table and is wrapped round.
        var row = variant switch
        {
            "variantB" => Tables.WheelPrizes[game.Find<Kit.Wheel>().Field],
            "variantC" => Tables.MeterPrizes[game.Find<Kit.Meter>().Field],
            _ => Tables.ReelPrizes[(int)game.Find<Kit.Reel>().Position % Tables.ReelPrizes.Count],
        };
        var shown = new Rewarditem(row.Name, (int)row.Quantity);
        Assert.Equal([shown], game.Paid(Reasons.AdAfterGame));
        // The prize is already in the ledger by now, but the purse on the screen must still show
        // the old number of coins.
        Assert.Equal(coinsBefore, State.ownPurse.shown(Rewarditem.coins));

        // Pins the moment at which Double appears: not yet 1.9 s after the confetti, but within
        // one more second.
        game.Pass(1.9);
        Assert.False(game.CanTap("Double"));
        game.PassUntil(() => game.CanTap("Double"), atMost: 1);
        game.TapForAd("Double");
        game.PassUntil(() => game.CanTap("Play again"));
        // The second ad books the same prize as a second row and does not change the first.
        Assert.Equal([shown, shown], game.Paid(Reasons.AdAfterGame));
        game.AssertPurseIsLedger();
    }

    [Fact]
    public void The_wheel_only_slows_down_rests_clear_of_a_spoke_and_favours_no_field()
    {
        var chance = new Random(1);
        var spins = Enumerable.Range(0, 4000).Select(_ => Wheelspin.tapToSpin(from: 10, chance)).ToList();

        Assert.All(spins, spin =>
        {
            Assert.InRange(spin.seconds, 2, 4);
            // Eight fields of 45 degrees each. A wheel that rests at 100 degrees is in field 2, as
            // 100 / 45 is 2 and a bit, and lies 10 degrees into it, just inside the margin checked
            // next.
            Assert.Equal(spin.sector, (int)(spin.rest / 45) % 8);
            Assert.InRange(spin.rest % 45, 9.9, 35.1);
            // The first tenth of the spin must turn the wheel more than ten times as far as the
            // last tenth.
            Assert.True(spin.angleAt(.1) - spin.angleAt(0) > 10 * (spin.angleAt(1) - spin.angleAt(.9)));
        });
        // 4,000 spins over 8 fields make 500 each on average, and 80 either way is allowed. The
        // fixed seed makes the counts the same on each run.
        Assert.All(Enumerable.Range(0, 8), field => Assert.InRange(spins.Count(spin => spin.sector == field), 420, 580));
    }

    [AvaloniaFact]
    public void The_meter_stops_at_the_press_and_stays_there_through_a_skipped_ad()
    {
        using var game = AtOffer("variantC");
        var meter = game.Find<Kit.Meter>();
        // Waiting for field 3 makes the prize known beforehand: it is the 500 coins expected at
        // the end.
        game.PassUntil(() => meter.Field == 3);
        double pressedAt = meter.Value;

        game.TapForAd("Stop", Adoutcome.skipped);
        // After the skipped ad the key reads Claim instead of Stop, because the meter has been
        // stopped already and only the ad is still owed.
        game.TapForAd("Claim");

        Assert.Equal(pressedAt, meter.Value);
        Assert.Equal([new("coins", 500)], game.Paid(Reasons.AdAfterGame));
    }

    [AvaloniaFact]
    public void A_double_that_fails_leaves_the_single_claim()
    {
        using var game = AtOffer("variantA");
        game.TapForAd("Claim");
        game.PassUntil(() => game.CanTap("Double"));
        game.TapForAd("Double", Adoutcome.failed);
        // A plain tap with no ad, since the ad for the single prize has been watched. The server
        // must then have received one claim in all, for the single amount.
        game.Tap("Claim");
        game.Pass(3);

        var claim = Assert.Single(game.World.Wire.Received("collectVideoRewardAfterGameEnd"));
        Assert.Equal("""[{"name":"coins","quantity":250},{"name":"diamonds","quantity":1}]""", claim.Json);
        game.AssertPurseIsLedger();
    }

    [AvaloniaFact]
    public void A_prize_is_paid_though_the_program_ends_offline_before_the_wheel_has_turned()
    {
        using var game = AtOffer("variantB");
        // The line goes down before the tap, so the claim cannot get through before the program is
        // killed. It has to outlive the program and be sent by the next run, once the wire is
        // mended, and be booked just once.
        game.World.Wire.IsOffline = true;
        game.Tap("Spin");
        game.Pass(5.5);
        game.Kill();
        game.World.Restart();
        game.World.Wire.Mend();
        game.GoHome().Pass(2);

        Assert.Single(game.Paid(Reasons.AdAfterGame));
        game.AssertPurseIsLedger();
    }

    [AvaloniaFact]
    public void No_thanks_comes_after_two_seconds_and_a_second_result_brings_no_second_offer()
    {
        using var game = new Testgame().GoHomeWithAds().SitDown(players: 4).Finish();
        // Escape must not bring the refusal early; it can be tapped only when two seconds have
        // passed.
        game.Press(PhysicalKey.Escape);
        Assert.False(game.CanTap("No thanks"));
        game.Pass(2);
        game.TapEach("No thanks");

        // The result is announced once more after the offer was refused. The player must stay at
        // the Play again key, and no claim may have gone out.
        game.Announce([0, 1, 2, 3], [50, 35, 15, 0]).Pass(2);

        Assert.True(game.CanTap("Play again"));
        Assert.Empty(game.World.Wire.Received("collectVideoRewardAfterGameEnd"));
    }

    /// <summary>
    /// In the first table only the coins may be paid, wherever the wheel stops, so the castles must
    /// not take up a field. The other two yield no prize for the wheel, and so no offer.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("""[{"name":"coins","quantity":250},{"name":"castles","quantity":1}]""", true)]
    [InlineData("""{"varientA":[],"varientB":[{"name":"coins","quantity":250}]}""", false)]
    [InlineData("7", false)]
    public void A_short_table_fills_the_wheel_and_an_empty_one_makes_no_offer(string tables, bool isOffered)
    {
        using var game = new Testgame().GoHomeWithAds();
        // The same message comes a second time without a body. What the first one said must still
        // hold.
        game.Hear("abTestingRewardSent", $$"""{"abTestingAfterGameEnd":{{tables}}}""").Hear("abTestingRewardSent");
        game.SitDown().Finish();

        Assert.Equal(isOffered, game.Sees("Spin"));
        if (isOffered)
            game.TapForAd("Spin");
        Assert.Equal(isOffered ? [new("coins", 250)] : [], game.Paid(Reasons.AdAfterGame));
    }

    [Theory]
    [InlineData(2, 2, "You Lose")]
    [InlineData(3, 2, "You Won")]
    [InlineData(3, 3, "You Lose")]
    [InlineData(4, 2, "You Won")]
    [InlineData(4, 3, "Game Ended")]
    [InlineData(4, 4, "You Lose")]
    public void The_header_follows_the_place(int players, int place, string header)
    {
        // Seat 0 comes first, seat 1 second and so on, so the place asked for belongs to the seat
        // one lower: place 3 of 4 is seat 2.
        var result = new Gameresult([.. Enumerable.Range(0, players).Select(seat => new Placing(seat, seat + 1, 0, 0))], null, null);
        Assert.Equal(header, Gameendadsmanager.headerOf(result, ownSeat: place - 1));
    }

    /// <summary>
    /// Less than a minute gives an empty text. 93,600 s are 26 hours, written as one day and two
    /// hours.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(59, "")]
    [InlineData(60, "1 min")]
    [InlineData(3660, "1 hr")]
    [InlineData(5400, "1 hr: 30 mins")]
    [InlineData(7200, "2 hrs")]
    [InlineData(93600, "1 Day: 2 hrs")]
    [InlineData(172800, "2 Days")]
    public void Times_are_written_short(int seconds, string text) =>
        Assert.Equal(text, Shortduration.CalculateRemainingBoosterTime(seconds));

    [AvaloniaFact]
    public void Bonuses_and_extra_rewards_are_counted_apart_and_come_anew_with_the_next_game()
    {
        using var game = AtOffer("variantB");
        game.TapEach("No thanks");
        Take("Extra reward");
        Take("Bonus gems");
        Take("Extra reward");
        game.TapForAd("Bonus coins");
        game.TapForAd("Double");
        game.PassUntil(() => game.CanTap("Extra reward"));
        game.TapEach("Extra reward");

        Assert.True(game.Sees("Ad Not Available"));
        Assert.False(game.CanTap("Bonus gems") || game.CanTap("Bonus coins"));
        // In order: the first extra reward of 50, one gem, the second extra reward of 100, then
        // the bonus of 150 coins and its double. The third try at an extra reward adds nothing, so
        // the one gem taken after the next game makes six rows.
        Assert.Equal([50, 1, 100, 150, 150], game.Paid(Reasons.AdAfterGame).Select(item => item.quantity));
        Assert.Equal(["offer_1_ad_gamend_double", "offer_1_ad_gamend_claim"], game.Tracked().Where(name => name.StartsWith("offer_1")));
        game.AssertPurseIsLedger();

        game.TapEach("Home");
        game.SitDown(Mode.Classic, players: 4, isTeam: true).Finish().Pass(2);
        game.TapEach("No thanks");
        Take("Bonus gems");
        Assert.Equal(6, game.Paid(Reasons.AdAfterGame).Count);

        // Goes through one whole reward and waits until the keys are back, so that calls can
        // follow each other. Bonus coins are not taken this way because they are doubled instead
        // of claimed.
        void Take(string key)
        {
            game.TapForAd(key);
            game.Tap("Claim");
            game.PassUntil(() => game.CanTap("Extra reward"));
        }
    }

    /// <summary>
    /// The two seconds let the offer open after the result. The caller disposes the game.
    /// </summary>
    static Testgame AtOffer(string variant, int seed = 1)
    {
        var game = new Testgame(seed).GoHomeWithAds(end: variant).SitDown().Finish();
        game.Pass(2);
        return game;
    }
}
