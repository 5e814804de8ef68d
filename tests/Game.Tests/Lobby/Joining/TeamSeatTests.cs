/*
 * Follows a team whose second seat is empty, from the moment Waiting has created it. Left alone,
 * the seat goes to a computer player after a countdown; copying the code asks the server to keep
 * it for a partner. The tests check that this promise, the code and the bet survive cut lines,
 * restarts, messages and cancelling.
 */
namespace Game.Tests;

/// <summary>The partner's seat of a new team, and its code.</summary>
public sealed class TeamSeatTests
{
    [AvaloniaFact]
    public void The_player_is_told_when_a_resident_will_step_in()
    {
        using var game = Waiting();
        game.Pass(3);
        Assert.True(game.Sees("In 5 s a computer player takes the seat"));
        // PassUntil returns the time it took. With 3 s gone and 4 to 5 s left the text says 5, so
        // the countdown is rounded up.
        Assert.InRange(game.PassUntil(() => Lobby.lobby.stage == Joinstage.teamComplete), 4, 5);
    }

    [AvaloniaTheory]
    [InlineData("nothing")]
    [InlineData("line cut")]
    [InlineData("server restart")]
    public void A_copied_code_keeps_the_seat_for_the_partner(string mishap)
    {
        using var game = Waiting();
        game.TapEach("Copy the code");
        if (mishap == "line cut")
            game.World.Wire.Cut();
        if (mishap == "server restart")
            game.World.Restart();
        // Far longer than the countdown of about 8 s, so a seat that was not kept would have been
        // filled by now.
        game.Pass(90);
        Assert.True(game.Sees("The seat is kept for your partner."));

        var partner = game.World.Join();
        game.Pass(.2);
        game.OtherSays(partner, "joinTeam", $$"""{"code":"{{State.board.teamCode}}"}""");

        game.PassUntil(() => Scenemanager.onBoard);
        // The partner sits at place 2 and is compared by id, since a computer player there would
        // also start the game.
        Assert.Equal(partner.Id, State.board.playerAt(2)?.id);
    }

    [AvaloniaFact]
    public void A_server_that_announces_no_resident_is_promised_and_asked_nothing()
    {
        using var game = Testgame.AtHome();
        // residentIn is how the client knows that a computer player will come. Without it there
        // must be no countdown, and copying must not send keepTeamSeat.
        game.World.Wire.Edit("teamCreated", answer => answer.Remove("residentIn"));
        game.SetUp("Team Up").TapEach("Start", "Copy the code");

        Assert.False(game.Sees("computer player") || game.Sees("The seat is kept"));
        Assert.Empty(game.World.Wire.Received("keepTeamSeat"));
    }

    [AvaloniaFact]
    public void The_code_of_a_cancelled_team_is_not_shown_for_the_next_private_one()
    {
        using var game = Waiting();
        game.TapEach("Cancel the team", "Yes");

        game.Host(inTeams: true);

        Assert.True(game.Sees($"{game.ServerBoard.Code}"));
    }

    [AvaloniaFact]
    public void A_team_outlasts_a_message_from_the_server_and_gives_its_bet_back_when_cancelled()
    {
        using var game = Waiting();
        game.TapEach("Copy the code");
        game.Hear("errorMessageSent", """{"message":"Hello","isPanelVisible":true,"isButtonVisible":true}""").TapEach("Close");
        Assert.True(game.Sees("The seat is kept for your partner.") && game.CanTap("Cancel the team"));
        // The purse changes on the server right before the line is cut, so the last check covers
        // more than the returned bet.
        game.Own(Server.Reward.Diamonds(7)).World.Wire.Cut();

        game.Await("Cancel the team").TapEach("Cancel the team", "Yes");
        game.Pass(3);

        game.ExpectPurseOfLedger();
    }

    static Testgame Waiting()
    {
        var game = Testgame.AtHome();
        game.SetUp("Team Up").TapEach("Start");
        return game;
    }
}
