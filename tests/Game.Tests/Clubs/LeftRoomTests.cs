/*
 * Follows a club, moves to another before the answer comes, and checks that the late answer does
 * not touch the second room.
 */
namespace Game.Tests;

public class LeftRoomTests
{
    const string Followed = "You are now following this club.";

    [AvaloniaFact]
    public void An_answer_about_a_club_that_the_player_has_left_changes_nothing_in_the_next()
    {
        using var game = new Testgame().EnterClub();
        var first = game.ServerRoom.Club;
        game.World.Wire.Reorder("clubFollowed", 8, times: 1);
        game.Tap("Follow");
        game.Pass(1);
        game.Tap("Leave the room");
        game.Act(() => Clubentry.instance.visit(game.ClubNamed("Night Owls").Id));
        game.PassUntil(() => Clubchatmanager.instance.chatdata?.name == "Night Owls");
        game.PassUntil(() => game.CanTap("Follow"), 1);

        // PassUntil throws when its time runs out, so the exception is the proof that the notice
        // did not appear within 8 s.
        Assert.Throws<TimeoutException>(() => game.PassUntil(() => game.Sees(Followed), 8));
        Assert.True(game.Clubs.Ties.Of(first, game.Account).Follows);
        game.TapInClubs("Follow");
        Assert.True(game.Sees(Followed) && game.CanTap("Join"));
    }
}
