/*
 * Checks how the client deals with sleep and a lost network when the server is on another machine,
 * where the line can die silently. Doze, PullCable and PlugIn imitate these events on the
 * Testgame. The tests then count the main links, which include the first one, and check that
 * queued events arrive and that the right message is shown.
 */
using Rules;
using static Game.Tests.Line;

namespace Game.Tests;

/// <summary>A line to another machine can die without either end being told: in sleep, and when the network goes.</summary>
public sealed class RemoteServerTests
{
    /// <summary>
    /// Two links mean the first and a new one after sleep; with a server on the same machine the
    /// first must still serve.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void After_sleep_only_the_line_to_another_machine_is_made_anew(bool isRemote, int lines)
    {
        using var game = new Testgame { HasRemoteServer = isRemote }.GoHome();
        game.World.Wire.Forget();

        Doze(game);
        Send("wish");

        game.ExpectUsableHome(within: 1);
        Assert.Equal(lines, game.World.Wire.MainLinks.Count);
        Assert.Equal(["wish"], game.Arrived());
    }

    [AvaloniaFact]
    public void A_game_goes_on_to_its_end_after_sleep_and_after_a_lost_network()
    {
        using var game = new Testgame { HasRemoteServer = true }.GoHome();
        game.SitDown(Mode.Quick);
        Doze(game);
        game.PlayUntil(() => game.World.Wire.Received("rollDice").Count > 0, atMost: 60);

        PullCable(game);
        game.Pass(3);
        PlugIn(game);
        // Clears the rolls made before the outage, so the later check needs a roll sent over the
        // renewed line.
        game.World.Wire.Forget();

        game.PlayUntil(() => game.Board.isOver);
        Assert.NotEmpty(game.World.Wire.Received("rollDice"));
        // One link from the sign-in, one after the sleep and one after the lost network.
        Assert.Equal(3, game.World.Wire.MainLinks.Count);
    }

    [AvaloniaFact]
    public void A_lost_network_is_shown_at_once_and_swallows_nothing_that_is_sent_meanwhile()
    {
        using var game = new Testgame { HasRemoteServer = true }.GoHome();
        PullCable(game);
        game.Pass(.5);
        Assert.True(game.Sees("No Internet Connection"));
        Send("wish");
        game.Pass(60);
        Assert.True(game.Sees("No Internet Connection"));

        PlugIn(game);

        game.ExpectUsableHome(within: 1);
        Assert.Single(game.World.Wire.Received("wish"));
    }

    [AvaloniaTheory]
    [InlineData(true, 6)]
    [InlineData(false, 0)]
    public void A_server_that_answers_lets_the_player_in_whatever_the_machine_says_of_its_network(bool isRemote, double within)
    {
        using var game = new Testgame { HasRemoteServer = isRemote }.GoHome();
        // Only the machine's report changes here; the wire still works. A remote client gets 6
        // seconds to find that out, a local one must not be disturbed at all.
        game.Network.IsAvailable = false;
        game.Pass(.1);
        game.ExpectUsableHome(within);

        game.Kill();
        // The report still says that there is no network, and a fresh start must succeed
        // nevertheless.
        game.Launch().ExpectUsableHome(within: 1);
    }

    /// <summary>A short sleep that cuts nothing.</summary>
    static void Doze(Testgame game)
    {
        // With a frame of 6 seconds, passing 6 seconds is one single step, which the client sees
        // as a jump of the clock. The old frame length is put back for the rest of the test.
        double frame = game.FrameSeconds;
        game.FrameSeconds = 6;
        game.Pass(6);
        game.FrameSeconds = frame;
    }

    /// <summary>
    /// Sets both signs of a lost network together: the wire swallows everything, and the machine
    /// reports no network.
    /// </summary>
    static void PullCable(Testgame game) => (game.World.Wire.IsBlackHole, game.Network.IsAvailable) = (true, false);

    static void PlugIn(Testgame game) => (game.World.Wire.IsBlackHole, game.Network.IsAvailable) = (false, true);
}
