/*
 * Plays several games in a row and checks that ended boards, lobbies and components can be
 * collected. PlayOneBoard goes from the lobby through a whole game and back, and returns weak
 * references to what ended on the way. StillInMemory later forces a collection and names those
 * that survived. Component and sheet counts are compared as well, since a thing that is still
 * attached would not be among the ended ones.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Rules;

namespace Game.Tests;

/// <summary>An evening of games needs no more memory than its first game.</summary>
public sealed class LeftoverTests
{
    [AvaloniaFact]
    public void Boards_and_lobbies_that_were_left_leave_nothing_behind()
    {
        using var game = Testgame.AtHome();
        // Rounds 0 and 1 cover both kinds of game and set the baseline. ToList plays them now;
        // without it the lazy query would run only when read.
        var early = Enumerable.Range(0, 2).SelectMany(round => PlayOneBoard(game, round)).ToList();
        var (components, sheets) = (game.ComponentNames(), game.Window.layers.Children.Count);

        for (int round = 2; round < 6; round++)
            PlayOneBoard(game, round);

        Assert.Equal(components, game.ComponentNames());
        Assert.Equal(sheets, game.Window.layers.Children.Count);
        // Guards the next check, which an empty list would pass without proving anything.
        Assert.Contains(early, entry => entry.Name == nameof(BoardView));
        Assert.Empty(StillInMemory(early));
    }

    /// <summary>Returns the components and pages that have ended on the way.</summary>
    static List<(string Name, WeakReference Thing)> PlayOneBoard(Testgame game, int round)
    {
        bool isTeam = round % 2 == 1;
        // These strong references live in this method only; what it returns must not keep anything
        // alive.
        var seen = LiveThings(game).ToList();
        game.SitDown(isTeam ? Mode.Quick : Mode.Classic, players: isTeam ? 4 : 2, isTeam);
        Draw(game);
        game.TapEach("Chat", "Close");
        game.Finish().PassUntil(() => game.CanTap("Home"));
        seen.AddRange(LiveThings(game));
        game.Tap("Home");
        game.PassUntil(() => Scenemanager.inLobby);
        // Closes up to three popups that may follow a game, so that none of them counts as a
        // leftover.
        for (int popups = 0; popups < 3; popups++)
        {
            game.Pass(2);
            if (game.Window.layers.Top is not null)
                game.Window.layers.Escape();
        }

        game.Pass(1);
        Draw(game);
        // Ended means a component that is no longer alive or a view that has lost its parent.
        var ended = seen.Where(thing => thing is Component { IsAlive: false } or Control { Parent: null });
        return [.. ended.Select(thing => (thing.GetType().Name, new WeakReference(thing)))];
    }

    static IEnumerable<object> LiveThings(Testgame game) =>
        [.. GameLoop.Current.Components, .. game.Window.layers.GetVisualDescendants().Where(view => view is HomeView or BoardView)];

    /// <summary>
    /// Renders a real frame, so that the renderer also moves on from views that are gone.
    /// </summary>
    static void Draw(Testgame game)
    {
        game.Window.Show();
        game.Window.CaptureRenderedFrame()!.Dispose();
    }

    static List<string> StillInMemory(List<(string Name, WeakReference Thing)> left)
    {
        // Queued jobs may still hold references, so they run first. The second collection takes
        // what the finalizers have released.
        Dispatcher.UIThread.RunJobs();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return [.. left.Where(entry => entry.Thing.IsAlive).Select(entry => entry.Name)];
    }
}
