/*
 * Checks how the client signs in, keeps its connection and comes back after trouble, by playing a
 * game against a server and a wire that the test controls. A test starts a game of its own,
 * disturbs the wire or commands the server, lets game time pass, and then looks at the screen, the
 * client's static state and what the wire has recorded. A disturbance has to be in place before
 * the step it is meant to hit, because the client goes on as soon as time passes. Wire.Mend ends
 * such disturbances, canned answers among them.
 */
using Avalonia.Input;
using static Game.Tests.Line;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class ConnectionTests
{
    [AvaloniaFact]
    public void A_guest_is_the_same_player_tomorrow_and_no_file_shows_token_or_device_id()
    {
        using var game = Testgame.AtHome();
        // These are read while the game still runs, to be compared later with the files on disk
        // and with the player of the next start.
        var (user, token, device) = (Connection.getuserId(), Connection.getToken(), Connection.deviceId);
        var request = Assert.Single(game.World.Wire.Requests, call => call.Address.AbsolutePath == TokenPath);
        // The body is compared in its encoded form, so the order of the fields and the empty
        // referralId count as well.
        Assert.Equal($"%7B%22deviceId%22%3A%22{device}%22%2C%22referralId%22%3A%22%22%7D", request.Body);
        Assert.EndsWith($"&accessToken={token}&deviceOS=android&deviceId={device}&version=1.0.0", game.World.Wire.Links[0].Address.Query);

        game.Kill();
        string files = string.Concat(Directory.GetFiles(game.Folder, "*", SearchOption.AllDirectories).Select(File.ReadAllText));
        // An event that must be in the files proves that there is something to search. With an
        // empty folder the two checks below would pass for nothing.
        Assert.Contains("singin_guest_success_start", files);
        Assert.DoesNotContain(token, files);
        Assert.DoesNotContain(device, files);

        game.Launch().ExpectUsableHome(within: 1);
        Assert.Equal(user, State.users.serverspecificId);
        // The count runs over both starts, so 1 means that the second start asked for no token.
        Assert.Equal(1, game.World.Wire.RequestsFor(TokenPath));
    }

    [AvaloniaFact]
    public void Many_wishes_to_sign_in_make_one_token_and_one_connection()
    {
        using var game = Testgame.Launched();
        game.World.Wire.DelayAnswer(TokenPath, 1);
        // The 60 calls are spread over 60 * .05 = 3 seconds, so some come while the delayed token
        // is awaited and others when the connection is being made or already stands.
        for (int frame = 0; frame < 60; frame++)
        {
            Connection.logintoServer();
            game.Pass(.05);
        }

        Assert.True(Connection.isLobbyLoaded);
        Assert.Equal(1, game.World.Wire.RequestsFor(TokenPath));
        Assert.Single(game.World.Wire.MainLinks);
    }

    /// <summary>
    /// The answers fail in different ways: an error status, a body that is no JSON, an account
    /// without its accessToken, and an id of the wrong type. The last two look nearly right, and
    /// yet nothing of them may be kept as a token.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(500, "")]
    [InlineData(200, "<html>")]
    [InlineData(200, """{"username":"Guest1","id":"u-1"}""")]
    [InlineData(200, """{"username":"Guest1","id":{},"accessToken":"t"}""")]
    public void A_failed_token_request_is_repeated_with_growing_pauses(int status, string body)
    {
        using var game = Testgame.Launched();
        game.World.Wire.Answer(TokenPath, status, body);
        Connection.logintoServer();
        game.Pass(20.5);
        Assert.True(game.Sees("Check Your Internet Connection"));
        game.Pass(30);
        // After 20.5 + 30 = 50.5 seconds there are seven requests. Even pauses of a few seconds
        // would give more, and giving up would give fewer.
        Assert.Equal(7, game.World.Wire.RequestsFor(TokenPath));
        Assert.Equal(Socketconnection.noToken, Connection.getToken());

        game.World.Wire.Mend();
        // Nobody calls logintoServer again. The limit has to leave room for the pause that is
        // running when the wire is mended.
        game.PassUntil(() => Connection.isLobbyLoaded, atMost: 16);
    }

    [AvaloniaTheory]
    [InlineData("tokenAuthenticated")]
    [InlineData("loadLobby")]
    [InlineData("profileSent")]
    [InlineData("sendRules")]
    [InlineData("rulesSent")]
    public void The_lobby_loads_although_a_message_is_lost_twice(string lost)
    {
        using var game = Testgame.Launched();
        game.World.Wire.Drop(lost, times: 2);
        Connection.logintoServer();
        game.PassUntil(() => State.userhaveGameRules, atMost: 25);

        // The record is emptied once the rules are there, so that what arrives in the next 20
        // seconds can only be a needless repetition.
        game.World.Wire.Forget();
        game.Pass(20);
        Assert.Empty(game.Arrived().Intersect(["loadLobby", "sendRules"]));
    }

    [AvaloniaFact]
    public void A_full_server_says_so_and_lets_the_player_in_once_there_is_room()
    {
        using var game = Testgame.Launched();
        var places = game.World.Server.PlayerLimit;
        // The places are taken before the sign-in, so that the client finds the server full on its
        // first try.
        for (int taken = 0; taken < 8000; taken++)
            places.Take(null);

        Connection.logintoServer();
        game.PassUntil(() => game.Sees("The server is full. Please try again later."), atMost: 5);
        game.TapEach("Close");
        // Closing the message must not hide that the player is still outside, so it has to be
        // there after the tap too.
        Assert.True(game.Sees("The server is full. Please try again later."));
        places.GiveBack(null);
        game.Tap("Try again");
        game.PassUntil(() => Connection.isLobbyLoaded, atMost: 2);
    }

    [AvaloniaTheory]
    [InlineData("cable")]
    [InlineData("network")]
    [InlineData("server")]
    [InlineData("silence")]
    public void A_lost_connection_is_shown_and_comes_back_by_itself_without_loading_the_lobby_again(string loss)
    {
        using var game = Quiet();
        // Each loss is a pair of actions, one to begin it and one to end it, so that the steps
        // below are the same for all four.
        var (wire, reachability) = (game.World.Wire, Checkinternetconnectivity.instance);
        (Action Begin, Action End) outage = loss switch
        {
            "cable" => (() => wire.IsOffline = true, wire.Mend),
            "network" => (() => reachability.OnInternetConnectivityChange(false), () => reachability.OnInternetConnectivityChange(true)),
            "server" => (game.World.Stop, game.World.Start),
            _ => (() => wire.IsBlackHole = true, wire.Mend),
        };

        outage.Begin();
        // In a silence nothing tells the client that the line is dead. It can only conclude that
        // from the time without a word, so this case gets 60 seconds and the others 1.
        game.Pass(loss == "silence" ? 60 : 1);
        Assert.False(game.CanTap("2 Players"));
        Assert.True(game.Sees(loss == "network" ? "No Internet" : "Connecting Please Wait.."));

        outage.End();
        game.ExpectUsableHome(within: loss == "silence" ? 12 : 2);
        // The lobby was loaded before the loss, so the way back must ask for neither the lobby nor
        // the rules.
        Assert.Empty(game.Arrived().Intersect(["loadLobby", "sendRules"]));
    }

    [AvaloniaFact]
    public void A_hub_hears_each_event_once_on_every_connection_and_never_after_its_end()
    {
        using var game = Quiet();
        var hub = GameLoop.AddForRun(new Hub());
        int heard = 0;
        // The hub listens a single time, here. Whatever connection comes later has to take the
        // listener over without adding it again.
        Connection.listen(hub, [("news", _ => heard++)]);
        // The order matters at the end: Destroy comes last, since after it the hub hears nothing
        // and no other change could be judged.
        Action[] changes =
        [
            () => game.World.Wire.Send("tokenAuthenticated"),
            game.World.Wire.Cut,
            () => game.World.Server.Commands.Refuse(game.Account),
            () => game.World.Server.Main.Close(game.World.Server.Main.Sessions[0], mayReturn: false),
            () => game.Sleep(600),
            hub.Destroy,
        ];

        foreach (var change in changes)
        {
            // The count starts anew for each change. A listener that was lost would then give 0,
            // and one that was added twice would give 2.
            heard = 0;
            change();
            game.Pass(2);
            game.Hear("news");
            Assert.Equal(hub.IsAlive ? 1 : 0, heard);
        }
    }

    [AvaloniaFact]
    public void A_token_that_is_renewed_outside_the_lobby_leaves_a_lobby_that_works()
    {
        using var game = Quiet();
        Scenemanager.load(Scene.tutorial);
        game.Pass(.5);
        game.World.Server.Commands.Refuse(game.Account);
        // The refusal is dealt with while the tutorial is still the scene. If the lobby were
        // loaded earlier, the renewal would happen inside it and the test would cover another
        // case.
        game.Pass(6);
        Assert.Equal(1, game.World.Wire.RequestsFor(TokenPath));

        Scenemanager.load(Scene.lobby);
        game.ExpectUsableHome();
    }

    [AvaloniaFact]
    public void A_new_identity_inherits_neither_the_wishes_nor_the_membership_of_the_old_one()
    {
        using var game = Quiet().AsMember();
        // The other player's token must lie ready before the refusal, because the refusal is what
        // makes the client ask for a new one.
        string other = GiveNextTokenToAnother(game);

        game.World.Server.Commands.Refuse(game.Account);
        // The wish has to be made between the two identities: after the old one has lost its
        // connection and before the new one is in. Sent on later, it would delete the account of
        // the wrong player.
        game.PassUntil(() => !Connection.isAuthenticated);
        Send("deleteAccount");
        game.ExpectUsableHome();

        Assert.Equal(other, State.users.serverspecificId);
        Assert.False(State.users.hasMembership);
        Assert.DoesNotContain("deleteAccount", game.Arrived());
        Assert.Single(game.World.Wire.Received("sendRules"));
    }

    [AvaloniaFact]
    public void A_new_identity_does_not_go_on_with_the_search_of_the_old_one()
    {
        using var game = Quiet().SetUp();
        GiveNextTokenToAnother(game);
        // The first request of the search is lost, so the search is still waiting to repeat it
        // when the identity changes.
        game.World.Wire.Drop("joinPublicBoard", times: 1);
        game.Tap("Start");

        game.World.Server.Commands.Refuse(game.Account);
        game.Pass(20);

        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));
        game.ExpectUsableHome();
    }

    [AvaloniaFact]
    public void A_server_that_rejects_every_token_is_not_stormed()
    {
        using var game = Testgame.Launched();
        game.World.Wire.Answer(TokenPath, 200, """{"username":"Guest1","id":"u-1","accessToken":"worthless"}""");
        Connection.logintoServer();
        game.Pass(60);
        // The token request itself succeeds here, and only the token is refused. At least 5
        // requests in 60 seconds show that the client keeps trying, and at most 10 that it pauses
        // between them.
        Assert.InRange(game.World.Wire.RequestsFor(TokenPath), 5, 10);
    }

    [AvaloniaFact]
    public void After_a_sign_in_on_another_machine_this_one_stays_away()
    {
        using var game = Quiet();
        game.World.Server.Commands.ConnectElsewhere(game.Account);
        // Time, a sleep and a key press are all occasions on which a client might connect again.
        game.Pass(30);
        game.Sleep(60);
        game.Press(PhysicalKey.Escape);
        game.Pass(5);

        // Assert.Single hands back the one link there is, so this line checks both that no second
        // link was made and that the first is closed.
        Assert.False(Assert.Single(game.World.Wire.MainLinks).IsOpen);
        Assert.True(game.CanTap("Quit"));
        Assert.False(game.CanTap("2 Players"));
    }

    [AvaloniaFact]
    public void A_maintenance_ends_at_home_with_the_same_player_each_time()
    {
        using var game = Quiet();
        string user = Connection.getuserId();
        // The second round shows that the first has left nothing behind that hinders another
        // maintenance.
        for (int round = 0; round < 2; round++)
        {
            game.World.Wire.Double("disconnectClientSocket");
            game.World.Server.Commands.BeginMaintenance("Back soon");
            game.Pass(20);
            Assert.True(game.Sees("Back soon"));
            Assert.DoesNotContain(game.World.Wire.Links, link => link.IsOpen);

            game.World.Server.Commands.EndMaintenance();
            game.ExpectUsableHome(within: 6);
            Assert.Equal(user, State.users.serverspecificId);
        }
    }

    [AvaloniaFact]
    public void A_maintenance_that_shuts_the_server_before_it_is_announced_is_shown_and_waited_out()
    {
        using var game = Quiet();
        game.World.Stop();
        game.Pass(10);
        // The wish is made while there is no server to take it. It has to outlive both the outage
        // and the maintenance, and to arrive once.
        State.send("wish", lasts: Lasts.signIn);
        Assert.True(game.Sees("Connecting Please Wait.."));

        // With the server stopped no connection can announce the maintenance, so the client has to
        // learn of it from this address.
        game.World.Wire.Answer("/buildInfo.json", 200, """{"maintenance":true,"message":"Back soon"}""");
        game.PassUntil(() => game.Sees("Back soon"), atMost: 8);

        // Mend takes the canned answer away. If it stayed, the client would go on reading that
        // there is a maintenance.
        game.World.Wire.Mend();
        game.World.Start();
        game.ExpectUsableHome(within: 6);
        Assert.Single(game.World.Wire.Received("wish"));
        Assert.Single(game.World.Wire.Received("sendRules"));
    }

    [AvaloniaFact]
    public void A_start_during_a_maintenance_does_not_blame_the_players_connection()
    {
        using var game = Quiet();
        game.Kill();
        game.World.Server.Commands.BeginMaintenance("Back soon");
        // In the test of failed token requests the message about the internet connection is there
        // after 20.5 seconds, so 21 seconds are long enough for it to show up wrongly.
        game.Launch().Pass(21);

        Assert.True(game.Sees("Back soon"));
        Assert.False(game.Sees("Check Your Internet Connection"));
    }

    [AvaloniaFact]
    public void A_message_from_the_server_can_be_closed_only_when_the_server_allows_it()
    {
        using var game = Quiet();
        game.World.Server.Commands.ShowMessage("You are blocked", canClose: false);
        game.Pass(1);
        game.Press(PhysicalKey.Escape);
        game.Press(PhysicalKey.Enter);
        // This message has a text but no word on whether it can be closed. It must neither replace
        // the one on the screen nor bring a Close key.
        game.Hear("errorMessageSent", """{"message":"Half a message"}""");
        game.Pass(60);
        Assert.True(game.Sees("You are blocked"));
        Assert.False(game.CanTap("Close"));

        game.World.Server.Commands.HideMessage();
        game.ExpectUsableHome();

        game.World.Server.Commands.ShowMessage("Good evening");
        game.Pass(1);
        game.Tap("Close");
        game.ExpectUsableHome();
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_message_that_nobody_can_close_ends_with_the_servers_word_also_when_that_is_lost(bool isHidden)
    {
        using var game = Quiet();
        game.World.Server.Commands.ShowMessage("You are blocked", canClose: false);
        game.Pass(1);
        game.World.Wire.Cut();
        // The message is taken back while the line is cut, so the client misses the word. It has
        // to find out how things stand when it is connected again.
        if (isHidden)
            game.World.Server.Commands.HideMessage();
        game.Pass(10);

        Assert.Equal(!isHidden, game.Sees("You are blocked"));
    }

    /// <summary>Whoever asks for a token next is another player from then on, who has this id.</summary>
    static string GiveNextTokenToAnother(Testgame game)
    {
        // The other player joins for real and leaves again, so that the server knows the account
        // and accepts the token issued for it. The canned answer stays for repeated requests too,
        // until the wire is mended.
        var other = game.World.Join();
        other.Disconnect();
        string token = game.World.Server.Tokens.Issue(other.Account);
        game.World.Wire.Answer(TokenPath, 200, $$"""{"username":"Other","id":"{{other.Id}}","accessToken":"{{token}}"}""");
        return other.Id;
    }

    /// <summary>
    /// It only lends the listener a lifetime, which Destroy ends.
    /// </summary>
    sealed class Hub : Component;
}
