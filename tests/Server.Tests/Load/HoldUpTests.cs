using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>
/// Every event of every line and every route gets the largest and the most awkward input that it lets through, on a server with a long
/// history. None may hold up the loop, on which everybody's games run. New events, routes and keys are found by themselves.
/// </summary>
public sealed class HoldUpTests(BusyServer server) : IClassFixture<BusyServer>, IDisposable
{
    const double MostMilliseconds = 50;

    public void Dispose() => server.Disperse();

    /// <summary>A new table is to be filled by <see cref="LongHistory"/>, so that every event meets its long list.</summary>
    [Fact]
    public void Every_list_of_an_account_is_long()
    {
        string[] shortByNature = ["bought_goods", "features", "reports", "tokens"];

        Assert.Empty(server.TablesWithoutHistory.Except(shortByNature));
    }

    [Theory]
    [InlineData(LineKind.Main)]
    [InlineData(LineKind.Club)]
    [InlineData(LineKind.Chat)]
    public void No_event_holds_everybody_up(LineKind line) => ExpectQuickSteps(
        from name in server.LineOf(line).Names.Order()
        from request in AwkwardInput.Requests.TakeWhile((_, index) => index == 0 || !server.HasLostAccount)
        select ($"\"{name}\" {request.ToJsonString()}", (Action)(() => server.Send(line, name, request))));

    [Fact]
    public void No_request_holds_everybody_up() => ExpectQuickSteps(
        from route in server.World.Server.Web.All.Order()
        from body in AwkwardInput.Bodies
        select ($"{route.Method} {route.Path} {body}", (Action)(() => server.Ask(route.Method, route.Path, body))));

    [Theory]
    [InlineData(LineKind.Main)]
    [InlineData(LineKind.Club)]
    [InlineData(LineKind.Chat)]
    public void No_arrival_or_departure_holds_everybody_up(LineKind line) => ExpectQuickSteps(
    [
        ("arriving", () => server.Connect(line)),
        ("arriving once more", () => server.Connect(line)),
        ("leaving", () => server.HangUp(line)),
    ]);

    [Fact]
    public void No_resident_who_comes_or_goes_holds_hundreds_up_who_know_them_all()
    {
        server.Gather(300);

        ExpectQuickSteps([("half a minute", () => server.Pass(seconds: 30))]);
    }

    [Fact]
    public void Nothing_that_is_done_in_a_crowded_club_holds_everybody_up()
    {
        string[] crowd = server.GatherInClub(300);
        Assert.True(server.World.Server.Feature<ClubRooms>().Open.Single().People.Count > crowd.Length);
        JsonObject Request() => new()
        {
            ["clubId"] = LongHistory.AnotherClub,
            ["_id"] = LongHistory.AnotherClub,
            ["itemId"] = "gift-rose",
            ["itemCount"] = 1,
            ["receivers"] = Json.List(crowd),
            ["position"] = 3,
        };

        ExpectQuickSteps(
            from name in server.World.Server.Club.Names.Order()
            select ($"\"{name}\"", (Action)(() => server.Send(LineKind.Club, name, Request()))));
    }

    void ExpectQuickSteps(IEnumerable<(string Name, Action Deed)> deeds)
    {
        const int LongestName = 200;
        var slow =
            from deed in deeds
            let milliseconds = server.LongestStep(deed.Deed, MostMilliseconds)
            where milliseconds > MostMilliseconds
            select $"{milliseconds:f0} ms for {deed.Name[..Math.Min(deed.Name.Length, LongestName)]}";
        Assert.Empty(slow.Take(10));
        Assert.Empty(server.World.Faults);
    }
}
