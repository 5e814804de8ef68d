/*
 * Plays server messages written by hand to a running client and checks what the lobby makes of
 * them. Some tests use Unanswered to lose the real request first, so that the message sent by the
 * test is the first answer the client gets. Others interfere with a lobby at rest, a waiting team
 * or a new search. The checks look mainly at what the player can see or tap.
 */
using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>Answers that a server may give, though ours does not.</summary>
[Trait("Server", "any")]
public sealed class OtherAnswersTests
{
    /// <summary>
    /// The seat numbers include one beyond a board of two (3) and one below zero (-1); the count of
    /// visible cards must be 2 for each.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(-1)]
    public void A_board_of_two_shows_two_seats_wherever_the_player_is_put(int seat)
    {
        using var game = Unanswered("2 Players", "joinPublicBoard");
        game.World.Wire.Send("boardJoined", $$"""{"locationId":{{seat}}}""");
        game.Pass(.5);
        // Controls made from templates join the visual tree during layout, so it is run before the
        // cards are counted.
        game.Window.UpdateLayout();
        Assert.Equal(2, game.Window.GetVisualDescendants().OfType<SeatcardView>().Count(card => card.IsVisible));
    }

    [AvaloniaFact]
    public void A_team_that_is_told_of_its_pending_request_stops_asking()
    {
        using var game = Unanswered("Team Up", "createTeam");
        game.World.Wire.Send("multipleBoardsJoinRequested", """{"locationId":0}""");
        game.Pass(6);
        // Only the first createTeam was dropped, so a repeated one would have reached the server
        // in these 6 s. An empty list therefore means that the client stopped asking.
        Assert.Empty(game.World.Wire.Received("createTeam"));
        game.World.Wire.Send("teamCreated", """{"code":4711}""");
        game.PassUntil(() => game.Sees("4711"), atMost: 1);
    }

    [AvaloniaFact]
    public void A_waiting_team_keeps_its_code_when_its_seats_are_listed()
    {
        using var game = Testgame.AtHome();
        game.SetUp("Team Up").Tap("Start");
        game.Pass(.5);
        // The list names the player alone and carries no code, so the client has to keep what it
        // learned when the team was created.
        game.World.Wire.Send("boardTotalPlayers", $$"""{"isTeam":true,"players":[{"id":"{{game.Account.Id}}","locationId":0}]}""");
        game.Pass(.5);
        Assert.True(game.Sees("Your team"));
    }

    [AvaloniaFact]
    public void A_team_that_comes_back_as_a_snapshot_still_shows_its_code()
    {
        using var game = Testgame.AtHome();
        // The snapshot has the mode and the bet but no code, which follows in a message of its
        // own. The view must join the two: quick is shown as Quick, 5000 as 5K.
        game.World.Wire.Send("boardStateSent", $$"""
            {"boardId":"b","status":0,"isTeam":true,"modeType":"quick","playerType":4,
             "players":[{"id":"{{game.Account.Id}}","locationId":0,"betAmount":5000}]}
            """);
        game.World.Wire.Send("waitingForTeamMember", """{"code":4711}""");
        game.Pass(1);
        Assert.All(["4711", "Quick", "Entry: 5K"], text => Assert.True(game.Sees(text), text));
    }

    [AvaloniaFact]
    public void An_early_finisher_who_seeks_the_next_game_is_not_led_back_to_the_last()
    {
        using var game = Testgame.AtHome();
        game.StartBoard("4 Players");
        // The id is read while the old board is still the current one, because State.board
        // describes the new one by the end.
        string last = State.board.boardId;
        game.Pass(1);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(.5);
        game.SetUp().Tap("Start");
        // This is a snapshot of the board just left, sent as if it were running, while the new
        // search is under way. Range(76, 16) fills boardState with the sixteen numbers 76 to 91.
        game.World.Wire.Send("boardStateSent", $$"""
            {"boardId":"{{last}}","status":1,"playerType":4,"boardState":[{{string.Join(',', Enumerable.Range(76, 16))}}],
             "players":[{"id":"{{game.Account.Id}}","locationId":0,"position":1},{"id":"rival","locationId":2}]}
            """);
        game.PassUntil(() => Scenemanager.onBoard);
        Assert.NotEqual(last, State.board.boardId);
    }

    [AvaloniaTheory]
    [InlineData("teamJoined")]
    [InlineData("opponentTeamFound")]
    public void News_of_a_team_that_nobody_asked_for_opens_nothing(string name)
    {
        using var game = Testgame.AtHome();
        game.Hear(name, """{"teamMembers":[{"id":"a"}],"opponentTeamMembers":[{"id":"b"}]}""").Pass(.5);
        // The home screen can still be tapped, so neither a board nor a cover has come up over it.
        Assert.True(game.CanTap("2 Players"));
    }

    [AvaloniaFact]
    public void An_accepted_invitation_waits_behind_a_cover_and_not_for_ever()
    {
        using var game = Testgame.AtHome();
        // The request is lost each time it is sent, so the wait must end by the client's own time
        // limit, here within 11 s.
        game.World.Wire.Drop("joinPrivateBoard");

        Lobby.lobby.joinPrivateBoard(4711);
        game.Pass(.5);

        Assert.True(game.Sees("Please wait") && !game.CanTap("2 Players"));
        game.PassUntil(() => game.Sees("No answer came. Please try again.") && game.CanTap("2 Players"), 11);
    }

    [AvaloniaFact]
    public void An_error_panel_without_a_message_says_something_and_can_be_closed()
    {
        using var game = Testgame.AtHome();
        // The message has no text and asks for a panel without a button. The client must supply
        // both, or the player would be stuck behind it.
        game.Hear("errorMessageSent", """{"isPanelVisible":true,"isButtonVisible":false}""").Pass(.5);
        Assert.True(game.Sees("The server reported a problem"));
        game.TapEach("Close");
        Assert.True(game.CanTap("2 Players"));
    }

    /// <summary>To lay a megabyte out takes seconds.</summary>
    [AvaloniaFact]
    public void Of_an_endless_message_only_the_start_is_shown()
    {
        using var game = Testgame.AtHome();
        // 200,000 times the five characters of "word " make a million.
        string endless = string.Concat(Enumerable.Repeat("word ", 200_000));
        game.Hear("errorMessageSent", $$"""{"message":"{{endless}}","isPanelVisible":true,"isButtonVisible":true}""").Pass(.5);
        // The lower bound shows that a good part of the text is still there, the upper one that it
        // was cut.
        Assert.InRange(game.Names().Max(name => name.Length), 500, 1000);
        game.TapEach("Close");
        Assert.True(game.CanTap("2 Players"));
    }

    [AvaloniaFact]
    public void An_error_panel_stops_the_count_of_the_pot()
    {
        using var game = Testgame.AtHome();
        // With gameStarted lost, the client stays on the versus view, where the pot would be
        // counted up.
        game.World.Wire.Drop("gameStarted");
        game.SetUp().TapEach("Start");
        game.Hear("errorMessageSent", """{"message":"Wait","isPanelVisible":true,"isButtonVisible":false}""").Pass(3);
        Assert.Equal("", game.Find<VersusView>().totalBet.Text);
    }

    /// <summary>
    /// Starts a request that the server does not get, and hands the running game to the caller, who
    /// disposes of it. Only one copy is dropped, so a repeat would be answered by the server; tests
    /// send their own answer soon after.
    /// </summary>
    static Testgame Unanswered(string kind, string request)
    {
        var game = Testgame.AtHome();
        game.World.Wire.Drop(request, times: 1);
        game.SetUp(kind).Tap("Start");
        game.Pass(.5);
        return game;
    }
}
