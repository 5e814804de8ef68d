using Avalonia.Rendering.Composition;
using Engine;
using Game;

namespace Start;

/// <summary>Tells the bench, a line at a time, what only the program itself can see.</summary>
sealed class Timings : Component
{
    protected override void Started()
    {
        Run(() => SayWhenDrawn("first-frame", () => true));
        Run(() => SayWhenDrawn("home", () => Socketconnection.connection.isLobbyLoaded && Multiplayersettings.instance.usercanStartOrAcceptGameChallanges));
    }

    protected override void Update(float seconds) => Console.WriteLine($"frame {(int)(seconds * 1e6)}");

    async Task SayWhenDrawn(string moment, Func<bool> hasCome)
    {
        await Until(hasCome);
        await ElementComposition.GetElementVisual(Client.window)!.Compositor.RequestCompositionBatchCommitAsync().Rendered
            .ContinueWith(_ => Console.WriteLine(moment), TaskScheduler.Default);
    }
}
