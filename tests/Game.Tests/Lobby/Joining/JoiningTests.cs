/*
 * Follows a player from the Start button to the board while the simulated wire loses, doubles,
 * delays or cuts messages. A test sets the fault before the step it should hit, lets simulated
 * time pass, and compares three things: what the program shows, what State.board holds, and what
 * the server's boards and accounts say. Join is the shared path for single faults and also checks
 * that the board opens only once. Other tests cover refusals, giving up, playing again, and
 * finding a board or team after the program was killed.
 */
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>From Start to the board exactly once, whatever the wire does, and never a panel without a way back.</summary>
[Trait("Server", "any")]
public sealed partial class JoiningTests
{
    /// <summary>
    /// Enter on the open panel does the same as Start. The request is compared as a whole text, so
    /// a field that is added, renamed or moved breaks this test.
    /// </summary>
    [AvaloniaFact]
    public void Start_asks_for_the_chosen_game_and_shows_who_plays()
    {
        using var game = Testgame.AtHome();
        State.userHaveFreeUndo = true;
        game.SetUp().Press(PhysicalKey.Enter);
        game.PassUntil(() => game.Sees("Players found!"));

        Assert.Equal(
            """{"playerType":2,"locationId":0,"modeType":"classic","betAmount":500,"players":[],"freeUndo":true,"freeSix":false,"""
            + "\"mysteryRewardName\":\"\",\"mysteryRewardQuantity\":0}",
            Assert.Single(game.World.Wire.Received("joinPublicBoard")).Json);
        Assert.All(game.World.Server.Boards.Of(game.Account)!.Players, player => Assert.True(game.Sees(player.Account.Name)));
        // Two players at 500 each make the 1K.
        Assert.True(game.Sees("REWARD  1K"));
        // PassUntil returns the time that passed, counted here from the moment the players were
        // found: long enough to read the names, and no longer.
        Assert.InRange(game.PassUntil(() => Scenemanager.onBoard), .9, 1.2);
        Assert.Equal((2, 10, 1), (State.board.totalplayersinGame, State.board.timetorollDice, State.board.gamestatus));
    }

    /// <summary>
    /// Each message of a kind is lost, doubled and held back in a run of its own, and one last run
    /// loses the first of each together. The three messages of "2 Players" thus make 3 x 3 + 1 = 10
    /// joins.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players", "joinPublicBoard boardJoined gameStarted")]
    [InlineData("4 Players", "boardJoined gameStarted")]
    [InlineData("Team Up", "createTeam teamCreated teamJoined opponentTeamFound gameStarted")]
    [InlineData("Private", "createPrivateBoard privateBoardCreated")]
    [InlineData("Private teams", "createPrivateTeamBoard privateTeamBoardCreated boardTotalPlayers")]
    public void The_board_opens_once_whatever_is_lost_late_or_doubled(string kind, string messages)
    {
        Action<FaultyWire, string>[] faults =
        [
            (wire, name) => wire.Drop(name, times: 1),
            (wire, name) => wire.Double(name),
            (wire, name) => wire.Reorder(name, 7, times: 1),
        ];
        foreach (string name in messages.Split(' '))
        {
            foreach (var fault in faults)
                Join(kind, wire => fault(wire, name));
        }

        Join(kind, wire => messages.Split(' ').ToList().ForEach(name => wire.Drop(name, times: 1)));
    }

    /// <summary>
    /// Adds the time to the board and the time from there to the first roll, so that a gain in one
    /// may make up for the other.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players", false)]
    [InlineData("4 Players", false)]
    [InlineData("4 Players", true)]
    public void The_first_roll_comes_within_eight_seconds(string kind, bool isAnotherOnline)
    {
        using var game = Testgame.AtHome();
        if (isAnotherOnline)
            game.World.Join();
        Assert.InRange(game.StartBoard(kind) + game.PassUntil(() => game.CanTap("Roll the dice")), 0, 8);
    }

    /// <summary>
    /// Ends a first game by the rivals' leaving, then compares the terms of both boards. The raised
    /// bet and the chosen mode show that the terms are carried over and not the defaults.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("4 Players")]
    [InlineData("Team Up")]
    public void Play_again_leads_to_a_new_board_of_the_same_kind(string kind)
    {
        using var game = Testgame.AtHome();
        game.SetUp(kind, "Blitz").Tap("Raise the bet");
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(7);
        var first = game.World.Server.Boards.Of(game.Account)!;
        // In a team game the odd seats are the rivals, and the partner in seat 2 stays. ToList
        // makes a copy first, since players leave the board while the loop runs.
        foreach (var rival in first.Players.Where(player => first.Terms.IsTeam ? player.Seat % 2 == 1 : player.Seat > 0).ToList())
            first.Leave(rival);
        game.PassUntil(() => game.CanTap("Play again"));
        game.Tap("Play again");
        game.Pass(.5);
        // A team is not begun at once by "Play again": its panel opens, and Start must be tapped
        // there.
        if (first.Terms.IsTeam)
            game.Tap("Start");

        game.PassUntil(() => Scenemanager.onBoard);
        var second = game.World.Server.Boards.Of(game.Account)!;
        Assert.NotEqual(first.Id, second.Id);
        Assert.Equal((first.Terms, second.Id), (second.Terms, State.board.boardId));
    }

    /// <summary>
    /// Which faults come is random but set by the seed, so a failing run can be repeated. The wire
    /// shakes for 15 seconds and then has 25 to settle, and only the settled state is judged.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("Team Up")]
    [InlineData("Private")]
    public void On_a_shaken_wire_start_ends_at_the_board_or_at_home_with_the_bet(string kind)
    {
        for (int seed = 1; seed <= 8; seed++)
        {
            using var game = Testgame.AtHome(seed);
            long coins = game.Account.Coins;
            game.SetUp(kind, "Blitz").Tap("Raise the bet");
            game.World.Wire.Shake(new() { Delay = .3, Drop = .25, Double = .25, Reorder = .3, Cut = .12 });
            game.Tap("Start");
            game.Pass(15);
            game.World.Wire.Mend();
            game.Pass(25);

            var board = game.World.Server.Boards.Of(game.Account);
            // Program and server must agree on whether there is a board, and the account must lack
            // exactly its bet, or nothing without a board. The seed is part of both sides only so
            // that a failure names it.
            Assert.Equal((seed, board is not null, coins - (board?.Terms.Bet ?? 0)), (seed, Scenemanager.onBoard, game.Account.Coins));
            if (board is null)
                Assert.True(game.CanTap(kind), $"Seed {seed}: {string.Join(" | ", game.Names())}");
            else
                Assert.Equal((board.Id, "arrow", board.Terms.Bet), (State.board.boardId, State.board.modeType, State.board.currentBestAmount));
        }
    }

    /// <summary>
    /// Another player is already seeking, so the match is made at once, and the time that remains
    /// is the count of the coins. Seat 2 shows that the program joined the other's board and did
    /// not open its own.
    /// </summary>
    [AvaloniaFact]
    public void A_quick_start_waits_for_the_coin_count()
    {
        using var game = Testgame.AtHome();
        game.World.Join().Seek();
        Assert.InRange(game.StartBoard(), 2.2, 2.7);
        Assert.Equal(2, State.board.locationId);
    }

    /// <summary>
    /// Without coins the server refuses the request, but both forms of the refusal are dropped, so
    /// the program sees only silence. It must ask three times, report the trouble once, and then
    /// let the player leave.
    /// </summary>
    [AvaloniaFact]
    public void An_unanswered_request_is_repeated_reported_once_and_can_be_given_up()
    {
        using var game = new Testgame();
        // Reports are sent to the address of the simulated world, so that they can be found among
        // the requests of its wire.
        game.LogService = new(game.World.Address.ToString(), "reports", "secret");
        var wire = game.GoHome().World.Wire;
        game.World.Set(game.Account, Server.Reward.Coins(0));
        wire.Drop("joinPublicBoardError");
        wire.Drop("errorMessageSent");
        game.SetUp().Tap("Start");
        game.Pass(4);
        // While requests are still being repeated there is no way back yet.
        Assert.False(game.CanTap("Back"));

        game.PassUntil(() => Lobby.lobby.mayGiveUp);
        Assert.Equal(3, wire.Received("joinPublicBoard").Count);
        Assert.Single(wire.Requests, call => $"{call.Body}".Contains("boardNotJoined"));
        game.Press(PhysicalKey.Escape);
        game.Pass(11);
        // Still three: after giving up, no repeat may follow, or the player could be seated in a
        // game they no longer want.
        Assert.Equal(3, wire.Received("joinPublicBoard").Count);

        // Just enough for the smallest start, which shows that giving up has left nothing behind
        // that blocks the next one.
        game.World.Set(game.Account, Server.Reward.Coins(500));
        game.StartBoard();
    }

    /// <summary>
    /// The undo went with the request for the first team, which was then cancelled. Losing
    /// teamCreated forces a repeat of the second request, and [^1] takes that last one: it must be
    /// built from the present state and not from an older request.
    /// </summary>
    [AvaloniaFact]
    public void A_repeat_carries_only_what_the_player_has_now()
    {
        using var game = Testgame.AtHome();
        State.userHaveFreeUndo = true;
        game.SetUp("Team Up").Tap("Start");
        game.Pass(.5);
        game.Press(PhysicalKey.Escape);
        game.Tap("Yes");
        game.Pass(.5);

        game.World.Wire.Drop("teamCreated", times: 1);
        game.SetUp("Team Up", "Quick").Tap("Start");
        game.PassUntil(() => game.Sees("Your team"));
        Assert.Equal(
            """{"playerType":4,"locationId":0,"modeType":"quick","betAmount":2000,"accessType":"public","inviteeId":"","players":[],"""
            + "\"freeUndo\":false,\"freeSix\":false,\"mysteryRewardName\":\"\",\"mysteryRewardQuantity\":0}",
            game.World.Wire.Received("createTeam")[^1].Json);
    }

    /// <summary>
    /// The request itself is lost, so the server knows nothing and the refusal sent by hand is the
    /// only answer.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players", "joinPublicBoard", "joinPublicBoardError")]
    [InlineData("2 Players", "joinPublicBoard", "errorMessageSent")]
    [InlineData("Team Up", "createTeam", "createTeamError")]
    [InlineData("Private", "createPrivateBoard", "createPrivateBoardError")]
    [InlineData("Private", "createPrivateBoard", "errorMessageSent")]
    public void A_refusal_says_why_and_the_next_start_works(string kind, string request, string refusal)
    {
        using var game = Testgame.AtHome();
        var wire = game.World.Wire;
        wire.Drop(request, times: 1);
        game.SetUp(kind, "Blitz").Tap("Start");
        game.Pass(1.3);
        wire.Send(refusal, """{"message":"Not today","isPanelVisible":true,"isButtonVisible":true}""");
        game.Pass(.5);
        Assert.True(game.Sees("Not today"));
        if (refusal == "errorMessageSent")
            game.Tap("Close");
        game.Pass(11);
        // The lost request is not counted as received. An empty list therefore means that the
        // refusal has stopped the repeats, though there was time for several.
        Assert.Empty(wire.Received(request));

        // Depending on the refusal the panel is still open or the player is back at home, from
        // where it must be set up again.
        if (!game.CanTap("Start"))
            game.SetUp(kind, "Blitz");
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.Equal((kind == "Private", kind == "Team Up", "arrow"), (State.board.isPrivate, State.board.isTeam, State.board.modeType));
    }

    /// <summary>
    /// The server answers a lack of coins with two messages. The panel must show the reason, and no
    /// toast may say it a second time.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("Team Up")]
    public void A_refusal_that_comes_in_two_forms_is_shown_once(string kind)
    {
        using var game = Testgame.AtHome();
        game.World.Set(game.Account, Server.Reward.Coins(0));
        game.SetUp(kind).Tap("Start");
        game.Pass(.6);
        Assert.True(ErrorFromServer.errorFromServer.isShown);
        game.Window.UpdateLayout();
        Assert.Empty(game.Window.GetVisualDescendants().OfType<Toast>());
    }

    /// <summary>
    /// When a request is repeated although the first one succeeded, the server may refuse the copy.
    /// Such a refusal must not end the search of a player who already has a seat.
    /// </summary>
    [AvaloniaFact]
    public void A_refusal_of_a_repeat_leaves_the_seated_player_alone()
    {
        using var game = Testgame.AtHome();
        game.SetUp().Tap("Start");
        game.Pass(.5);
        game.World.Wire.Send("joinPublicBoardError", """{"message":"Already In Game"}""");
        game.Pass(.5);
        Assert.True(game.Sees("Finding players"));
    }

    /// <summary>
    /// The search dies with the line before any game has started. The coins are compared at the
    /// server, after a pause in which the bet can come back.
    /// </summary>
    [AvaloniaFact]
    public void A_search_that_ends_with_the_connection_leads_home_with_the_bet()
    {
        using var game = Testgame.AtHome();
        long coins = game.Account.Coins;
        game.SetUp().Tap("Start");
        game.Pass(.5);
        game.World.Wire.Cut();
        game.PassUntil(() => game.Sees("This game has already ended."));
        game.Pass(3.5);
        Assert.Equal(coins, game.Account.Coins);
        game.StartBoard();
    }

    /// <summary>
    /// The line is cut at the request on its way to the server, so no game ever existed and none
    /// can have ended.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2 Players", "joinPublicBoard")]
    [InlineData("Private", "createPrivateBoard")]
    [InlineData("Team Up", "createTeam")]
    public void A_game_whose_request_died_with_the_line_is_not_said_to_have_ended(string kind, string request)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.CutAt(request, Way.ToServer);
        game.SetUp(kind).Tap("Start");

        // Waits for either message, so that the wrong one fails at the next line with a clear
        // cause and not by running out of time.
        game.PassUntil(() => game.Sees("No answer came. Please try again.") || game.Sees("This game has already ended."), atMost: 10);
        Assert.False(game.Sees("This game has already ended."));
        game.Pass(1);
        game.SetUp(kind).Tap("Start");
        game.PassUntil(() => game.SeatedAt is not null);
    }

    /// <summary>
    /// The line dies with gameStarted, so the start is never heard. The board has to come from the
    /// state that is sent on rejoining, as rejoinedBoard shows.
    /// </summary>
    [AvaloniaFact]
    public void A_start_lost_with_the_connection_is_rejoined()
    {
        using var game = Testgame.AtHome();
        game.World.Wire.CutAt("gameStarted");
        game.StartBoard("4 Players", "Quick");
        Assert.Equal((true, "quick", 4), (State.board.rejoinedBoard is not null, State.board.modeType, State.board.totalplayersinGame));
    }

    /// <summary>
    /// Sends the first boardJoined and gameStarted again, word for word, after the player has left
    /// that board. They must open no board and must not set the lobby's stage either.
    /// </summary>
    [AvaloniaFact]
    public void Late_copies_from_the_last_board_open_nothing()
    {
        using var game = Testgame.AtHome();
        game.StartBoard();
        var wire = game.World.Wire;
        game.Pass(1);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        wire.Send("boardJoined", wire.Sent("boardJoined")[0].Json);
        wire.Send("gameStarted", wire.Sent("gameStarted")[0].Json);
        game.Pass(4);
        Assert.True(Scenemanager.inLobby);
        Assert.Equal(Joinstage.none, Lobby.lobby.stage);
    }

    /// <summary>
    /// Compares all that State.board knows before the kill and after the new launch. If
    /// boardStateSent is lost once, it has to be asked for again, so 8 seconds are allowed and not
    /// 2.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("4 Players", null)]
    [InlineData("4 Players", "boardStateSent")]
    [InlineData("Team Up", null)]
    [InlineData("Private", null)]
    public void A_killed_program_finds_its_board_again(string kind, string? lost)
    {
        using var game = Testgame.AtHome();
        game.StartBoard(kind, "Blitz");
        object before = Facts();
        game.Kill();
        if (lost is not null)
            game.World.Wire.Drop(lost, times: 1);
        game.Launch();

        game.PassUntil(() => Scenemanager.onBoard, atMost: lost is null ? 2 : 8);
        Assert.Equal(before, Facts());
        Assert.True(State.board.rejoinedBoard is not null);

        // Returns a tuple, which is compared by its values even as an object. Names are sorted
        // because the players may be listed in another order after rejoining.
        static object Facts() => (
            State.board.boardId, State.board.modeType, State.board.isTeam, State.board.isPrivate, State.board.privateGameCode, State.board.currentBestAmount, State.board.locationId,
            State.board.gameStarted, string.Join(' ', State.board.boardPlayers.Select(player => player.name).Order()));
    }

    /// <summary>
    /// The team's code comes back from the server on any computer, but its mode and bet are known
    /// only where "lastteam" was stored. Deleting that stands for another computer, where the panel
    /// must leave both out and not show the default entry of 500.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_killed_program_finds_its_waiting_team_again(bool isSameComputer)
    {
        using var game = Testgame.AtHome();
        game.SetUp("Team Up", "Blitz").Tap("Start");
        game.Pass(.5);
        string code = $"{State.board.teamCode}";
        if (!isSameComputer)
            Device.Preferences.Delete("lastteam");
        game.Pass(.1);
        game.Kill();
        game.Launch();
        game.PassUntil(() => game.Sees(code));
        Assert.Equal((isSameComputer, isSameComputer, false), (game.Sees("Entry: 2K"), game.Sees("Blitz"), game.Sees("Entry: 500")));

        game.Tap("Cancel the team");
        game.Tap("Yes");
        game.Pass(.5);
        game.StartBoard();
    }

    /// <summary>
    /// The program that shows the purse was not the one that paid the bet. It must take the bet off
    /// once if the game starts, and show the old sum if the team is cancelled.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_bet_of_a_team_that_was_found_again_leaves_the_purse_once_or_comes_back(bool plays)
    {
        using var game = Testgame.AtHome();
        long coins = game.Account.Coins;
        game.SetUp("Team Up", "Blitz").Tap("Start");
        game.Pass(.5);
        game.Kill();
        game.Launch();
        game.PassUntil(() => game.CanTap("Cancel the team"));

        if (plays)
            game.PassUntil(() => Scenemanager.onBoard);
        else
            game.TapEach("Cancel the team", "Yes");

        Assert.Equal(plays ? coins - State.board.currentBestAmount : coins, State.users.coins);
    }

    /// <summary>
    /// Plays one start with one disturbance. The fault is set after the panel is filled in and
    /// before Start is tapped, so that it hits only the messages of joining. "Private teams" is no
    /// kind of its own: it is the private panel with one more tap.
    /// </summary>
    static void Join(string kind, Action<FaultyWire> disturb)
    {
        using var game = Testgame.AtHome();
        long coins = game.Account.Coins;
        game.SetUp(kind.Replace(" teams", ""), "Blitz").Tap("Raise the bet");
        if (kind.EndsWith("teams"))
            game.Tap("Play in teams of two");
        disturb(game.World.Wire);
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);

        // Added to the board's scene as soon as that is open. If a late or doubled message opened
        // the board again, the scene would be replaced and the witness would die with it. The 8
        // seconds outlast the 7 by which a message may be held back.
        var witness = GameLoop.Add(new Witness());
        game.Pass(8);
        // Single also fails if a repeated request has made a second board at the server, even one
        // the player never saw.
        var board = Assert.Single(game.World.Server.Boards.All);
        Assert.True(witness.IsAlive, "The board was opened again.");
        // The bet is taken once, however often the request was sent.
        Assert.Equal(coins - board.Terms.Bet, game.Account.Coins);
        Assert.Equal(
            (board.Id, "arrow", board.Terms.Bet, board.Terms.IsTeam, board.Terms.IsPrivate, board.PlayerOf(game.Account)!.Seat),
            (State.board.boardId, State.board.modeType, State.board.currentBestAmount, State.board.isTeam, State.board.isPrivate, State.board.locationId));
    }

    /// <summary>Lives as long as the scene in which it was made.</summary>
    sealed class Witness : Component;
}
