/*
 * Runs the client against a simulated server whose messages are dropped or stripped of fields, and
 * checks that play, bets and prizes come out as they should. A test opens a Testgame, changes the
 * traffic through its Wire, drives the screen, lets game time pass and then reads the client's
 * state. An edit or drop has to be in place before the message it concerns is sent. Client state
 * such as Wallet, State and Connection is reached statically, so each test disposes its game at
 * the end.
 */
using System.Text.Json.Nodes;
using Rules;

namespace Game.Tests;

/// <summary>A server may leave out whatever is optional, and the player is no worse off.</summary>
public class SparingServerTests
{
    [AvaloniaTheory]
    [InlineData(404, true)]
    [InlineData(200, false)]
    public void Missing_build_information_holds_the_login_only_where_the_operator_has_asked_for_it(int remoteStatus, bool getsIn)
    {
        using var game = new Testgame();
        // The same body is sent in both cases, so the status decides: with 404 the maintenance
        // flag must be ignored and the guest gets in, with 200 it counts and the lobby stays shut.
        game.World.Wire.Answer("/remoteConfig.json", remoteStatus, """{"maintenance": "yes"}""");
        game.World.Wire.Answer("/buildInfo.json", 404);
        game.World.Wire.Answer("/deployments/buildInfo", 404);
        game.Launch().Tap("Play as guest");
        game.Pass(2);
        Assert.Equal(getsIn, Connection.isLobbyLoaded);
    }

    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("4 Players")]
    [InlineData("Team Up")]
    public void Rules_without_shares_promise_the_usual_prize(string kind)
    {
        using var game = new Testgame();
        // With the prizes gone from the rules, the 1K on the screen has to come from the client's
        // own fallback.
        game.World.Wire.Edit("rulesSent", rules => rules.Remove("prizes"));
        game.GoHome().SetUp(kind).Pass(1);
        Assert.Contains("1K", game.Names());
    }

    [AvaloniaFact]
    public void A_profile_without_friends_does_not_delay_a_join_by_code()
    {
        using var game = new Testgame();
        game.World.Wire.Edit("profileSent", profile => profile.Remove("friends"));
        game.GoHome().EnterCode("Private", "4711");
        // The half second is the point of the test: a join that first waited for a list of friends
        // would come too late.
        game.PassUntil(() => game.World.Wire.Received("joinPrivateBoard").Count == 1, atMost: .5);
    }

    [AvaloniaFact]
    public void The_bet_of_a_board_joined_by_code_is_found_out_when_no_list_names_it()
    {
        using var game = Testgame.AtHome();
        long coins = Wallet.coins;
        // Both messages that could name the bet lose it, so the client has to learn the 2000 in
        // another way.
        foreach (string list in (string[])["boardTotalPlayers", "gameStarted"])
            game.World.Wire.Edit(list, RemoveBets);
        var host = game.World.Join();
        game.Pass(.2);
        host.Emit("createPrivateBoard", """{"modeType":"quick","betAmount":2000}""");
        game.Pass(.2);
        game.EnterCode("Private", host.Last("privateBoardCreated")["code"].Text!);
        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(.1);
        host.Emit("startGame");
        game.Pass(2);
        // Comparing both at once shows that the bet is known and was paid exactly once: a missing
        // charge would leave coins, a double one coins - 4000.
        Assert.Equal((2000, coins - 2000), (State.board.currentBestAmount, Wallet.coins));
    }

    [AvaloniaFact]
    public void Also_an_event_that_passes_the_queue_asks_for_its_acknowledgement()
    {
        using var game = Testgame.AtHome();
        // Losing the start message forces the client to ask for the board state, and it is the
        // acknowledgement of that request which is looked for below.
        game.World.Wire.Drop("gameStarted");
        game.StartBoard();
        Assert.Contains(game.World.Wire.Delivered, message => message is { Name: "sendBoardState", IsAck: true });
    }

    [AvaloniaFact]
    public void A_player_who_does_not_begin_is_not_told_that_it_is_their_turn()
    {
        using var game = Testgame.OnBoard(seat: 2);
        Assert.DoesNotContain("Your turn", game.Names());
        Assert.Contains($"Turn of {game.Table.seat(0).name}", game.Names());
    }

    [AvaloniaFact]
    public void An_early_finisher_whom_the_server_keeps_seated_is_told_so_and_does_not_search_for_ever()
    {
        using var game = Testgame.OnBoard(players: 4);
        game.Finish();
        game.PassUntil(() => game.CanTap("Play again"));
        long coins = Wallet.coins;
        // Asks for a snapshot while the finished board still exists. It is kept as text and played
        // back later as the server's claim that the player still sits there.
        Connection.emit("sendBoardState", Json.empty);
        game.Pass(.2);
        string oldBoard = game.World.Wire.Sent("boardStateSent")[^1].Json;
        // The server must not answer the new search itself, or the refusal fed in by hand below
        // would compete with a real seat.
        game.World.Wire.Drop("joinPublicBoard");
        game.Tap("Play again");
        game.PassUntil(() => Lobby.lobby.hasAsked);
        game.Hear("multipleBoardsJoinRequested", """{"locationId":0}""").Hear("boardStateSent", oldBoard);
        game.PassUntil(() => game.Sees("Already In Game") && game.CanTap("2 Players"), atMost: 2);
        // Coins were counted after the first game had ended, so equality means that the refused
        // join cost nothing.
        Assert.Equal(coins, Wallet.coins);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_early_finisher_whom_the_server_keeps_seated_plays_on_and_hears_no_more_of_that_game(bool losesLine)
    {
        using var game = Testgame.OnBoard(players: 4);
        var wire = game.World.Wire;
        game.Finish();
        Connection.emit("sendBoardState", Json.empty);
        game.Pass(.2);
        string oldBoard = wire.Sent("boardStateSent")[^1].Json;
        game.TapWhenThere("Home").TapWhenThere("Close").Pass(1);
        wire.Drop("notInGame");
        if (losesLine)
        {
            wire.Edit("tokenAuthenticated", answer => answer["notInGame"] = false);
            wire.Cut();
            // Waiting for the loss first matters: right after the cut the flag may still be true,
            // and the second wait would then end before any reconnection.
            game.PassUntil(() => !Connection.isAuthenticated);
            game.PassUntil(() => Connection.isAuthenticated);
            game.Hear("boardStateSent", oldBoard);
        }

        // Counted after the reconnection, so that requests belonging to it don't weigh on the
        // result.
        int asked = wire.Received("sendBoardState").Count;
        for (int turn = 0; turn < 5; turn++)
        {
            int before = wire.Received("sendBoardState").Count;
            game.Hear("turnPassed", """{"locationId":1,"lastLocationId":0,"boardState":[]}""").Pass(2);
            // The old board is sent only if this turn made the client ask, as a server that keeps
            // the player seated would do.
            if (wire.Received("sendBoardState").Count > before)
                game.Hear("boardStateSent", oldBoard);
        }

        // One question is allowed over all five turns. A client that asked at each foreign turn
        // would reach 5.
        Assert.InRange(wire.Received("sendBoardState").Count - asked, 0, 1);
        game.Tap("2 Players");
        Assert.True(game.CanTap("Start"));
    }

    [AvaloniaTheory]
    [InlineData("sendBoardStateLite", "boardStateLiteSent")]
    [InlineData("sendBoardState", "boardStateSent")]
    public void A_board_state_that_says_only_where_the_game_stands_changes_neither_players_nor_rules(string request, string answer)
    {
        using var game = Testgame.OnBoard(Mode.Quick, players: 4, isTeam: true);
        // ToList takes the values now. A lazy query would be run after the snapshot and compare
        // the new state with itself.
        var before = State.board.boardPlayers.Select(player => (player.name, player.picture, player.dice)).ToList();
        game.World.Wire.Edit(answer, snapshot =>
        {
            Array.ForEach(["modeType", "isTeam", "boardId"], key => snapshot.Remove(key));
            foreach (var player in snapshot["players"]!.AsArray())
                Array.ForEach(["name", "username", "image", "dice"], key => player!.AsObject().Remove(key));
        });

        Connection.emit(request, Json.empty);
        game.Pass(.5);

        Assert.Equal(before, State.board.boardPlayers.Select(player => (player.name, player.picture, player.dice)));
        // The position must follow the server, while the board id, which the answer no longer
        // carries, must survive from before.
        Assert.Equal((game.ServerBoard.Position, game.ServerBoard.Id), (game.Board.position, State.board.boardId));
    }

    [AvaloniaFact]
    public void The_teams_bear_the_letters_that_the_server_gives_them()
    {
        using var game = Testgame.AtHome();
        // Swaps the letters of all players, so a client that derived teams from seats instead of
        // reading them would credit the wrong side. The edit precedes SitDown because the start
        // message is sent during it.
        game.World.Wire.Edit("gameStarted", started =>
        {
            foreach (var player in started["players"]!.AsArray())
                player!["team"] = (string?)player["team"] == "A" ? "B" : "A";
        });
        game.SitDown(players: 4, isTeam: true);
        // Read after sitting down, so that the difference below holds just what the announced
        // result pays.
        long coins = Wallet.coins;

        game.Announce([2, 1], [100, 0]);

        Assert.Equal(coins + 2 * Testgame.Bet, Wallet.coins);
    }

    /// <summary>
    /// Changes the message in place. It relies on a "players" array made of objects, and an entry
    /// without a bet passes unchanged.
    /// </summary>
    static void RemoveBets(JsonObject list)
    {
        foreach (var player in list["players"]!.AsArray())
            player!.AsObject().Remove("betAmount");
    }
}
