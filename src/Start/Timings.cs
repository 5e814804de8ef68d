using Avalonia.Rendering.Composition;
using Engine;
using Game;

namespace Start;

/// <summary>Tells the bench, a line at a time, what only the program itself can see.</summary>
sealed class Timings : Component
{
    /// <summary>The step runs on another thread, as soon as what stands now is on the screen.</summary>
    public static Task WhenDrawn(Action step) =>
        ElementComposition.GetElementVisual(Client.window)!.Compositor.RequestCompositionBatchCommitAsync().Rendered
            .ContinueWith(_ => step(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);

    protected override void Started()
    {
        GameLoop.AddForRun(new ChatTimings());
        GameLoop.AddForRun(new MotionTimings());
        GameLoop.AddForRun(new BoardTimings());
        Run(() => SayWhenDrawn("first-frame", () => true));
        Run(() => SayWhenDrawn("home", IsHomeUsable));
        Run(() => SayWhenDrawn("clubs", () => Clubsdatamanager.instance is { userHaveClubsData: true }));
        if (WalkTimings.AreWanted)
            Run(BeginWalk);
    }

    /// <summary>For each frame: how long it took, the processor's time so far, whether a pawn is on its way, and a rest came before.</summary>
    protected override void Update(float seconds)
    {
        bool isWalking = Zozigamecontroller.luocontroller?.table.anyMoving == true;
        double processor = Environment.CpuUsage.TotalTime.TotalSeconds;
        Console.WriteLine(FormattableString.Invariant($"frame {seconds} {processor} {isWalking} {GameLoop.Current.Rest.WasTaken}"));
    }

    async Task BeginWalk()
    {
        await Until(IsHomeUsable);
        WalkTimings.Begin();
    }

    static bool IsHomeUsable() => Shared.connection.isLobbyLoaded && Shared.state.usercanStartOrAcceptGameChallanges;

    async Task SayWhenDrawn(string moment, Func<bool> hasCome)
    {
        await Until(hasCome);
        await WhenDrawn(() => Console.WriteLine(moment));
    }
}
