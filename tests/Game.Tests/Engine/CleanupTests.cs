/*
 * Checks the two ways in which a component's routines could leave something behind: clean-up
 * actions that are lost or run twice, and a destroyed component that stays in memory. Each test
 * launches a test game, lets a routine wait inside an owner and then ends one of them.
 */
using System.Runtime.CompilerServices;

namespace Game.Tests;

public sealed class CleanupTests
{
    [AvaloniaTheory]
    [InlineData("done")]
    [InlineData("failed")]
    [InlineData("stopped")]
    [InlineData("destroyed")]
    public void A_routine_cleans_up_once_and_in_reverse_however_it_ends(string how)
    {
        using var game = Testgame.Launched();
        var owner = GameLoop.Add(new Owner());
        var answer = new TaskCompletionSource();
        List<string> steps = [];
        var routine = owner.Run(async () =>
        {
            Routine.AtEnd(() => steps.Add("camera off"));
            Routine.AtEnd(() => steps.Add("microphone off"));
            await answer.Task;
        });

        Action end = how switch
        {
            "done" => answer.SetResult,
            "failed" => () => answer.SetException(new InvalidOperationException()),
            "stopped" => routine.Stop,
            _ => owner.Destroy,
        };
        end();
        game.Pass(.1);
        // The camera was registered first and the microphone second, so the last one registered
        // has to run first.
        Assert.Equal(["microphone off", "camera off"], steps);

        // In the "destroyed" case this is a second destroying; in all four cases the count has to
        // stay at 2.
        owner.Destroy();
        Assert.Equal(2, steps.Count);
        // Only the exception set on the answer counts as a fault. Stopping and destroying are
        // ordinary ends and report none.
        Assert.Equal(how == "failed" ? 1 : 0, game.TakeFaults().Count);
    }

    [AvaloniaFact]
    public void A_routine_that_is_still_remembered_does_not_keep_its_destroyed_component_in_memory()
    {
        using var game = Testgame.Launched();
        var (routine, owner) = WaitAndBeDestroyed();

        game.Pass(.1);
        GC.Collect();

        Assert.False(owner.IsAlive);
        Assert.False(routine.IsRunning);
    }

    /// <summary>
    /// Inlined into the test, the local owner could still count as a live reference during
    /// GC.Collect, and the weak reference would not be cleared.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static (Routine Routine, WeakReference Owner) WaitAndBeDestroyed()
    {
        var owner = GameLoop.Add(new Owner());
        var routine = owner.After(60, () => { });
        owner.Destroy();
        return (routine, new(owner));
    }

    sealed class Owner : Component;
}
