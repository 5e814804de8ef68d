/*
 * Puts the player in a waiting room with a second person and lets the request to leave and the
 * start of the game cross in different orders. Wait seats both and returns the board with an
 * action that makes the other person start the game. Each test then decides when that action runs
 * in relation to the taps and to the delays, losses and cuts it sets on the wire. The order of
 * these lines is what is being tested, so moving one changes the case.
 */
namespace Game.Tests;

/// <summary>Leaving a waiting room is free. A request that is overtaken by the start must not cost the bet.</summary>
public sealed class LeavingAtTheStartTests
{
    const string Why = "The game began before you could leave.";

    [AvaloniaTheory]
    [InlineData(false, "request late")]
    [InlineData(false, "request lost")]
    [InlineData(false, "start lost")]
    [InlineData(false, "line cut")]
    [InlineData(true, "request late")]
    [InlineData(true, "request lost")]
    [InlineData(true, "start lost")]
    [InlineData(true, "line cut")]
    public void The_player_goes_on_into_the_game_and_is_told_why(bool isVip, string trouble)
    {
        using var game = Testgame.AtHome();
        var (board, start) = Wait(game, isVip);
        var wire = game.World.Wire;
        // Holds the request back for a second in each row, so that the start, sent right after the
        // tap, reaches the server first.
        wire.Delay("leaveBoard", 1, Way.ToServer);
        if (trouble is "request lost" or "start lost")
            wire.Drop(trouble == "start lost" ? "gameStarted" : "leaveBoard", times: 1);

        game.TapEach(isVip ? "Back" : "Leave the game");
        // The line is cut only after the question has opened, so that just the answer to it is
        // given offline.
        wire.IsOffline = trouble == "line cut";
        game.Tap("Leave");
        start();
        game.Pass(wire.IsOffline ? 8 : 0);
        wire.IsOffline = false;

        game.PassUntil(() => game.Sees(Why), 7);
        // A repeated request that arrives now would give up a running game, so the seat is checked
        // only after a long wait.
        game.Pass(12);
        Assert.True(Scenemanager.onBoard && game.Board.isRunning && game.CanTap("Leave the game"));
        Assert.Same(board, game.SeatedAt);
        Assert.Equal(game.Account.Coins, Wallet.coins);
        // Lost requests are not counted as received, so none is fine here, but a second one is
        // not.
        Assert.InRange(wire.Received("leaveBoard").Count, 0, 1);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_second_request_gives_the_game_up_while_the_word_of_its_start_is_late(bool isVip)
    {
        using var game = Testgame.AtHome();
        var (board, start) = Wait(game, isVip);
        game.TapEach(isVip ? "Back" : "Leave the game");
        // The game has begun on the server while the client hears nothing for 14 seconds, longer
        // than it would need to try again.
        game.World.Wire.Delay(null, 14, Way.ToClient);
        start();
        game.Tap("Leave");

        game.PassUntil(() => game.Sees(Why));
        game.Pass(20);

        Assert.Same(board, game.SeatedAt);
        Assert.True(Scenemanager.onBoard && game.Board.isRunning);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_read_the_warning_of_the_running_game_leaves_at_once(bool isVip)
    {
        using var game = Testgame.AtHome();
        var (board, start) = Wait(game, isVip);
        start();
        game.PassUntil(() => Scenemanager.onBoard && game.Board.isRunning);
        game.Pass(.3);

        // Here the start is known before the question opens, so the loss of the bet has been
        // accepted and no explanation may follow.
        game.TapEach("Leave the game", "Leave");
        game.PassUntil(() => Scenemanager.inLobby, 1.5);
        game.Pass(3);

        Assert.False(game.Sees(Why));
        // Compares the server's balance with 25,000 less the bet, and the wallet with the server's
        // balance.
        Assert.Equal((25_000 - board.Terms.Bet, game.Account.Coins), (game.Account.Coins, Wallet.coins));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_request_made_without_a_line_goes_out_when_the_room_turns_out_to_wait_still(bool isVip)
    {
        using var game = Testgame.AtHome();
        Wait(game, isVip);

        game.TapEach(isVip ? "Back" : "Leave the game");
        game.World.Wire.IsOffline = true;
        game.Tap("Leave");
        // Nobody starts the game in this test, so once the line is back the request must still go
        // out and cost nothing.
        game.Pass(2);
        game.World.Wire.IsOffline = false;

        game.PassUntil(() => game.SeatedAt is null, 6);
        Assert.Equal(25_000, game.Account.Coins);
    }

    [AvaloniaFact]
    public void A_team_that_is_cancelled_too_late_plays()
    {
        using var game = Testgame.AtHome();
        game.SetUp("Team Up").TapEach("Start");
        game.World.Wire.Drop("removeTeam");
        game.Pass(6);

        // Cancels directly while the wire swallows the message, so the server goes on and starts
        // the team's game.
        Lobby.lobby.removeTeam();

        game.PassUntil(() => game.Sees(Why), 8);
        game.PassUntil(() => Scenemanager.onBoard, 4);
    }

    /// <summary>In a waiting room with another person, who can start the game.</summary>
    static (Server.Board board, Action start) Wait(Testgame game, bool isVip)
    {
        // In a VIP room the player is the guest and the other person hosts; otherwise the player
        // hosts and admits Omar.
        var other = isVip ? JoinVipRoom(game) : game.Host().Admit("Omar");
        // The board is read now, while the player is certainly seated, so that a test can later
        // tell whether the seat is still at the same one.
        return (game.SeatedAt!, () => game.OtherSays(other, "startGame"));
    }

    static ScriptedPlayer JoinVipRoom(Testgame game)
    {
        var (host, room) = game.OpenVipRooms().OtherHostsVipRoom();
        game.JoinVipRoom(room.Code);
        return host;
    }
}
