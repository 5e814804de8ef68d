/*
 * Checks how many players may be connected, from one address and in all, and what the one who
 * comes too late is told. The first test fills the places by hand through PlayerLimit.Take, next
 * to one player who is really connected. The second uses up a PlayerLimit of its own, and the
 * third counts how often World.Serve calls back for a sign-in.
 */
using System.Globalization;

namespace Server.Tests;

public sealed class PlayerLimitTests : WorldTests
{
    [Theory]
    [InlineData("203.0.113.7", 1000, "Too many players are connected from your address.")]
    [InlineData(null, 8000, "The server is full.")]
    public void Who_finds_no_place_left_is_told_why_and_gets_the_next_one(string? caller, int places, string reason)
    {
        // Both join before their caller is set, so Ann has to connect anew to hold a place under
        // it.
        var (ann, bob) = (World.Join(), World.Join());
        (ann.Caller, bob.Caller) = (caller, caller);
        bob.Disconnect();
        ann.Connect();
        // Counting starts at 1 because Ann holds a place already: of 1000, the loop takes 999.
        for (int taken = 1; taken < places; taken++)
            World.Server.PlayerLimit.Take(caller);

        bob.Connect();
        Assert.False(bob.IsSignedIn);
        Assert.StartsWith(reason, bob.Last("errorMessageSent")["message"].Text);

        // Whoever comes back while the old line is still open has that one's place.
        ann.Connect();
        Assert.True(ann.IsSignedIn);

        ann.Disconnect();
        bob.Connect();
        Assert.True(bob.IsSignedIn);
    }

    [Fact]
    public void Where_the_system_grants_few_connections_the_server_is_full_before_it_has_none_left()
    {
        var places = new PlayerLimit(mostConnections: 1000);
        // Take is called twice for each player: were Players 200, 400 calls would find a place and
        // the next would be refused.
        for (int line = 0; line < 2 * places.Players; line++)
        {
            Assert.Null(places.WhyNoneIsLeft(caller: null));
            places.Take(caller: null);
        }

        Assert.NotNull(places.WhyNoneIsLeft(caller: null));
        Assert.InRange(places.Players, 100, 300);
    }

    /// <summary>All others make room when too many stand there.</summary>
    [Theory]
    [InlineData("socket.io/?accessToken={0}", true)]
    [InlineData("club/socket.io/?accessToken={0}&userId={1}", true)]
    [InlineData("chat?accessToken={0}&userId={1}", true)]
    [InlineData("socket.io/?accessToken=another", false)]
    [InlineData("chat?accessToken={0}&userId=another", false)]
    [InlineData("voice?ticket=another", false)]
    public void The_host_hears_which_line_is_a_players(string line, bool isPlayers)
    {
        var player = World.Join();
        using var socket = new FedSocket();
        socket.Say("40");
        int signIns = 0;

        // string.Format ignores arguments without a placeholder, so one call serves the lines that
        // name no token or id.
        _ = World.Serve(new(World.Address, string.Format(CultureInfo.InvariantCulture, line, player.Token, player.Id)), socket, () => signIns++);
        World.Settle();

        Assert.Equal(isPlayers ? 1 : 0, signIns);
    }
}
