using Avalonia.VisualTree;

namespace Game.Tests;

/// <summary>
/// Every event that a scene has heard, 1,200 times within a second: whatever the server lets through, the window shows what it can and
/// lives on. New events are found by themselves.
/// </summary>
public sealed class FloodedMessageTests
{
    const int Frames = 20;
    const int CopiesAFrame = 60;
    const int Megabyte = 1024 * 1024;
    const int MostNewControls = 300;
    const int MostNewComponents = 60;
    const int MostMegabytes = 60;

    /// <summary>What the test itself and the reading of a message take for each of its letters.</summary>
    const int BytesALetter = 16;

    [AvaloniaTheory]
    [InlineData("clubs-room-seated")]
    [InlineData("company-bubbles")]
    [InlineData("call-2-invited")]
    [InlineData("social-online")]
    [InlineData("vip-waiting-phrases")]
    public void A_flood_of_any_event_leaves_the_window_alive(string scene)
    {
        string[] done = [];
        while (FloodUntilSceneEnds(scene, done) is { } flooded)
            done = [.. done, .. flooded];
        Assert.NotEmpty(done);
    }

    /// <summary>The events that have been sent; null when none is left.</summary>
    static List<string>? FloodUntilSceneEnds(string scene, string[] done)
    {
        using var game = Gallery.Open(scene, Language.english);
        var samples = game.World.Wire.Delivered.Where(message => message is { Way: Way.ToClient, IsAck: false })
            .ToLookup(message => message.Name, message => message.Body.Json);
        var events = SpoiledMessageTests.Events(game).Where(each => samples.Contains(each.Name) && !done.Contains(each.Name)).ToList();
        var place = Scenemanager.active;
        List<string> flooded = [];
        foreach (var (line, name) in events.TakeWhile(_ => Scenemanager.active == place))
        {
            if (game.World.Wire.IsOpen(line))
                Flood(game, line, name, samples[name].Last());
            flooded.Add(name);
        }

        game.TakeFaults();
        return flooded.Count > 0 ? flooded : null;
    }

    static void Flood(Testgame game, LineKind line, string name, string json)
    {
        game.Names();
        int controls = game.Window.GetVisualDescendants().Count();
        int components = GameLoop.Current.Components.Count();
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 0; frame < Frames; frame++)
        {
            for (int copy = 0; copy < CopiesAFrame; copy++)
                game.World.Wire.Send(name, json, line);
            game.Pass(game.FrameSeconds);
        }

        game.Names();
        long ofMessages = (long)Frames * CopiesAFrame * json.Length * BytesALetter;
        long megabytes = (GC.GetAllocatedBytesForCurrentThread() - allocated - ofMessages) / Megabyte;
        Assert.True(megabytes <= MostMegabytes, $"\"{name}\" took {megabytes} MB");
        Assert.InRange(game.Window.GetVisualDescendants().Count() - controls, int.MinValue, MostNewControls);
        Assert.InRange(GameLoop.Current.Components.Count() - components, int.MinValue, MostNewComponents);
    }
}
