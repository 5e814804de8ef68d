/*
 * Disturbs the connection during a game or a search and checks that the player can go on. Each
 * test starts from a board or from home, interferes through the wire or a server command, and then
 * reads from the wire what the client has sent.
 */
using Rules;
using static Game.Tests.Line;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class ConnectionAtBoardTests
{
    [AvaloniaFact]
    public void A_game_goes_on_to_its_end_through_a_renewed_token_and_the_next_one_can_be_joined()
    {
        using var game = Testgame.OnBoard(Mode.Quick);
        game.World.Wire.Forget();
        game.World.Server.Commands.Refuse(game.Account);

        game.PlayUntil(() => game.Board.isOver);
        // One request for a token shows that the refusal led to a single renewal. No loadLobby may
        // follow, since the client has to stay in its game.
        Assert.Equal(1, game.World.Wire.RequestsFor(TokenPath));
        Assert.NotEmpty(game.World.Wire.Received("rollDice"));
        Assert.Empty(game.World.Wire.Received("loadLobby"));

        State.clearEverything();
        Scenemanager.load(Scene.lobby);
        game.Pass(1);
        game.ExpectUsableHome(within: 7);
        game.StartBoard();
    }

    [AvaloniaFact]
    public void Closing_a_message_from_the_server_leaves_a_running_game_as_it_was()
    {
        using var game = Testgame.OnBoard(Mode.Quick, players: 4, isTeam: true);
        game.World.Server.Commands.ShowMessage("Good evening");
        game.Pass(.5);
        game.Tap("Close");

        // Closing the panel must not reset the board's state; the roll awaited below shows that
        // the game really runs on.
        Assert.Equal((1, true, "quick"), (State.board.gamestatus, State.board.isTeam, State.board.modeType));
        game.PlayUntil(() => game.World.Wire.Received("rollDice").Count > 0, atMost: 60);
    }

    [AvaloniaFact]
    public void Closing_a_message_from_the_server_ends_a_search_that_it_has_refused()
    {
        using var game = Testgame.AtHome().SetUp();
        game.World.Wire.Drop("joinPublicBoard");
        game.Tap("Start");
        game.World.Server.Commands.ShowMessage("You can't play now");
        game.Pass(1);
        game.Tap("Close");
        // The wire delivers again before the wait, so a search that was still alive would get
        // through within these 20 seconds.
        game.World.Wire.Mend();
        game.Pass(20);

        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));
        game.ExpectUsableHome();
    }

    [AvaloniaFact]
    public void What_waited_behind_a_roll_goes_out_even_when_its_acknowledgement_comes_too_late()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), []);
        // The acknowledgement comes 0.3 seconds after the client has stopped waiting for it.
        game.World.Wire.DelayAcks("rollDice", State.ackTimeFromServer + .3, times: 1);
        game.Click(game.Table.seat(0).die);
        game.PassUntil(() => game.World.Wire.Received("rollDice").Count == 1);
        // Queued behind the unconfirmed roll. It has to go out once the wait is over, and the roll
        // must not be sent a second time.
        Send("after");

        game.PassUntil(() => game.Arrived().Contains("after"), atMost: State.ackTimeFromServer + 1);
        Assert.Single(game.World.Wire.Received("rollDice"));
    }
}
