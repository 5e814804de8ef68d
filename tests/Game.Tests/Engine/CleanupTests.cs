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
        Assert.Equal(["microphone off", "camera off"], steps);

        owner.Destroy();
        Assert.Equal(2, steps.Count);
        Assert.Equal(how == "failed" ? 1 : 0, game.TakeFaults().Count);
    }

    sealed class Owner : Component;
}
