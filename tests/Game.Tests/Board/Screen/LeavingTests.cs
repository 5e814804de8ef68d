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
    public void TheWarningNamesWhatIsLost(bool isPrivate, bool isInProgramme, string warning)
    {
        using var game = Testgame.OnBoard();
        State.isPrivate = isPrivate;
        State.cashProgramme = new() { isLoyal = isInProgramme, losingNP = 7, losingNPPrivate = 3 };

        game.Tap("Leave the game");

        Assert.True(game.Sees(warning));
    }

    [AvaloniaFact]
    public void EscapeAsksAndTakesTheQuestionBackButNotOnTheOwnTurn()
    {
        using var game = Testgame.OnBoard();
        game.Press(PhysicalKey.Escape);
        Assert.False(game.Sees("Stay"));

        game.Arrange(new Turn(2), []).Press(PhysicalKey.Escape);
        Assert.True(game.CanTap("Stay"));
        game.Press(PhysicalKey.Escape);
        game.Pass(.3);

        Assert.False(game.Sees("Stay"));
        Assert.Empty(game.World.Wire.Received("leaveBoard"));
    }

    [AvaloniaTheory]
    [InlineData("nothing", 1.5)]
    [InlineData("while rolling", 2.5)]
    [InlineData("request lost", 14)]
    [InlineData("answer lost", 7)]
    [InlineData("answer doubled", 1.5)]
    [InlineData("line cut", 9)]
    [InlineData("sleep", 9)]
    public void LeavingEndsAtHomeWithoutTheBetAndWithoutAResult(string trouble, double seconds)
    {
        using var game = Testgame.OnBoard(players: 4);
        var wire = game.World.Wire;
        Action cause = trouble switch
        {
            "while rolling" => () => game.Tap("Roll the dice"),
            "request lost" or "sleep" => () => wire.Drop("leaveBoard", times: 1),
            "answer lost" => () => wire.Drop("userLeft"),
            "answer doubled" => () => wire.Double("userLeft"),
            "line cut" => () => wire.CutAt("leaveBoard"),
            _ => wire.Mend,
        };
        cause();

        Leave(game);
        if (trouble == "sleep")
            game.Sleep(20);
        game.PassUntil(() => Scenemanager.inLobby, seconds);
        game.Pass(3);

        Assert.Null(game.World.Server.Boards.Of(game.Account));
        Assert.Equal((24_500, 24_500), (Wallet.coins, game.Account.Coins));
        Assert.True(game.CanTap("4 Players") && !game.Sees("Start"));
    }

    [AvaloniaFact]
    public void AfterARefusalTheGameGoesOnAndItsResultIsShown()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("leaveBoard");
        Leave(game);
        Assert.False(game.CanTap("Stay"));

        game.Hear("leaveBoardError", """{"message":"Not now"}""").Pass(.3);
        Assert.True(game.Sees("Not now") && game.CanTap("Roll the dice"));
        game.World.Wire.Mend();
        game.Finish().Pass(6);

        Assert.True(Scenemanager.onBoard);
        Assert.Equal(25_500, Wallet.coins);
        Assert.Empty(game.World.Wire.Received("leaveBoard"));
    }

    [AvaloniaFact]
    public void AServerThatAcknowledgesAndDoesNothingGivesTheKeysBack()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("userLeft");
        game.World.Wire.Drop("notInGame");

        Leave(game);
        game.PassUntil(() => game.Sees("Leaving did not work. Please try again."), 9);
        game.Pass(.3);

        Leave(game);
        game.PassUntil(() => Scenemanager.inLobby, 2);
    }

    [AvaloniaFact]
    public void AResultThatCrossesTheRequestLeadsHomeUnseen()
    {
        using var game = Testgame.OnBoard();
        game.World.Wire.Drop("leaveBoard");
        Leave(game);

        game.Announce([2, 0], [100, 0]);

        Assert.True(Scenemanager.inLobby);
        Assert.Contains("leave_game", game.Tracked());
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void MaintenanceTakesThePlayerOffTheBoard(bool beginsBeforeTheBoardOpens)
    {
        using var game = Testgame.AtHome();
        if (beginsBeforeTheBoardOpens)
        {
            game.SetUp().Tap("Start");
            game.PassUntil(() => State.sceneLoadingStarted);
            Socketevenetstracker.instance.dontMakeConection = true;
        }
        else
        {
            game.SitDown().Hear("disconnectClientSocket");
        }

        game.Pass(2);

        Assert.Single(game.World.Wire.Received("leaveBoard"));
        Assert.True(Scenemanager.inLobby);
    }

    internal static void Leave(Testgame game)
    {
        game.Tap("Leave the game");
        game.Tap("Leave");
    }
}
