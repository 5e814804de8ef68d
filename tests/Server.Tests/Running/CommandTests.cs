/*
 * Drives the server through the lines an operator types and checks what players, web pages and the
 * database show afterwards. Type hands a line to TypedCommands, lets the world settle and returns
 * the answer, so a test can look at the effects straight away. The tests on reports go in through
 * web calls instead, and one of them builds a second server because the login is an option set at
 * construction.
 */
namespace Server.Tests;

public sealed class CommandTests : WorldTests
{
    [Fact]
    public void Maintenance_sends_everybody_away_and_its_end_lets_them_back()
    {
        var present = World.Join();

        Type("maintenance on Back at nine.");
        // Joins after maintenance has begun and is still authenticated first, so the newcomer must
        // hear the same two messages as the player who was there before.
        var newcomer = World.Join();
        World.Pass(11);

        Assert.Equal((true, "Back at nine."), (GetJson("/buildInfo.json")["maintenance"].Flag, GetJson("/buildInfo.json")["message"].Text));
        Assert.All([present, newcomer], player =>
            Assert.Equal(["tokenAuthenticated", "disconnectClientSocket"], player.Heard.Select(message => message.Name)));
        Assert.Empty(World.Server.Main.Sessions);

        Type("maintenance off");
        present.Connect();

        Assert.False(GetJson("/buildInfo.json")["maintenance"].Flag);
        Assert.Equal("tokenAuthenticated", present.Heard[^1].Name);
    }

    [Fact]
    public void Who_is_back_after_a_short_maintenance_is_not_cut_off_by_it()
    {
        var player = World.Join();

        Type("maintenance on");
        Type("maintenance off");
        player.Connect();
        // Thirty seconds is well past the eleven after which the test above finds no session left,
        // so a cut-off still pending from the short maintenance would show here.
        World.Pass(30);

        Assert.True(player.IsSignedIn && World.Server.Main.IsOnline(player.Id));
    }

    [Fact]
    public void Silence_holds_back_answers_and_handshakes_and_loses_none()
    {
        var player = World.Join();
        // Drops what joining brought, so that Heard holds only what comes after the silence began.
        player.Forget();

        Type("silence on");
        var newcomer = World.Join();
        player.Emit("sendRules");
        player.Emit("loadLobby");
        World.Pass(60);

        // Acknowledgements are looked for in the link's deliveries as well, since the silence has
        // to hold these back along with the named messages.
        Assert.Empty(player.Heard.Concat(newcomer.Heard).Concat(player.Link.Delivered.Where(message => message.IsAck)));

        Type("silence off");

        // The held answers come out in the order of the requests: first the one to sendRules, then
        // the two that follow loadLobby.
        Assert.Equal(["rulesSent", "profileSent", "leagueSent"], player.Heard.Select(message => message.Name));
        Assert.True(newcomer.IsSignedIn);
    }

    [Fact]
    public void A_refused_player_needs_a_new_token_and_keeps_the_account()
    {
        var player = World.Join("phone");

        Type($"refuse {player.Account.Username}");
        Assert.False(player.Link.IsOpen);
        // Connects with the token the player already had, which must now be rejected. Joining
        // again as the same "phone" gets a new one and has to lead to the same account.
        player.Connect();

        Assert.Equal("tokenRejected", player.Heard[^1].Name);
        Assert.Equal(player.Id, World.Join("phone").Id);
    }

    [Theory]
    [InlineData("elsewhere NAME", "multipleConnectionsDetected", "{}")]
    [InlineData("say Good evening", "errorMessageSent", """{"message":"Good evening","isButtonVisible":true,"isPanelVisible":true}""")]
    [InlineData("block Wait", "errorMessageSent", """{"message":"Wait","isButtonVisible":false,"isPanelVisible":true}""")]
    [InlineData("hide", "errorMessageSent", """{"message":"","isButtonVisible":true,"isPanelVisible":false}""")]
    public void A_typed_line_reaches_the_player(string line, string name, string json)
    {
        var player = World.Join();

        // The username is known only once the player has joined, so the test data carries NAME in
        // its place. Lines without it pass unchanged.
        Type(line.Replace("NAME", player.Account.Username));

        Assert.Equal(json, player.Last(name).Json);
    }

    /// <summary>
    /// Membership is shown in seconds: 2 days are 2 * 86,400 = 172,800. With 0 days the value
    /// expected is 1, not 0.
    /// </summary>
    [Theory]
    [InlineData("member NAME 2", "timeBasedAssets", "Membership", "172800")]
    [InlineData("member NAME 0", "timeBasedAssets", "Membership", "1")]
    [InlineData("win NAME 7 chests", "assets", "chests", "7")]
    [InlineData("board NAME event", "boardSkin", null, Catalogue.EventBoard)]
    public void What_a_player_is_given_by_the_name_that_all_see_reaches_them_at_once(string line, string key, string? part, string value)
    {
        var player = World.Join();
        // The name has spaces and a digit in it, so the command must find where the name ends:
        // "win Sam the 2nd 7 chests" gives 7 chests to "Sam the 2nd".
        player.Account.Name = "Sam the 2nd";
        World.Server.Accounts.Save(player.Account);

        Assert.Equal("Done.", Type(line.Replace("NAME", player.Account.Name)));

        var given = player.Last("profileSent")[key];
        // Text values carry quotes in their JSON and numbers don't. Trimming them lets one string
        // comparison serve both.
        Assert.Equal(value, (part is null ? given : given[part]).Json.Trim('"'));
    }

    [Fact]
    public void A_name_that_two_players_share_gives_neither_anything()
    {
        var players = new[] { World.Join(), World.Join() };
        foreach (var player in players)
            player.Account.Name = "Sam";
        World.Server.Accounts.Save(players.Select(player => player.Account));

        string answer = Type("win Sam 7 chests");

        // The answer has to list both usernames, so that whoever typed the line can repeat it with
        // one that is unambiguous.
        Assert.All(players, player => Assert.Contains(player.Account.Username, answer));
        Assert.All(players, player => Assert.Equal(0, player.Account.Chests));
    }

    [Theory]
    [InlineData("maintenance", "maintenance on [MESSAGE]")]
    [InlineData("say", "say MESSAGE")]
    [InlineData("refuse Nobody", "No player is called Nobody.")]
    [InlineData("member Nobody -1", "member NAME DAYS")]
    [InlineData("win Nobody 70000 xp", "up to 65535")]
    [InlineData("version new old", "version LATEST REQUIRED")]
    [InlineData("cash cost much", "cash cost POINTS")]
    [InlineData("wine Nobody 5 xp", "not a command")]
    public void A_line_that_makes_no_sense_is_answered_with_what_would(string line, string help) => Assert.Contains(help, Type(line));

    [Fact]
    public void Versions_theme_and_notice_reach_the_build_information()
    {
        Type("version 1.3 1.2.4");
        Type("theme eid");
        Type("notice Eid Mubarak!");

        var build = GetJson("/deployments/buildInfo");
        Assert.Equal("""{"latest":"1.3","required":"1.2.4"}""", build["buildInfo"]["android"].Json);
        Assert.Equal(("eid", "Eid Mubarak!"), (build["theme"].Text, build["circularMessage"].Text));
    }

    [Fact]
    public void A_report_is_kept_without_its_device_id_and_without_control_characters()
    {
        var added = Post("/analytics/_doc/", """{"eventType":"socketDisconnected","response":"lost\u001b[2J","deviceId":"secret"}""");
        Post($"/analytics/_update/{Payload.Parse(added.Body)["_id"].Text}", """{"doc":{"reconnected":true,"updatedTime":"now"}}""");

        // The escape character is dropped and the printable rest of its sequence stays, hence
        // "lost[2J". The mark "(reconnected)" comes from the update that was posted under the
        // returned id.
        Assert.Matches(@"socketDisconnected +lost\[2J +\(reconnected\)$", Type("reports"));
        Assert.DoesNotContain("secret", World.Server.Database.Query("SELECT report FROM reports", row => row.GetString(0))[0]);
        Assert.Equal(404, Post("/analytics/_update/1", "{}").Status);
    }

    [Theory]
    [InlineData("", 401)]
    [InlineData("Basic Z2FtZTp3cm9uZw==", 401)]
    [InlineData("Basic Z2FtZTpyaWdodA==", 200)]
    public void With_a_login_set_reports_must_bring_it(string authorization, int status)
    {
        // Only this server knows the login. The call is handed to its Answer directly, and World
        // lends nothing but the address.
        using var server = new GameServer(new() { ReportsLogin = "game:right" }, _ => { });

        var report = new WebCall("POST", new(World.Address, "/analytics/_doc/"), """{"eventType":"boardNotJoined"}""", authorization);

        Assert.Equal(status, server.Answer(report).Status);
    }

    [Theory]
    [InlineData("who is online")]
    [InlineData("the offer after a game")]
    [InlineData("lets every sponsor break fail")]
    public void In_the_help_every_purpose_stands_in_one_column(string purpose)
    {
        // Single also demands that exactly one line of the help ends with this purpose. The column
        // in the check below counts from zero.
        string line = Type("help").Split('\n').Single(line => line.EndsWith(purpose, StringComparison.Ordinal));

        Assert.Equal(26, line.IndexOf(purpose, StringComparison.Ordinal));
    }

    string Type(string line)
    {
        // A new TypedCommands for each line means that whatever lasts from one line to the next,
        // such as maintenance or silence, has to be kept by the server.
        string answer = new TypedCommands(World.Server).Obey(line);
        World.Settle();
        return answer;
    }
}
