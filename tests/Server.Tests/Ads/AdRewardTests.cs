/*
 * Checks what the server pays for watched ads: after a game, in the lobby, on the ladder and on
 * the card. Each test brings one person into the right state with Start or Win and then sends
 * claims. Claim measures the wallet before and after, so a refused claim shows as 0.
 */
using Rules;

namespace Server.Tests;

public sealed class AdRewardTests : WorldTests
{
    const string AfterGame = "collectVideoRewardAfterGameEnd";
    const string Card = "collectRewardedInterstitialAdReward";
    const string Ladder = "collectVideoRewardGameToLobby";

    readonly ScriptedPlayer _person;

    public AdRewardTests() => _person = World.Join();

    [Fact]
    public void A_game_has_one_offer_whose_second_ad_pays_only_what_the_first_has_won()
    {
        Assert.Equal(0, Claim(AfterGame, 1000));
        Win();
        World.Restart();
        _person.Connect();

        // 9999 is refused without using up the offer. The first 250 is paid, then 1000 fails
        // because it is not what the first ad won, the second 250 is paid, and a third finds
        // nothing left.
        Assert.Equal([0, 250, 0, 250, 0], [.. new[] { 9999, 250, 1000, 250, 250 }.Select(coins => Claim(AfterGame, coins))]);
    }

    [Fact]
    public void Who_leaves_gets_the_offers_of_the_lobby_and_none_of_the_result()
    {
        Start();
        _person.Emit("leaveBoard");

        Assert.Equal(0, Claim(AfterGame, 150));
        // The same event with sendProfile set pays the leaver twice and then no more.
        Assert.Equal([250, 250, 0], [.. Enumerable.Range(0, 3).Select(_ => Claim(AfterGame, 250, sendProfile: true))]);
    }

    [Fact]
    public void Points_are_paid_only_to_loyal_players()
    {
        Win();
        _person.Emit(AfterGame, """{"name":"nuzoPoints","quantity":5}""");
        _person.Emit(AfterGame, """[{"name":"nuzoPoints","quantity":10}]""");
        Assert.Equal(0, _person.Account.Points);

        // A fresh win provides a new offer for the second half. The points come once as an object
        // and once in an array, and both shapes count: 5 + 10 = 15.
        Win();
        World.Server.Feature<AdRewards>().EarnsPoints = _ => true;
        _person.Emit(AfterGame, """{"name":"nuzoPoints","quantity":5}""");
        _person.Emit(AfterGame, """[{"name":"nuzoPoints","quantity":10}]""");
        Assert.Equal(15, _person.Account.Points);
    }

    [Fact]
    public void A_claim_that_comes_again_after_a_restart_is_not_taken_for_the_double()
    {
        Win();
        long before = _person.Account.Coins;
        // This is a raw Socket.IO event: 42 opens it and the number after it is the
        // acknowledgement id. Sending the frame by hand lets the test repeat an id, which is how a
        // repeated claim differs from the second ad.
        void Send(int number) => _person.SendFrame($$"""42{{number}}["{{AfterGame}}","{\"name\":\"coins\",\"quantity\":150}"]""");

        Send(123_456_789);
        World.Restart();
        _person.Connect();
        Send(123_456_789);
        Assert.Equal(150, _person.Account.Coins - before);

        Send(987_654_321);
        Assert.Equal(300, _person.Account.Coins - before);
    }

    [Fact]
    public void The_ladder_is_climbed_in_order_and_anew_after_each_sign_in()
    {
        long[] Climb(params int[] rungs) => [.. rungs.Select(coins => Claim(Ladder, coins, sendProfile: true))];

        // 400 is refused before its turn and the repeated 100 and 400 pay nothing, while 100, 200
        // and 400 pay in that order.
        Assert.Equal([0, 100, 0, 200, 400, 0], Climb(400, 100, 100, 200, 400, 400));
        // Refused claims are answered with a profile too, hence six for six.
        Assert.Equal(6, _person.All("profileSent").Count);
        _person.Emit("sendRules");
        Assert.Equal([100], Climb(100));
        _person.Emit("sendRules");
        // The climb broken off at 100 goes on with 200 and 400 after another sendRules, and then
        // 100 pays once more.
        Assert.Equal([200, 400, 100], Climb(200, 400, 100));
    }

    [Fact]
    public void The_card_pays_for_the_time_that_a_game_has_lasted_however_late_the_claims_come()
    {
        Assert.Equal(0, Claim(Card, 100));
        Start();
        _person.Emit("leaveBoard");
        World.Pass(3600);
        _person.Connect();

        // The hour after leaving adds nothing: three claims are paid and the fourth is not.
        Assert.Equal([100, 100, 100, 0], [.. Enumerable.Range(0, 4).Select(_ => Claim(Card, 100))]);
    }

    [Fact]
    public void Within_a_week_a_player_meets_every_variant_unless_the_operator_has_fixed_one()
    {
        var schedule = World.Server.Feature<AdSchedule>();
        // The list is filled at once, because each element moves the calendar on by a day; a lazy
        // query would move it again whenever it was read.
        List<(string? Start, string? End)> Week() => [.. Enumerable.Range(0, 7).Select(_ =>
        {
            World.Server.Calendar.Advance(TimeSpan.FromDays(1));
            return (schedule.StartVariant, schedule.EndVariant);
        })];

        var week = Week();
        Assert.Equal((4, 4), (week.DistinctBy(day => day.Start).Count(), week.DistinctBy(day => day.End).Count()));
        schedule.EndVariant = "variantD";
        Assert.All(Week(), day => Assert.Equal("variantD", day.End));
    }

    long Claim(string name, int coins, bool sendProfile = false)
    {
        long before = _person.Account.Coins;
        var claim = Reward.Coins(coins).ToJson();
        claim["sendProfile"] = sendProfile;
        _person.Emit(name, claim);
        return _person.Account.Coins - before;
    }

    /// <summary>Returns the opponent.</summary>
    ScriptedPlayer Start()
    {
        var other = World.Join();
        var board = World.Server.Boards.Open(new BoardTerms(Mode.Classic, 500, 2, false));
        board.Seat(_person.Account);
        board.Seat(other.Account);
        board.Start();
        World.Pass(7);
        return other;
    }

    /// <summary>
    /// The opponent's leaving makes the person the winner; the five seconds let the game end before
    /// a claim is sent.
    /// </summary>
    void Win()
    {
        Start().Emit("leaveBoard");
        World.Pass(5);
    }
}
