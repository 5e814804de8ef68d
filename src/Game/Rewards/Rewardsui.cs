namespace Game;

/// <summary>The two gifts that the player opens by hand: the magic pick and the capture chest. The server deals both.</summary>
public sealed partial class Rewardsui : Component
{
    const double usualWait = 8;

    /// <summary>Runs for as long as one of the two stages is open.</summary>
    Routine? show;

    bool isShowing => show is { IsRunning: true };

    protected override void Created()
    {
        Popups.holdWhile(this, () => isShowing);
        offerMagicPicks();
        offerChest();
    }

    protected override void Update(float seconds) => updateMagicPickStopWatchTimer();

    void open(Func<Task> stage)
    {
        if (!isShowing)
            show = Run(stage);
    }

    /// <summary>
    /// Asks once, and waits for as long as the server may have done it: if its answer doesn't come, a profile tells.
    /// </summary>
    /// <param name="isDone">What the profile shows then.</param>
    async Task<Linerequest> ask(string request, string answerName, string refusalName, Func<bool> isDone)
    {
        var asked = new Linerequest(request, Json.empty, answerName, refusalName) { patience = double.PositiveInfinity }.ask();
        bool isTaken = false;
        var closing = Routine.AtEnd(() =>
        {
            if (!isTaken)
                state.requestOwnProfile();
            asked.withdraw();
        });
        await asked.untilKnown(this);
        if (asked.isOpen && isDone())
            await Until(() => !asked.isOpen, usualWait);
        isTaken = asked.answer == answerName;
        closing.RunNow();
        return asked;
    }
}
