namespace Game.Tests;

/// <summary>Steps that the tests of the connection share.</summary>
static class Line
{
    public const string TokenPath = "/users/createToken";

    /// <summary>Queues events, each marked with its place in the call, and runs the queue.</summary>
    public static void Send(params string[] names)
    {
        foreach (var (place, name) in names.Index())
            State.addeventtoList(name, $$"""{"place":{{place}}}""");
        State.executeQueueevents();
    }

    /// <summary>Without the question for the own profile, which each new line brings.</summary>
    public static string[] Arrived(this Testgame game) =>
    [
        .. game.World.Wire.Delivered
            .Where(message => message is { Way: Way.ToServer, Line: LineKind.Main, IsAck: false, Name: not "sendProfile" })
            .Select(message => message.Name),
    ];

    /// <summary>At home, with everything asked and answered, and nothing on the wire's record.</summary>
    public static Testgame Quiet()
    {
        var game = Testgame.AtHome();
        game.Pass(1);
        game.World.Wire.Forget();
        return game;
    }

    public static void ExpectUsableHome(this Testgame game, double within = 5)
    {
        game.PassUntil(() => Connection is { isAuthenticated: true, isLobbyLoaded: true, coversLobby: false }, within);
        game.PassUntil(() => State is { userhaveGameRules: true, usercanStartOrAcceptGameChallanges: true, eventqueue: [] }, within);
        game.Pass(.5);
        Assert.True(game.CanTap("2 Players"), string.Join(" | ", game.Names()));
        Assert.Single(game.World.Wire.MainLinks, link => link.IsOpen);
    }
}
