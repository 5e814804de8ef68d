/*
 * Checks the whole way off a running or waiting board: the warning, the request, and what the
 * client does when the request or its answer is lost, late, doubled or refused. Disturbances are
 * set on the wire before Leave is called, since the request goes out at once. LeaveThrough does
 * this for the two tests with named troubles, and the callers then compare the client's wallet
 * with the server's account. A dropped message does not count as received, which several tests use
 * to tell what reached the server.
 */
using Avalonia.Input;
using Rules;

namespace Game.Tests;

/// <summary>The player is told what leaving costs, and gets off the board or back to it whatever the server does.</summary>
public sealed class LeavingTests
{
    [AvaloniaTheory]
    [InlineData(false, false, "You would lose the 500 coins if you leave the game")]
    [InlineData(false, true, "You would lose the 500 coins and 7 NuzoPoints Are you sure?")]
    [InlineData(true, false, "Leaving the game will result in losing 500 coins Are you sure?")]
    [InlineData(true, true, "Leaving the game will result in losing 500 coins and 3 NuzoPoints Are you sure?")]
    public void The_warning_names_what_is_lost(bool isPrivate, bool isInProgramme, string warning)
    {
        using var game = Testgame.OnBoard();
        State.board.terms = State.board.terms with { isPrivate = isPrivate };
        Withdrawmanager.instance.isLoyal = isInProgramme;
        // The two amounts differ so that a warning that takes the wrong one is noticed: 7 belongs
        // to public games, 3 to private ones.
        Withdrawmanager.instance.losingNP = 7;
        Withdrawmanager.instance.losingNPPrivate = 3;

        game.Tap("Leave the game");

        Assert.True(game.Sees(warning));
    }

    [AvaloniaFact]
    public void Escape_asks_and_takes_the_question_back_but_not_on_the_own_turn()
    {
        using var game = Testgame.OnBoard();
        game.Press(PhysicalKey.Escape);
        // The game opens on the player's own turn, where Escape must not ask. The turn then goes
        // to seat 2 for the rest of the test.
        Assert.False(game.Sees("Stay"));

        game.Arrange(new Turn(2), []).Press(PhysicalKey.Escape);
        Assert.True(game.CanTap("Stay"));
        game.Press(PhysicalKey.Escape);
        game.Pass(.3);

        Assert.False(game.Sees("Stay"));
        Assert.Empty(game.World.Wire.Received("leaveBoard"));
    }

    /// <summary>
    /// The seconds are the longest time the way home may take in each case. They grow with what has
    /// to be waited for: 1.5 when the answer comes at once, 14 when the request itself is lost.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("nothing", 1.5)]
    [InlineData("while rolling", 2.5)]
    [InlineData("request lost", 14)]
    [InlineData("answer lost", 7)]
    [InlineData("answer doubled", 1.5)]
    [InlineData("line cut", 9)]
    [InlineData("sleep", 9)]
    public void Leaving_ends_at_home_without_the_bet_and_without_a_result(string trouble, double seconds)
    {
        using var game = Testgame.OnBoard(players: 4);
        LeaveThrough(game, trouble, seconds);

        Assert.Null(game.World.Server.Boards.Of(game.Account));
        // The bet of 500 is gone from 25,000 on both sides, and no prize or second loss has been
        // booked.
        Assert.Equal((24_500, 24_500), (Wallet.coins, game.Account.Coins));
        Assert.True(game.CanTap("4 Players") && !game.Sees("Start"));
    }

    [AvaloniaTheory]
    [InlineData("nothing", 1)]
    [InlineData("request lost", 14)]
    [InlineData("answer lost", 7)]
    [InlineData("answers lost", 11)]
    [InlineData("line cut", 12)]
    [InlineData("sleep", 12)]
    public void Leaving_a_private_room_ends_at_home_with_the_bet(string trouble, double seconds)
    {
        using var game = Testgame.AtHome().Host();
        LeaveThrough(game, trouble, seconds);

        Assert.Null(game.World.Server.Boards.Of(game.Account));
        // The game had not begun, so the whole 25,000 must be back on both sides, however the
        // answer got lost.
        Assert.Equal((25_000, 25_000), (Wallet.coins, game.Account.Coins));
        Assert.True(game.CanTap("4 Players"));
    }

    [AvaloniaFact]
    public void After_a_refusal_the_game_goes_on_and_its_result_is_shown()
    {
        using var game = Testgame.OnBoard();
        // The server must not hear of the request, because it would take the player off the board;
        // the refusal is fed in by hand instead.
        game.World.Wire.Drop("leaveBoard");
        game.Leave();
        Assert.False(game.CanTap("Stay"));

        game.Hear("leaveBoardError", """{"message":"Not now"}""").Pass(.3);
        Assert.True(game.Sees("Not now") && game.CanTap("Roll the dice"));
        game.World.Wire.Mend();
        game.Finish().Pass(6);

        Assert.True(Scenemanager.onBoard);
        // The prize of 1,000 on top of 24,500. The refused request must be forgotten by then, or
        // the result would lead home unseen.
        Assert.Equal(25_500, Wallet.coins);
        Assert.Empty(game.World.Wire.Received("leaveBoard"));
    }

    [AvaloniaFact]
    public void A_server_that_acknowledges_and_does_nothing_gives_the_keys_back()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("userLeft");
        game.World.Wire.Drop("notInGame");

        game.Leave();
        game.PassUntil(() => game.Sees("No answer yet. You can play on meanwhile."), 9);
        game.Pass(.3);

        game.Leave();
        // Both answers are still dropped, so the second attempt has to get home without them.
        game.PassUntil(() => Scenemanager.inLobby, 2);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Leaving_is_called_failed_only_once_the_server_says_that_the_seat_is_taken_still(bool isKept)
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Delay(null, 9, Way.ToClient);
        // When the seat is to be kept, both answers that would confirm the leaving are lost, and
        // only the board's state can settle the matter.
        foreach (string answer in isKept ? ["userLeft", "notInGame"] : Array.Empty<string>())
            game.World.Wire.Drop(answer);
        game.Leave();

        game.PassUntil(() => game.CanTap("Roll the dice"), 9);
        // Silence gives the keys back but proves nothing, so no failure may be claimed yet.
        Assert.False(game.Sees("Leaving did not work"));
        if (isKept)
            game.Hear("boardStateLiteSent");
        game.PassUntil(() => isKept ? game.Sees("Leaving did not work") : Scenemanager.inLobby, 10);
        Assert.Equal(isKept, game.Sees("Leaving did not work"));
    }

    [AvaloniaFact]
    public void A_result_that_crosses_the_request_leads_home_unseen()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("leaveBoard");
        game.Leave();

        game.Announce([2, 0], [100, 0]);

        Assert.True(Scenemanager.inLobby);
        Assert.Contains("leave_game", game.Tracked());
        // The player had already chosen to go, so the result page must not even count as
        // displayed.
        Assert.DoesNotContain("game_end_panel_display", game.Tracked());
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Maintenance_takes_the_player_off_the_board(bool beginsBeforeTheBoardOpens)
    {
        using var game = Testgame.AtHome();
        if (beginsBeforeTheBoardOpens)
        {
            game.SetUp().Tap("Start");
            // Stops between the start of loading and the open board, so the maintenance begins
            // when a seat is already taken but no page can handle a message.
            game.PassUntil(() => Lobby.lobby.attempt is { sceneLoadingStarted: true });
            Socketevenetstracker.instance.dontMakeConection = true;
        }
        else
        {
            game.SitDown().Hear("disconnectClientSocket");
        }

        game.Pass(2);

        // Exactly one request: none would leave the seat taken on the server.
        Assert.Single(game.World.Wire.Received("leaveBoard"));
        Assert.True(Scenemanager.inLobby);
    }

    [AvaloniaFact]
    public void A_maintenance_right_after_a_roll_still_gives_the_seat_up()
    {
        using var game = Testgame.OnBoard();
        game.Roll(3);
        // No time passes between the roll and the maintenance, so the request has to go out
        // although the move is still under way.
        game.Hear("disconnectClientSocket").Pass(2);
        Assert.Single(game.World.Wire.Received("leaveBoard"));
    }

    /// <summary>
    /// A reason from the server is shown word for word; an empty answer falls back to the general
    /// text.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("""{"message":"Not now"}""", "Not now")]
    [InlineData("{}", "Leaving did not work. Please try again.")]
    public void The_first_refusal_in_a_private_game_is_told_with_or_without_a_reason(string refusal, string told)
    {
        using var game = Testgame.AtHome();
        game.Host().Admit("Omar");
        game.TapEach("Start");
        game.World.Wire.Drop("leaveBoard");
        game.Leave();

        game.Hear("leaveBoardError", refusal).Pass(.3);

        Assert.True(game.Sees(told) && game.CanTap("Leave the game"));
    }

    static void LeaveThrough(Testgame game, string trouble, double seconds)
    {
        var wire = game.World.Wire;
        // A loss with "times: 1" lets a repetition through, while "answer lost" drops each
        // userLeft for good, so something else must bring the player home. The last arm serves
        // "nothing", and also any name that is misspelt in a row.
        Action cause = trouble switch
        {
            "while rolling" => () => game.Tap("Roll the dice"),
            "request lost" or "sleep" => () => wire.Drop("leaveBoard", times: 1),
            "answer lost" => () => wire.Drop("userLeft"),
            "answers lost" => () => Array.ForEach(["userLeft", "notInGame"], name => wire.Drop(name, times: 1)),
            "answer doubled" => () => wire.Double("userLeft"),
            "line cut" => () => wire.CutAt("leaveBoard"),
            _ => wire.Mend,
        };
        cause();

        game.Leave();
        if (trouble == "sleep")
            game.Sleep(20);
        game.PassUntil(() => Scenemanager.inLobby, seconds);
        // Late or doubled answers get time to arrive, so that the callers check a state that
        // lasts.
        game.Pass(3);
    }
}
