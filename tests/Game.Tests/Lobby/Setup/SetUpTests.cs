using Avalonia.Input;

namespace Game.Tests;

public sealed class SetUpTests
{
    [Theory]
    [InlineData(0, "0", "0")]
    [InlineData(999, "999", "999")]
    [InlineData(1001, "1.001K", "1K")]
    [InlineData(1250, "1.25K", "1.2K")]
    [InlineData(1350, "1.35K", "1.4K")]
    [InlineData(999_999, "999.999K", "1000K")]
    [InlineData(1_234_500, "1.234M", "1.2M")]
    [InlineData(1_235_500, "1.236M", "1.2M")]
    [InlineData(123_456_789, "123.457M", "123.5M")]
    [InlineData(int.MaxValue, "2.147B", "2.1B")]
    [InlineData(2.5e18f, "2.5QT", "2.5QT")]
    [InlineData(1e21f, "1000QT", "1000QT")]
    [InlineData(-5000, "-5000", "-5000")]
    public void AmountsAreShortened(float amount, string text, string shopText) =>
        Assert.Equal((text, shopText), (Matchmaking.getBetAmuntInKM(amount), Matchmaking.getBetAmuntInKMShop(amount)));

    [AvaloniaFact]
    public void TheBetStepsThroughTheServersList()
    {
        using var game = Testgame.AtHome();
        State.bestAmountList = [500, 1000, 5000];
        (string mode, bool isPrivate, string steps, int[] bets)[] cases =
        [
            ("classic", false, "-+++-", [500, 500, 1000, 5000, 5000, 1000]),
            ("quick", false, "-++", [1000, 1000, 5000, 5000]),
            ("arrow", true, "+--", [0, 1000, 0, 0]),
            ("classic", true, "+-", [0, 500, 0]),
        ];
        foreach (var (mode, isPrivate, steps, bets) in cases)
        {
            var choice = new Matchmaking();
            choice.initialBetPlacement(mode, isPrivate);
            List<int> seen = [choice.bet];
            foreach (char step in steps)
            {
                (step == '+' ? (Action)choice.increaseBet : choice.decreaseBet)();
                seen.Add(choice.bet);
            }

            Assert.Equal(bets, seen);
        }
    }

    [AvaloniaFact]
    public void SetUpAndVersusPanelPromiseTheSamePrize()
    {
        using var game = Testgame.AtHome();
        State.twoplayersprize.first = 90;
        game.SetUp("2 Players", "Quick");
        Assert.True(game.Sees("3.6K"));
        game.Tap("Start");
        game.Pass(.5);
        Assert.True(game.Sees("REWARD  3.6K"));
    }

    [AvaloniaFact]
    public void StartFollowsThePurseAndTheChosenBet()
    {
        using var game = Testgame.AtHome();
        State.users.coins = 1999;
        game.SetUp();
        Assert.True(game.CanTap("Start"));

        game.Tap("Blitz");
        game.Press(PhysicalKey.Enter);
        Assert.True(game.Sees("Not enough coins"));
        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));

        State.users.coins = 2000;
        game.Pass(.1);
        Assert.True(game.CanTap("Start"));
    }

    [AvaloniaFact]
    public void APublicGameWaitsUntilTheServerHasClearedThePlayer()
    {
        using var game = Testgame.AtHome();
        State.usercanStartOrAcceptGameChallanges = false;
        game.Tap("2 Players");
        Assert.True(game.Sees("Loading Resources Please Wait.."));
        Assert.False(Gametypehandler.handler!.isOpen);
    }

    [AvaloniaFact]
    public void AClosedPanelLeavesNothingOfItsChoice()
    {
        using var game = Testgame.AtHome();
        game.SetUp("Private", "Quick").Tap("Play in teams of two");
        game.Press(PhysicalKey.Escape);
        game.Pass(.3);
        game.Tap("4 Players");
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal(("classic", false, false, 500), (State.modeType, State.isTeam, State.isPrivate, State.currentBestAmount));
    }

    [AvaloniaTheory]
    [InlineData(true, false, false, 25_000, "joinPublicBoard", "arrow", 5000)]
    [InlineData(true, false, false, 4999, null, "arrow", 5000)]
    [InlineData(true, true, false, 25_000, "createPrivateBoard", "arrow", 5000)]
    [InlineData(true, true, true, 25_000, "createPrivateTeamBoard", "arrow", 5000)]
    [InlineData(true, false, true, 25_000, "createTeam", "arrow", 5000)]
    [InlineData(false, false, false, 25_000, "joinPublicBoard", "arrow", 2000)]
    [InlineData(false, true, true, 25_000, "createPrivateTeamBoard", "classic", 0)]
    public void BackFromAGameTheSameKindIsReady(
        bool isReplay, bool isPrivate, bool isTeam, long coins, string? request, string mode, int bet)
    {
        using var game = Testgame.AtHome();
        (State.backFromGamePlay, State.openGameTypePanelAfterGamePlay) = (isReplay, !isReplay);
        (State.isPrivateInPreviousGameplay, State.isTeamInPreviousGameplay) = (isPrivate, isTeam);
        State.totalnumberofPlayersSelectedInPreviousGame = isPrivate && !isTeam ? 3 : 4;
        (State.gameTypeSelectedInPreviousGamePlay, State.betAmountInPreviousGameplay) = ("arrow", 5000);
        State.users.coins = game.Account.Coins = coins;
        Scenemanager.load(Scene.lobby);
        game.Pass(.5);

        bool startsByItself = isReplay && request == "joinPublicBoard";
        Assert.Equal(startsByItself, Lobby.lobby.stage != Joinstage.none);
        if (request is null)
        {
            Assert.True(game.Sees("Not enough coins"));
            return;
        }

        if (!startsByItself)
            game.Tap("Start");
        game.Pass(.2);
        var sent = Assert.Single(game.World.Wire.Received(request));
        Assert.Equal((mode, bet), (sent["modeType"].Text, sent["betAmount"].Int));
    }

    [AvaloniaFact]
    public void EveryCountryHasItsFlag()
    {
        using var game = Testgame.Launched();
        Assert.Equal(151, Enumerable.Range(-3, 160).Select(Flags.getCountryFlag).OfType<object>().Distinct().Count());
        Assert.Equal(["", "Saudi Arabia", "Chad", "Global", ""], new[] { -1, 3, 110, 150, 151 }.Select(Flags.GetCountryNameByIndex));
    }

    [Theory]
    [InlineData("""{"id":"1","username":"guest7"}""", "guest7", "")]
    [InlineData("""{"id":"1","name":"","username":"guest7","apple":{"id":"a","name":"Ann"}}""", "guest7", "")]
    [InlineData("""{"id":"1","apple":{"id":"a","name":"Ann"},"image":"http://a/b.png"}""", "Ann", "")]
    [InlineData("""{"id":"1","FB":{"id":"f","name":"Fay","dpUrl":"http://a/f"},"image":"dummy"}""", "Fay", "http://a/f")]
    [InlineData("""{"id":"1","name":"Mia","FB":{"name":"Fay","dpUrl":"http://a/f"},"image":"http://a/m.txt"}""", "Mia", "http://a/m.txt")]
    public void APlayerIsShownByTheBestNameAndPicture(string entry, string name, string picture)
    {
        var player = Assert.Single(Boardplayer.readAll(Payload.Parse($"[{entry},{{}},{entry}]")));
        Assert.Equal((name, picture), (player.name, player.picture));
    }
}
