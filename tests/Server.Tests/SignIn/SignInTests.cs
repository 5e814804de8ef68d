/*
 * Drives sign-in by device id in a scripted world: a token is asked for over HTTP at
 * /users/createToken, then a player connects, emits requests and is judged by what was heard.
 * World comes from the base class and holds the server; its data outlive World.Restart, so checks
 * after a restart read what was stored. AskForToken posts without connecting, which gives a test
 * the answer of a client that got no further.
 */
namespace Server.Tests;

public sealed class SignInTests : WorldTests
{
    [Fact]
    public void A_device_finds_its_account_and_its_coins_again_after_a_restart()
    {
        var player = World.Join("phone");
        World.Server.Wallets.Book(player.Account, Reasons.Bet, take: [Reward.Coins(500)]);

        World.Restart();
        player.Connect();
        player.Emit("loadLobby");

        // A new account starts with 25,000 coins and the bet took 500, so 24,500 shows that the
        // booking outlived the restart.
        Assert.Equal(24_500, player.Last("profileSent")["assets"]["coins"].Long);
        Assert.Equal(player.Id, World.Join("phone").Id);
        Assert.NotEqual(player.Id, World.Join("tablet").Id);
    }

    /// <summary>
    /// The first request gets its token but never connects, so the next one from the same device
    /// must announce the gift again. World.Join does connect, after which the third answer has no
    /// rewards. A balance of 25,000 and not 50,000 shows that the repeated announcement paid
    /// nothing more.
    /// </summary>
    [Fact]
    public void The_gift_is_paid_once_and_announced_until_the_player_has_got_through()
    {
        var lost = AskForToken("""{"deviceId":"scripted-device-phone","referralId":""}""");
        var player = World.Join("phone");
        var later = World.Join("phone");

        Assert.Matches("^Guest[0-9]+$", lost["username"].Text);
        Assert.Equal(GetJson("/buildInfo.json")["signupRewards"]["guest"].Json, player.TokenAnswer["rewards"].Json);
        Assert.False(later.TokenAnswer.Has("rewards"));
        Assert.Equal((25_000, 50), (later.Account.Coins, later.Account.Diamonds));
        Assert.False(later.Account.IsMember(World.Server.Now));
    }

    [Theory]
    [InlineData("")]
    [InlineData("not json %")]
    [InlineData("[]")]
    [InlineData("""{"deviceId":" "}""")]
    [InlineData("""{"deviceId":{"$ne":null}}""")]
    [InlineData("""{"deviceId":"1"}""")]
    [InlineData("""{"deviceId":"00000000-0000-0000-0000-000000000000"}""")]
    [InlineData("""{"fbId":"77","fbName":"Sam"}""")]
    public void A_request_without_a_sound_device_id_opens_nothing(string body) =>
        Assert.Equal(400, Post("/users/createToken", Uri.EscapeDataString(body)).Status);

    [Fact]
    public void A_request_of_countless_tiny_values_is_not_read()
    {
        // Half a million zeros with commas between them make 999,999 characters. The device id is
        // sound and the JSON well formed, so only the amount can cause the 400.
        string values = string.Join(',', new int[500_000]);

        Assert.Equal(400, Post("/users/createToken", $$"""{"deviceId":"scripted-device-phone","more":[{{values}}]}""").Status);
    }

    [Fact]
    public void Neither_a_social_id_nor_sql_opens_the_account_of_another()
    {
        var first = AskForToken("""{"deviceId":"scripted-device-phone","fbId":"77"}""");
        var second = AskForToken("""{"deviceId":"any device' OR '1'='1","fbId":"77"}""");

        Assert.NotEqual(first.NeedText("id"), second.NeedText("id"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("guessed")]
    public void An_unknown_token_is_rejected_and_its_events_do_nothing(string token)
    {
        var player = World.Join();
        player.Disconnect();
        player.Forget();
        player.Token = token;

        player.Connect();
        // Sent although the token is no good: had the server acted on the frame, the account would
        // be missing at the last check.
        player.SendFrame("""421["deleteAccount","{}"]""");
        World.Pass(6);

        Assert.Equal("tokenRejected", Assert.Single(player.Link.Delivered, message => message.Way == Way.ToClient).Name);
        Assert.False(player.Link.IsOpen);
        Assert.NotNull(World.Server.Accounts.Find(player.Id));
    }

    [Theory]
    [InlineData("deleteAccount", 1)]
    [InlineData("deleteUserInformation", 0)]
    public void A_deleted_account_stays_gone_and_its_device_begins_anew(string request, int answers)
    {
        var player = World.Join("phone");
        var account = player.Account;
        List<string> told = [];
        World.Server.Accounts.Deleting += leaving => told.Add(leaving.Id);

        player.Emit(request);
        player.Emit("loadLobby");
        // The test still holds the old account object. Saving it after the deletion must not write
        // it back, or the token would open it again after the restart.
        World.Server.Accounts.Save(account);
        World.Restart();
        player.Connect();

        Assert.Equal([player.Id], told);
        Assert.Equal(answers, player.All("accountDeleted").Count);
        Assert.Empty(player.All("profileSent"));
        Assert.Equal("tokenRejected", player.Heard[^1].Name);
        Assert.Null(World.Server.Accounts.Find(player.Id));
        Assert.NotEqual(player.Id, World.Join("phone").Id);
    }

    Payload AskForToken(string json) => Payload.Parse(Post("/users/createToken", Uri.EscapeDataString(json)).Body);
}
