/*
 * Checks the points of the loyalty program and the way they are turned into cash: who wins or
 * loses points, what an invitation brings, how an email address is proved, and how a withdrawal is
 * decided. Players act by emitting the events a client would send, and the tests read the answers
 * and the account. To withdraw, a player joins the program, submits a form, asks for a code and
 * sends it back, and only then orders a package; LoyalPlayer, Form and Verify cover these steps in
 * that order.
 */
using System.Text.Json.Nodes;
using Rules;

namespace Server.Tests;

public sealed class CashTests : WorldTests
{
    const string Smallest = """{"id":"cash-100"}""";

    internal static JsonObject Form(string bank = "Terrace Bank", string email = "layla@example.test") =>
        new() { ["title"] = "Layla", ["accountNumber"] = "12345", ["bank"] = bank, ["email"] = email };

    /// <summary>
    /// The code is the last line of the newest message, so it has to be asked for before this is
    /// called. A message without text gives a null code.
    /// </summary>
    internal static JsonObject MailedCode(ScriptedPlayer player) =>
        new() { ["code"] = player.All("nuzoDashBoardMessage").LastOrDefault()["message"].Text?.Split('\n')[^1] };

    /// <summary>
    /// The first row is the one that pays; each of the others changes a single condition: one
    /// second less, a private game, or a winner outside the program.
    /// </summary>
    [Theory]
    [InlineData(true, false, 60, 100)]
    [InlineData(true, false, 59, 0)]
    [InlineData(true, true, 60, 0)]
    [InlineData(false, false, 60, 0)]
    public void Only_a_loyal_player_wins_points_and_only_in_a_public_game_that_was_long_enough(bool joins, bool isPrivate, int seconds, int won)
    {
        var (winner, leaver) = (World.Join(), LoyalPlayer());
        if (joins)
            winner.Emit("joinNuzoProgram");
        // Read after joining, so that points given for joining are not taken for winnings.
        long before = winner.Account.Points;
        var board = World.Server.Boards.Open(new(Mode.Classic, Bet: 0, SeatCount: 2, IsPrivate: isPrivate));
        board.Seat(winner.Account);
        var leaving = board.Seat(leaver.Account);
        board.Start();
        World.Server.Calendar.Advance(TimeSpan.FromSeconds(seconds));

        board.Leave(leaving);
        World.Pass(5);

        Assert.Equal(before + won, winner.Account.Points);
        Assert.Equal(won, winner.Last("gameEnded")["nuzoPoints"]["first"].Int);
        // Leaving costs the loyal leaver 20 points in a public game and 10 in a private one, even
        // where the winner gets nothing.
        Assert.Equal(Tables.WelcomePoints - (isPrivate ? 10 : 20), leaver.Account.Points);
    }

    /// <summary>Clients explain a place without points by the time that they are told.</summary>
    [Fact]
    public void A_game_that_was_too_short_for_points_is_told_to_have_been_too_short()
    {
        var (winner, leaver) = (LoyalPlayer(), World.Join());
        var board = World.Server.Boards.Open(new(Mode.Classic, Bet: 0, SeatCount: 2));
        board.Seat(winner.Account);
        var leaving = board.Seat(leaver.Account);
        board.Start();
        // Half a second below the limit is told as a whole second less, since gameTime is rounded
        // down: with a limit of 60, 59.5 becomes 59. Rounded up, it would contradict the missing
        // points.
        World.Server.Calendar.Advance(TimeSpan.FromSeconds(Tables.ShortestGameForPoints - 0.5));

        board.Leave(leaving);
        World.Pass(5);

        var result = winner.Last("gameEnded");
        Assert.Equal((0, Tables.ShortestGameForPoints - 1), (result["nuzoPoints"]["first"].Int, result["gameTime"].Int));
    }

    [Theory]
    [InlineData(true, Tables.ReferralPoints)]
    [InlineData(false, 0)]
    public void A_loyal_players_invitation_brings_both_sides_the_promised_points_once(bool isLoyal, int points)
    {
        var referrer = isLoyal ? LoyalPlayer() : World.Join();
        long before = referrer.Account.Points;
        var friend = World.Join("new", referralId: referrer.Id);
        // This second invited player wins no game, and the referrer ends with the points for one
        // friend only.
        World.Join("new", referralId: referrer.Id);
        World.WinByDefault(friend.Account);
        World.Pass(10);

        referrer.Emit("collectReferralReward");

        var named = friend.TokenAnswer["referralRewards"].Items.Where(item => item["name"].Text == Reward.PointsName);
        // The sum over no items is 0, which is what the row without a loyal referrer expects.
        Assert.Equal(points, named.Sum(item => item["quantity"].Int));
        Assert.Equal(points, friend.Account.Points);
        Assert.Equal(before + points, referrer.Account.Points);
    }

    [Fact]
    public void Only_what_is_left_of_bought_coins_is_frozen()
    {
        var player = World.Join();
        World.Server.Answer(StoreTests.Receipt(World, player.Token, player.Id, "coins.50k", "1"));
        // The balance falls to 20,000, so no more than that can be left of the 50,000 bought. The
        // rise to 90,000 does not restore the bought part: 20,000 are frozen and 70,000 stay free.
        World.Set(player.Account, Reward.Coins(20_000));
        World.Set(player.Account, Reward.Coins(90_000));

        player.Emit("joinNuzoProgram");

        Assert.Equal((70_000, 20_000), (player.Account.Coins, player.Last("nuzoProgramJoined")["purchasedCoins"].Int));
    }

    [Fact]
    public void Wrong_codes_block_even_the_right_one_through_a_restart_and_another_address_must_be_proved_anew()
    {
        var player = LoyalPlayer();
        player.Emit("submitUserAccount", Form());
        player.Emit("verifyEmail");
        for (int tries = 0; tries < EmailCodes.MostWrongCodes; tries++)
            player.Emit("emailVerification", """{"code":"wrong"}""");
        // The right code comes one try too late, after the permitted wrong ones are used up.
        player.Emit("emailVerification", MailedCode(player));
        World.Restart();
        player.Connect();
        player.Emit("verifyEmail");
        Assert.Single(player.All("verifyEmailBlocked"));
        Assert.Empty(player.All("emailVerificationSent"));

        World.Server.Calendar.Advance(TimeSpan.FromMinutes(10));
        Verify(player);
        // The proof belongs to the address, so changing it after Verify closes the way to a
        // withdrawal again.
        player.Emit("submitUserAccount", Form(email: "lina@example.test"));
        player.Emit("purchaseWithDrawPackage", Smallest);
        Assert.Single(player.All("emailVerificationSent"));
        Assert.Empty(player.All("purchaseWithDrawPackageSent"));
    }

    [Fact]
    public void One_withdrawal_is_open_at_a_time_it_outlives_the_server_and_the_operator_can_refuse_it()
    {
        var player = LoyalPlayer();
        player.Emit("submitUserAccount", Form());
        Verify(player);
        player.Emit("purchaseWithDrawPackage", Smallest);
        // Ordered while the first is still open, this one takes no points: 100 are gone, not 200.
        player.Emit("purchaseWithDrawPackage", Smallest);
        Assert.Equal(Tables.WelcomePoints - 100, player.Account.Points);

        World.Restart();
        // The waiting time runs out while the player is away, and the first withdrawal is
        // approved, which makes room for the next.
        World.Pass(Withdrawals.SecondsToDecide);
        player.Connect();
        World.Pass(1);
        player.Emit("purchaseWithDrawPackage", Smallest);
        new TypedCommands(World.Server).Obey($"cash refuse {player.Account.Username} not today");
        World.Pass(Withdrawals.SecondsToDecide);

        var history = player.Last("withDrawHistorySent")["withDrawHistory"].Items;
        // The newest comes first. An approved row has no reason, hence the space at its end. The
        // refused 100 points were given back, so just the approved 100 are missing.
        Assert.Equal(["rejected not today", "approved "], history.Select(row => $"{row["status"].Text} {row["reason"].Text}"));
        Assert.Equal(Tables.WelcomePoints - 100, player.Account.Points);
    }

    static void Verify(ScriptedPlayer player)
    {
        player.Emit("verifyEmail");
        player.Emit("emailVerification", MailedCode(player));
    }

    /// <summary>
    /// The tests count on such a player having exactly Tables.WelcomePoints at the start.
    /// </summary>
    ScriptedPlayer LoyalPlayer()
    {
        var player = World.Join();
        player.Emit("joinNuzoProgram");
        player.Emit("submitUserAccount", """{"countryId":7,"onlyCountry":true}""");
        return player;
    }
}
