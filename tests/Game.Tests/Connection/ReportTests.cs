/*
 * Checks the reports about connection problems that the client posts to a log service. SignedIn
 * launches a game with or without such a service, the tests cause an outage or a problem, and
 * Reports parses the bodies of the requests posted to the report path. Without a service nothing
 * may be posted.
 */
namespace Game.Tests;

public sealed class ReportTests
{
    const string ReportPath = "/analytics/_doc/";

    [AvaloniaTheory]
    [InlineData(true, 3, new[] { "socketDisconnected", "socketDisconnected" })]
    [InlineData(true, 12, new[] { "socketDisconnected", "socket2ndRetryFailed", "socketDisconnected" })]
    [InlineData(false, 12, new string[0])]
    public void Each_outage_is_reported_and_a_long_one_once_more_in_a_run(bool hasService, double outage, string[] expected)
    {
        using var game = SignedIn(hasService);
        for (int round = 0; round < 2; round++)
        {
            game.World.Stop();
            game.Pass(outage);
            game.World.Start();
            game.Pass(10);
        }

        Assert.Equal(expected, Reports(game).Select(report => report["eventType"].Text));
    }

    [AvaloniaFact]
    public void A_stored_report_names_the_player_but_no_secret_and_is_marked_as_reconnected_once()
    {
        using var game = SignedIn(hasService: true);
        // The id contains a slash, so the later update must escape it as %2F to stay one segment
        // of the address.
        game.World.Wire.Answer(ReportPath, 201, """{"_id":"a/7"}""");
        State.InformServerAboutProblem("boardNotJoined");
        game.Pass(.5);
        State.updateMaintance();
        // The second call must not cause a second update.
        State.updateMaintance();
        game.Pass(.5);

        var report = Assert.Single(Reports(game));
        Assert.Equal(
            ["timestamp", "eventType", "userId", "responseCode", "response", "appVersion", "Platform", "deviceId", "ping"],
            report.Members.Select(member => member.Key));
        Assert.Matches(@"^2026-03-14T19:00:\d\dZ$", report["timestamp"].Text);
        Assert.Equal(Connection.getuserId(), report["userId"].Text);
        // The report has a deviceId member, but the plain device id must not occur anywhere in its
        // text.
        Assert.DoesNotContain(Connection.deviceId, report.Json);
        var update = Assert.Single(game.World.Wire.Requests, call => call.Address.AbsolutePath == "/analytics/_update/a%2F7");
        Assert.True(Payload.Parse(update.Body)["doc"]["reconnected"].Flag);
        // The accented letter in the password makes this value depend on the character encoding
        // used for the header.
        Assert.Equal("Basic cmVwb3J0czpz6XNhbWU=", update.Authorization);
    }

    static Testgame SignedIn(bool hasService)
    {
        var game = new Testgame();
        // Set before the launch, so that it already applies to the first connection.
        game.LogService = hasService ? new(game.World.Address.ToString(), "reports", "sésame") : null;
        game.Launch(stored => stored.SetText("guestlogin", "yes"));
        game.PassUntil(() => State.userhaveGameRules);
        return game;
    }

    static IEnumerable<Payload> Reports(Testgame game) =>
        game.World.Wire.Requests.Where(call => call.Address.AbsolutePath == ReportPath).Select(call => Payload.Parse(call.Body));
}
