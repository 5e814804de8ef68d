/*
 * Checks what stands between launch and lobby: version comparison, maintenance, build and
 * deployment information, the remote configuration and refused accounts. Most tests script the
 * fake server through World.Server or fake its answers through World.Wire, let game time pass, and
 * then look at what can be tapped and how many requests went out. Forget restarts the request
 * counts, so it comes just before the stretch that is counted. The atMost limits are part of what
 * is tested, because they bound how long a player waits after the obstacle is gone.
 */
using Avalonia.Input;

namespace Game.Tests;

public class GateTests
{
    /// <summary>
    /// Parts compare as numbers, so 1.10 is later than 1.9. A part that is missing ranks below a
    /// zero, which makes 1.2.0 an update for 1.2. An unreadable requirement such as "soon" and a
    /// null latest version ask for nothing.
    /// </summary>
    [Theory]
    [InlineData("1.2.3", "1.2.4", "1.3", Updateneed.required)]
    [InlineData("1.2.3", "1.2.0", "1.3", Updateneed.optional)]
    [InlineData("1.2", "1.0", "1.2.0", Updateneed.optional)]
    [InlineData("1.10", "1.9", "1.10", Updateneed.none)]
    [InlineData("1.2", "soon", null, Updateneed.none)]
    public void Versions_are_compared_part_by_part(string installed, string required, string? latest, Updateneed need) =>
        Assert.Equal(need, Checkforupdates.comapreVersions(installed, required, latest));

    [AvaloniaFact]
    public void A_remembered_player_waits_out_a_maintenance_and_then_is_at_home()
    {
        using var game = Testgame.AtHome();
        game.Kill();
        game.World.Server.Commands.BeginMaintenance("Back in ten minutes.");
        // Clears the requests made while getting home, so that the counts below belong to the
        // launch alone.
        game.World.Wire.Forget();
        game.Launch().Pass(32);
        Assert.True(game.Sees("maintenance!") && game.Sees("Back in ten minutes."));
        // Fits one read at the start and one every five seconds: 0, 5, 10, 15, 20, 25 and 30 make
        // seven within 32 seconds. The two checks after it show that the launch gets no further
        // than this read while the maintenance lasts.
        Assert.Equal(7, game.World.Wire.RequestsFor("/buildInfo.json"));
        Assert.Equal(0, game.World.Wire.RequestsFor("/deployments/buildInfo"));
        Assert.Empty(game.World.Wire.Sent("tokenAuthenticated"));

        game.World.Server.Commands.EndMaintenance();
        // Six seconds cover one full pause between reads and the login after it.
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 6);
    }

    [AvaloniaFact]
    public void Announced_maintenances_end_with_the_same_player_at_home_and_nothing_left_behind()
    {
        using var game = Testgame.AtHome();
        string id = game.Account.Id;
        // Taken before the first maintenance and compared at the end, so a component that is left
        // over or doubled by a round shows up.
        var components = game.ComponentNames();
        // The second round shows that the first one left the player able to go through it all
        // again.
        for (int round = 0; round < 2; round++)
        {
            game.World.Server.Commands.BeginMaintenance("Back soon.");
            game.Pass(.5);
            Assert.False(game.CanTap("2 Players"));
            game.PassUntil(() => game.Sees("maintenance!"), atMost: 3);
            game.World.Wire.Forget();
            game.Pass(21);
            Assert.Equal(4, game.World.Wire.RequestsFor("/buildInfo.json"));
            // Only the small file is polled meanwhile; no link to the server may be held open.
            Assert.DoesNotContain(game.World.Wire.Links, link => link.IsOpen);

            game.World.Server.Commands.EndMaintenance();
            game.PassUntil(() => game.CanTap("2 Players"), atMost: 6);
            // Gives late timers and retries time to act, so that a second link or a leftover
            // component would exist before the final checks.
            game.Pass(10);
        }

        Assert.Equal(id, game.Account.Id);
        Assert.Equal(components, game.ComponentNames());
        Assert.Single(game.World.Wire.MainLinks, link => link.IsOpen);
    }

    [AvaloniaTheory]
    [InlineData("Settings", "Delete account")]
    [InlineData("Shop", "Buy gems")]
    [InlineData("2 Players", "Start")]
    public void A_maintenance_ends_whatever_the_player_was_doing_in_the_lobby(string first, string second)
    {
        using var game = Testgame.AtHome();
        long coins = game.Account.Coins;
        // With the request to join lost, "Start" leaves the player waiting in the lobby instead of
        // seating them at a board.
        game.World.Wire.Drop("joinPublicBoard");
        game.TapEach(first, second);
        game.World.Server.Commands.BeginMaintenance("Back soon.");
        game.Pass(12);
        game.World.Server.Commands.EndMaintenance();
        game.PassUntil(() => game.CanTap("Team Up"), atMost: 6);
        // The lobby must also stay usable, so the check is repeated after anything still pending
        // has had ten seconds to interfere.
        game.Pass(10);
        Assert.True(game.CanTap("Team Up"));
        Assert.Equal(coins, Wallet.coins);
    }

    [AvaloniaTheory]
    [InlineData("yes")]
    [InlineData("no")]
    public void A_lobby_entered_during_an_announced_maintenance_finds_its_way_back(string remoteSwitch)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Answer("/remoteConfig.json", 200, $$"""{"maintenance": "{{remoteSwitch}}"}""");
        // Puts the client in the state of an announced maintenance, in which it makes no
        // connection, before the lobby is loaded.
        Socketevenetstracker.instance.dontMakeConection = true;
        Scenemanager.load(Scene.lobby);
        // The old lobby could still answer to CanTap. Waiting until it counts as unloaded makes
        // sure that the next line sees the new one.
        game.PassUntil(() => !Connection.isLobbyLoaded, atMost: 1);
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 4);
    }

    /// <summary>
    /// Only a readable "no" saves the reads. An error status, a page that is not JSON and an object
    /// without the switch each lead to one read of both addresses, and the player gets home in all
    /// four cases.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(500, "", 1)]
    [InlineData(200, "<html>", 1)]
    [InlineData(200, "{}", 1)]
    [InlineData(200, """{"maintenance": "no"}""", 0)]
    public void The_remote_configuration_decides_whether_the_gate_reads_and_never_keeps_a_player_out(int status, string body, int reads)
    {
        using var game = new Testgame();
        game.World.Wire.Answer("/remoteConfig.json", status, body);
        game.GoHome();
        Assert.Equal(reads, game.World.Wire.RequestsFor("/buildInfo.json"));
        Assert.Equal(reads, game.World.Wire.RequestsFor("/deployments/buildInfo"));
    }

    [AvaloniaFact]
    public void Unreadable_build_information_holds_the_login_and_is_asked_for_at_growing_pauses()
    {
        using var game = new Testgame();
        game.World.Wire.Answer("/buildInfo.json", 503);
        game.Launch().Tap("Play as guest");
        game.Pass(30);
        // The lower bound shows that it keeps asking, the upper one that it does not ask at every
        // moment. No account is requested until the information has been read.
        Assert.InRange(game.World.Wire.RequestsFor("/buildInfo.json"), 3, 8);
        Assert.Equal(0, game.World.Wire.RequestsFor("/users/createToken"));

        game.World.Wire.Mend();
        // The next attempt may be a whole grown pause away, hence the long limit.
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 17);
    }

    [AvaloniaFact]
    public void A_guest_who_has_to_wait_for_an_account_is_told_why_and_gets_in_by_itself()
    {
        using var game = Testgame.Launched();
        // Two refusals and then normal answers: the third attempt succeeds without another tap.
        game.World.Wire.Answer("/users/createToken", 429, times: 2);
        game.Tap("Play as guest");
        game.PassUntil(() => game.Sees("Too many new accounts from this address. Try again later."), atMost: 2);
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 10);
    }

    [AvaloniaTheory]
    [InlineData("/users/createToken", 429, "Too many new accounts from this address.")]
    [InlineData("/users/createToken", 502, "It answers with an error.")]
    [InlineData("/buildInfo.json", 503, "It answers with an error.")]
    public void Who_is_not_let_in_reads_why_all_the_while_and_can_try_again_at_once(string path, int status, string reason)
    {
        using var game = new Testgame();
        game.World.Wire.Answer(path, status);
        game.Launch().Tap("Play as guest");
        game.Pass(20);
        Assert.True(game.Sees(reason));

        // Counted just before the tap, so that exactly one more request proves that the tap itself
        // asks, without waiting for the pause to end.
        int requests = game.World.Wire.RequestsFor(path);
        game.TapEach("Try again");
        Assert.Equal(requests + 1, game.World.Wire.RequestsFor(path));
        // The attempt just made fails as well, and the key has to come back before it can be
        // tapped again.
        game.PassUntil(() => game.CanTap("Try again"));
        game.World.Wire.Mend();
        game.Tap("Try again");
        game.PassUntil(() => game.CanTap("2 Players"), atMost: 3);
    }

    /// <summary>
    /// Covers an error status, JSON of the wrong shape and fields of the wrong type, such as a
    /// number for a version or a list for a message.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(500, "")]
    [InlineData(200, "[1]")]
    [InlineData(200, """{"buildInfo": {"android": 7, "message": []}, "theme": {}, "circularMessage": null}""")]
    public void Broken_deployment_information_is_passed_over(int status, string body)
    {
        using var game = new Testgame();
        game.World.Wire.Answer("/deployments/buildInfo", status, body);
        Assert.True(game.GoHome().CanTap("2 Players"));
    }

    [AvaloniaFact]
    public void An_optional_update_can_be_put_off_and_the_notice_runs_at_home()
    {
        using var game = new Testgame();
        // Has to be set before the launch, which reads it. The theme "eid" must switch on its own
        // flag and leave the other one off.
        var deployment = game.World.Server.Deployment;
        (deployment.LatestVersion, deployment.Notice, deployment.Theme) = ("1.1", "Double XP tonight", "eid");
        game.Launch().Pass(1);
        game.Tap("Later");
        game.Pass(.5);
        game.GoHome();
        Assert.True(game.Sees("Double XP tonight"));
        Assert.True(State is { eidthemeEnable: true, ramadanthemeEnable: false });
    }

    [AvaloniaFact]
    public void A_required_update_cannot_be_closed_and_lets_no_new_login_through()
    {
        using var game = new Testgame();
        game.World.Server.Deployment.RequiredVersion = "1.1";
        game.Launch().Pass(1);
        Assert.False(game.Sees("Later"));
        game.Press(PhysicalKey.Escape);
        game.Tap("Stay");
        // Calls the login directly, past the notice on the screen, to show that the login itself
        // is held back too.
        Connection.logintoServer();
        game.Pass(3);
        Assert.True(game.CanTap("Update"));
        Assert.Equal(0, game.World.Wire.RequestsFor("/users/createToken"));
    }

    [AvaloniaFact]
    public void A_required_update_is_told_at_a_running_game_which_can_still_be_finished()
    {
        // The player is killed in the middle of a game, so the next launch leads back to the board
        // despite the outdated version.
        using var game = Testgame.OnBoard();
        game.Kill();
        game.World.Server.Deployment.RequiredVersion = "1.1";
        game.Launch().PassUntil(() => Scenemanager.onBoard);
        game.Pass(.5);
        game.TapEach("Play on");

        // Ends the session for good. The notice must come again in place of endless reconnecting,
        // and the game goes on to its finish without the link.
        game.World.Server.Main.Close(game.World.Server.Main.SessionOf(game.Account.Id)!, mayReturn: false);
        game.Pass(5);
        game.TapEach("Play on");

        Assert.False(game.Sees("Reconnecting"));
        game.Finish().PassUntil(() => game.CanTap("Home"));
        game.Tap("Home");
        // With the game over there is nothing left to play on for, so only the update is offered.
        game.PassUntil(() => game.CanTap("Update") && !game.Sees("Play on"), 3);
    }
}
