/*
 * Holds back the server's answer to a request for a room until the game has given up, then checks
 * that the game and the server agree on which room, if any, the player is in.
 */
namespace Game.Tests;

/// <summary>The club server lets a player into a room for which nobody waits any more.</summary>
public class LateEntryTests
{
    static Clubsdata? Room => Clubchatmanager.instance.chatdata;

    static Testgame GivenUp(string key)
    {
        var game = new Testgame().GoToClubs();
        // The 12 s outlast the game's patience, and the 8 s passed later let the answer arrive.
        // Being limited to one, the delay spares the next room.
        game.World.Wire.Delay("clubVisiter", 12, times: 1);
        game.Tap(key);
        game.PassUntil(() => game.Sees("The club server did not answer. Please try again."));
        game.Pass(.4);
        return game;
    }

    [AvaloniaTheory]
    [InlineData("Tea and Sixes")]
    [InlineData("Random join")]
    public void A_room_that_was_given_up_does_not_open_by_itself(string key)
    {
        using var game = GivenUp(key);
        game.Pass(8);
        Assert.Null(Room);
        Assert.Null(game.ClubRooms.RoomOf(game.Account));
    }

    [AvaloniaFact]
    public void The_room_that_is_asked_for_next_is_the_only_one_that_opens()
    {
        using var game = GivenUp("Tea and Sixes");
        game.Tap("Night Beats");
        game.Pass(8);
        Assert.Equal(("Night Beats", "Night Beats"), (Room?.name, game.ClubRooms.RoomOf(game.Account)?.Club.Name));
        Assert.Single(game.Tracked(), "club_visit_success");
    }
}
