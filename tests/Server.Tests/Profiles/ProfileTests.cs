/*
 * Plays a client against a test world: a test emits a request as a joined player and reads the
 * last or all answers of one name. Account changes go straight to the server's wallets, commands
 * and boards, without a message from a client. The profile tests share one list of keys, which
 * every card must hold and the own profile extends.
 */
namespace Server.Tests;

public sealed class ProfileTests : WorldTests
{
    /// <summary>
    /// Paths parted by spaces, with a dot for each step down. Each piece but the last ends in a
    /// space, or two keys would run together where the pieces join.
    /// </summary>
    const string CardKeys = "id name gender countryId assets.coins assets.diamonds assets.xps assets.chests assets.xpBoosters "
        + "stats.gamePlayed stats.gameWon stats.twoPlayerWon stats.fourPlayerWon stats.privateWon stats.teamWon stats.tournamentWon "
        + "stats.pawnKilled stats.winRate stats.winStreak stats.level.number stats.level.name";

    [Theory]
    [InlineData("", true)]
    [InlineData("assets stats", false)]
    [InlineData("FB.id assets friends", true)]
    public void The_own_profile_never_lacks_a_key_whose_absence_means_something(string fields, bool hasFriends)
    {
        var player = World.Join();
        World.MakeMember(player.Account);

        player.Emit("sendProfile", $$"""{"id":"{{player.Id}}","fields":"{{fields}}"}""");

        var profile = player.Last("profileSent");
        // These keys must come whatever fields were asked for. Only the friends depend on the
        // fields: asking for assets and stats alone leaves them out.
        AssertHas(profile, $"{CardKeys} timeBasedAssets.Membership stats.badges dice boardSkin assets.dices assets.boardSkins");
        Assert.Equal(hasFriends, profile.Has("friends"));
        Assert.DoesNotContain(["FB", "apple", "dailyReward", "dailyMembershipReward", "ramadanRankReward"], profile.Has);
    }

    [Fact]
    public void Another_player_is_shown_as_a_card_and_an_unknown_one_as_a_message()
    {
        var (player, other) = (World.Join(), World.Join());
        // The order matters, since the cards are compared with this list one by one. The unknown
        // id is added only for the sending, so a card for it would make the lists differ in
        // length.
        string[] ids = [other.Id, .. World.Server.Residents.All.Select(resident => resident.Id)];

        foreach (string id in ids.Append("nobody"))
            player.Emit("sendProfile", $$"""{"id":"{{id}}","fields":""}""");

        var cards = player.All("profileSent");
        Assert.Equal(ids, cards.Select(card => card["id"].Text));
        Assert.All(cards, card => AssertHas(card, CardKeys));
        Assert.DoesNotContain(cards, card => card.Has("friends") || card["assets"].Has("dices"));
        Assert.Distinct(cards.Select(card => card["name"].Text));
        AssertHas(player.Last("errorMessageSent"), "message isButtonVisible isPanelVisible");
        Assert.Empty(other.All("profileSent"));
    }

    [Fact]
    public void Times_add_up_run_down_and_leave_the_profile_when_they_are_over()
    {
        var player = World.Join();
        var booster = Reward.XpBooster(TimeSpan.FromSeconds(30));
        // Two bookings of 30 seconds make 60, and 20 seconds later 40 are left. The membership of
        // 10 seconds is over by then, so its entry must be gone and not stand at zero.
        World.Server.Wallets.Book(player.Account, Reasons.Operator, give: [booster]);
        World.Server.Wallets.Book(player.Account, Reasons.Operator, give: [booster]);
        World.Server.Commands.SetMembership(player.Account, TimeSpan.FromSeconds(10));

        World.Pass(20);
        player.Emit("loadLobby");

        Assert.Equal(40, player.Last("profileSent")["timeBasedRewards"]["xpBooster"].Int);
        Assert.Empty(player.Last("profileSent")["timeBasedAssets"].Members);
    }

    /// <summary>
    /// Coins are the sum over all levels so far: level 1 pays 250 and level 2 another 500, which
    /// makes 750 at 30 runs.
    /// </summary>
    [Theory]
    [InlineData(9, 0, 0, 1)]
    [InlineData(10, 1, 250, 1)]
    [InlineData(29, 1, 250, 1)]
    [InlineData(30, 2, 750, 1)]
    [InlineData(150, 5, 3_750, 2)]
    public void Every_level_reached_pays_once_and_is_kept(int xp, int level, int coins, int dice)
    {
        var player = World.Join();
        long before = player.Account.Coins;

        // Stopping one run short makes the last step a single run. From 28 to 29 no level is
        // crossed, so nothing more may be paid; from 29 to 30 one is. The restart then shows that
        // the result was stored and is not paid again.
        World.Set(player.Account, Reward.Xp(xp - 1));
        World.Set(player.Account, Reward.Xp(xp));
        World.Restart();

        Assert.Equal((level, coins, dice), (player.Account.Level, player.Account.Coins - before, player.Account.OwnedDice.Count));
    }

    [Fact]
    public void Every_twentieth_capture_brings_a_chest()
    {
        var account = World.Join().Account;
        List<int> chests = [];

        // The totals are 19, 20, 39 and 61. The last step passes both 40 and 60, so it must bring
        // two chests at once.
        foreach (int captures in (int[])[19, 1, 19, 22])
        {
            World.Server.Boards.CountCaptures(account, captures);
            chests.Add(account.Chests);
        }

        Assert.Equal([0, 1, 1, 3], chests);
    }

    [Theory]
    [InlineData("sendVideoReward", "videoRewardSent", "videoReward")]
    [InlineData("sendReferrals", "referralsSent", "referrals referralEarnings minDiamonds maxDiamonds claimedReferralCount referralCount")]
    [InlineData("sendInAppDetail", "inAppDetailSent", "inAppDetail")]
    public void What_the_lobby_asks_at_its_start_is_answered(string request, string answer, string keys)
    {
        var player = World.Join();

        player.Emit(request);

        AssertHas(player.Last(answer), keys);
    }
}
