/*
 * Checks the club and chat lines that a player has beside the main one, and the limits on the size
 * of events. The first test uses an echo on a side line, sends the player away in one of three
 * ways and tries the echo again over a new connection. The second sends 100,000 characters and
 * looks at which single answer comes back.
 */
namespace Server.Tests;

public sealed class SideLineTests : WorldTests
{
    [Theory]
    [InlineData(LineKind.Club, "deletion")]
    [InlineData(LineKind.Club, "refusal")]
    [InlineData(LineKind.Club, "maintenance")]
    [InlineData(LineKind.Chat, "deletion")]
    [InlineData(LineKind.Chat, "refusal")]
    [InlineData(LineKind.Chat, "maintenance")]
    public void Who_is_sent_away_is_served_on_no_line(LineKind kind, string why)
    {
        var line = kind == LineKind.Club ? World.Server.Club : World.Server.Chat;
        line.On("echo", (session, request) => session.Send("echoed", new() { ["word"] = request["word"].Text }));
        var player = World.Join();
        var side = player.On(kind);
        side.Emit("echo", """{"word":"before"}""");

        Action sendAway = why switch
        {
            "deletion" => () => player.Emit("deleteAccount"),
            "refusal" => () => World.Server.Commands.Refuse(player.Account),
            _ => () => World.Server.Commands.BeginMaintenance(),
        };
        sendAway();
        World.Settle();
        // The open line has to be ended by the sending away itself, before the player tries to
        // come back.
        Assert.Empty(line.Sessions);
        side.Connect();
        side.Emit("echo", """{"word":"after"}""");

        Assert.Equal(["before"], side.All("echoed").Select(answer => answer["word"].Text));
    }

    /// <summary>
    /// Without a limit of its own the event is too large and gets the general error. With one of
    /// 200,000 the same text passes as "image", but under "name" it goes to the handler given to
    /// Limit.
    /// </summary>
    [Theory]
    [InlineData(false, "errorMessageSent")]
    [InlineData(true, "taken")]
    [InlineData(true, "refused", "name")]
    public void An_event_above_its_limit_is_refused_aloud_and_not_handled(bool isAllowed, string answer, string key = "image")
    {
        World.Server.Main.On("picture", (session, _) => session.Send("taken"));
        if (isAllowed)
            World.Server.Main.Limit("picture", 200_000, (session, _) => session.Send("refused"));
        var player = World.Join();
        // The messages from joining are dropped, so that the answer is the only one left to
        // compare.
        player.Forget();

        player.Emit("picture", $$"""{"{{key}}":"{{new string('a', 100_000)}}"}""");

        Assert.Equal([answer], player.Heard.Select(message => message.Name));
    }
}
