/*
 * Checks that joining keeps answers apart when they come late, out of order or not at all. A test
 * disturbs the wire, works the lobby as a player would, and lets time run with Pass or PassUntil.
 * It then compares the client's state in State.board and Wallet with the server's account and
 * board. Mend ends the disturbance from the point where it is called.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>Each answer counts for its own request, however late it comes, and a lost one is asked after.</summary>
[Trait("Server", "any")]
public sealed class LateAnswerTests
{
    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("4 Players")]
    [InlineData("Team Up")]
    [InlineData("Private")]
    public void The_refusal_of_a_search_that_was_given_up_leaves_the_next_request_alone(string kind)
    {
        using var game = Testgame.AtHome();
        var wire = game.World.Wire;
        // The balance is kept because the account is emptied next, which makes the server refuse
        // the first search. It is put back before the second.
        long coins = game.Account.Coins;
        game.World.Set(game.Account, Server.Reward.Coins(0));
        wire.Reorder("joinPublicBoardError", 15, Way.ToClient);
        wire.Reorder("errorMessageSent", 15, Way.ToClient);
        game.SetUp().Tap("Start");
        game.PassUntil(() => Lobby.lobby.mayGiveUp);
        game.Press(PhysicalKey.Escape);
        game.World.Set(game.Account, Server.Reward.Coins(coins));
        game.Pass(.5);

        wire.Delay(null, 6, Way.ToClient);
        game.SetUp(kind, "Blitz").Tap("Start");
        game.Pass(5);
        // Without this check the test could pass without meeting its case: the old refusal must
        // have arrived, while answers to the new request, 6 s late, are still out after 5 s.
        Assert.Contains(wire.Delivered, message => message.Name == "joinPublicBoardError");
        Assert.False(game.Sees("Not Enough Coins") || game.CanTap("Start"));
        wire.Mend();

        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal("arrow", State.board.modeType);
        Assert.Equal(game.Account.Coins, Wallet.coins);
    }

    [AvaloniaFact]
    public void A_refusal_that_may_be_an_earlier_ones_is_checked_by_asking_again()
    {
        // Any other server gets a new line for the next request, on which none of the last can come.
        using var game = new Testgame { HasPlainServer = false }.GoHome();
        var wire = game.World.Wire;
        // Without a count the drop lasts until Mend, so neither search reaches the server. The
        // board at the end can come only from a request repeated after that.
        wire.Drop("joinPublicBoard");
        game.SetUp().Tap("Start");
        game.PassUntil(() => Lobby.lobby.mayGiveUp);
        game.Press(PhysicalKey.Escape);
        game.Pass(.5);
        game.SetUp("4 Players", "Quick").Tap("Start");
        game.Pass(.5);

        wire.Mend();
        game.Hear("joinPublicBoardError", """{"message":"Already In Game"}""");

        game.PassUntil(() => Scenemanager.onBoard, 7);
        Assert.Equal(("quick", 4), (State.board.modeType, State.board.totalplayersinGame));
    }

    [AvaloniaFact]
    public void A_code_typed_while_the_last_one_is_on_its_way_takes_its_place()
    {
        using var game = Testgame.AtHome();
        string first = CodeOf(game, "arrow"), second = CodeOf(game, "quick");
        game.World.Wire.Delay(null, 3, Way.ToClient);
        game.EnterCode("Private", first);
        // The answer to the first code takes 3 s, so at 2.5 s it is still out. Only the way to the
        // client is slow; the server may have seated the player already.
        game.Pass(2.5);
        game.Type("Game code", second);
        game.Press(PhysicalKey.Enter);
        game.World.Wire.Mend();

        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(3);
        Assert.Equal((second, "quick"), ($"{game.SeatedAt!.Code}", State.board.modeType));
        Assert.Equal(game.Account.Coins, Wallet.coins);
    }

    [AvaloniaTheory]
    [InlineData("Private")]
    [InlineData("Team Up")]
    public void A_seat_by_code_is_taken_though_every_answer_was_lost(string kind)
    {
        using var game = Testgame.AtHome();
        var host = game.World.Join();
        game.Pass(.2);
        host.Emit(kind == "Private" ? "createPrivateBoard" : "createTeam", """{"modeType":"quick","betAmount":2000}""");
        game.Pass(.2);
        // Each name is lost once, so the client must ask again or learn of its seat from a later
        // message.
        foreach (string name in (string[])["boardJoined", "boardTotalPlayers", "teamJoined", "opponentTeamFound", "gameStarted"])
            game.World.Wire.Drop(name, times: 1);

        game.EnterCode(kind, host.Last(kind == "Private" ? "privateBoardCreated" : "teamCreated")["code"].Text!);

        // Waiting for the failure text too lets the next line report it, instead of a wait that
        // runs out.
        game.PassUntil(() => game.Sees("No answer came") || Scenemanager.onBoard || Lobby.lobby.isSeated);
        Assert.False(game.Sees("No answer came"));
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal(("quick", 2000), (State.board.modeType, State.board.currentBestAmount));
    }

    static string CodeOf(Testgame game, string mode)
    {
        var host = game.World.Join();
        game.Pass(.2);
        game.OtherSays(host, "createPrivateBoard", $$"""{"modeType":"{{mode}}","betAmount":2000}""");
        return host.Last("privateBoardCreated")["code"].Text!;
    }
}
