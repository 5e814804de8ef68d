/*
 * Checks how Boardplayer.readAll picks a name and a picture from the fields of an entry, and which
 * entries it drops.
 */
namespace Game.Tests;

public class BoardplayerTests
{
    /// <summary>
    /// A name wins over a username, and that over the name of a linked account; an empty name
    /// counts as missing. The image "dummy" gives way to the account's picture.
    /// </summary>
    [Theory]
    [InlineData("""{"id":"1","username":"guest7"}""", "guest7", "")]
    [InlineData("""{"id":"1","name":"","username":"guest7","apple":{"id":"a","name":"Ann"}}""", "guest7", "")]
    [InlineData("""{"id":"1","apple":{"id":"a","name":"Ann"},"image":"http://a/b.png"}""", "Ann", "")]
    [InlineData("""{"id":"1","FB":{"id":"f","name":"Fay","dpUrl":"http://a/f"},"image":"dummy"}""", "Fay", "http://a/f")]
    [InlineData("""{"id":"1","name":"Mia","FB":{"name":"Fay","dpUrl":"http://a/f"},"image":"http://a/m.txt"}""", "Mia", "http://a/m.txt")]
    public void A_player_is_shown_by_the_best_name_and_picture(string entry, string name, string picture)
    {
        // An empty object and a repeated entry surround the real one, and one player must remain.
        var player = Assert.Single(Boardplayer.readAll(Payload.Parse($"[{entry},{{}},{entry}]")));
        Assert.Equal((name, picture), (player.name, player.picture));
    }
}
