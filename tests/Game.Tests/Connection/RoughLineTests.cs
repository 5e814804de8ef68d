/*
 * Plays random sequences of network and server trouble and checks that the client always recovers.
 * Each seed gives one run: Play shakes the wire, lets Befall cause mishaps while numbered wishes
 * are sent, then calms everything and waits for the home screen. The numbers show whether a wish
 * was doubled or overtaken by another. Testgame and Random both take the seed, so a change in the
 * order of random draws changes what a known seed plays.
 */
using static Game.Tests.Line;

namespace Game.Tests;

/// <summary>Random runs of bad luck, from the very first sign-in on. A failing run is repeated by its seed.</summary>
public sealed class RoughLineTests
{
    const int Runs = 300;
    const int RunsInARow = 10;
    const int MishapsInARun = 10;

    /// <summary>
    /// With 300 runs in rows of 10 this gives 30 first seeds: 0, 10, 20 and so on to 290. Each test
    /// case plays its first seed and the nine after it.
    /// </summary>
    public static TheoryData<int> FirstSeeds => [.. Enumerable.Range(0, Runs / RunsInARow).Select(row => row * RunsInARow)];

    [AvaloniaTheory]
    [MemberData(nameof(FirstSeeds))]
    public void Whatever_befalls_the_line_the_home_screen_comes_back_and_nothing_is_doubled_or_reordered(int firstSeed) =>
        Assert.All(Enumerable.Range(firstSeed, RunsInARow), Play);

    static void Play(int seed)
    {
        // Odd seeds play with a remote server and even ones with a local one, so every row covers
        // both.
        using var game = new Testgame(seed) { FrameSeconds = .1, HasRemoteServer = seed % 2 == 1 };
        var chance = new Random(seed);
        int wishes = 0;
        game.Launch();
        Connection.logintoServer();
        Shake(game);
        for (int step = 0; step < MishapsInARun; step++)
        {
            Befall(game, chance);
            // Sends 0 to 3 wishes, each with a one in four chance of being a movePawn, which the
            // queue treats differently from a note.
            for (int left = chance.Next(4); left > 0; left--)
                Wish(chance.Next(4) == 0 ? "movePawn" : "note", wishes++);
            game.Pass(chance.NextDouble() * 4);
        }

        Calm(game);
        game.PassUntil(() => IsHome(game), atMost: 90);
        game.Pass(4);
        // Home is awaited a second time, since something late may still disturb the client within
        // the 4 seconds after it first got there.
        game.PassUntil(() => IsHome(game), atMost: 90);
        // Sent on the calm line without raising the count, so its number equals wishes and must be
        // the last to arrive.
        Wish("note", wishes);
        game.ExpectUsableHome(within: 15);

        // Link by link: what a dead link still held back may reach the server after its successor's events, and is not heard there.
        var delivered = game.World.Wire.MainLinks.SelectMany(link => link.Delivered);
        int[] arrived = [.. delivered.Where(IsWish).Select(message => message.Body.NeedInt("number"))];
        // Gaps are allowed, doubles and reversals are not: 0, 2, 3 passes, while 0, 2, 2 and 2, 1
        // fail.
        Assert.Equal(arrived.Distinct().Order(), arrived);
        Assert.Equal(wishes, arrived[^1]);
        Assert.Equal(game.Account.Coins, State.users.coins);
    }

    static bool IsHome(Testgame game) =>
        Connection.isAuthenticated && game.World.Server.Main.Sessions.Count == 1
        && State is { userhaveGameRules: true, eventqueue: [] };

    static bool IsWish(Message message) => message is { Way: Way.ToServer, IsAck: false, Name: "note" or "movePawn" };

    static void Wish(string name, int number)
    {
        State.send(name, $$"""{"number":{{number}}}""");
    }

    /// <summary>The wire itself doubles none of the player's wishes, so a second copy would be the client's doing.</summary>
    static void Shake(Testgame game)
    {
        game.World.Wire.Shake(new() { Delay = .2, Drop = .15, Cut = .03 });
        game.World.Wire.Shake(new() { Double = .2, Affects = message => !IsWish(message) });
    }

    static void Calm(Testgame game)
    {
        // The server has to run before the commands below can end its maintenance or silence.
        if (!game.World.IsRunning)
            game.World.Start();
        game.World.Server.Commands.EndMaintenance();
        game.World.Server.Commands.EndSilence();
        game.World.Wire.Mend();
        game.Network.IsAvailable = true;
    }

    static void Befall(Testgame game, Random chance)
    {
        var (world, wire) = (game.World, game.World.Wire);
        List<Action> mishaps =
        [
            wire.Cut,
            () => wire.IsOffline = true,
            () => wire.IsBlackHole = true,
            () => wire.Answer(TokenPath, 503, times: 2),
            () => game.Sleep(6 + chance.Next(60)),
            () => game.Network.IsAvailable = false,
        ];
        // These mishaps act on a running server, so they join the list only while there is one.
        if (world.IsRunning)
        {
            var commands = world.Server.Commands;
            mishaps.AddRange(world.Stop, world.Restart, commands.BeginSilence, () => commands.BeginMaintenance());
            mishaps.AddRange(world.Server.Main.Sessions.Select(session => (Action)(() => commands.Refuse(session.Account))));
        }

        // In three of five cases the earlier trouble ends first and the usual shaking starts
        // again; in the others mishaps pile up.
        if (chance.Next(5) < 3)
        {
            Calm(game);
            Shake(game);
            game.Pass(chance.NextDouble() * 3);
        }

        // One time in four nothing new happens.
        if (chance.Next(4) > 0)
            mishaps[chance.Next(mishaps.Count)]();
    }
}
