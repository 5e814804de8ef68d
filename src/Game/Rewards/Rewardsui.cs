namespace Game;

/// <summary>The two gifts that the player opens by hand: the magic pick and the capture chest. The server deals both.</summary>
public sealed partial class Rewardsui : Component
{
    const double secondsForAnswer = 8;

    /// <summary>Runs for as long as one of the two stages is open.</summary>
    Routine? show;

    /// <summary>It may still come, and be taken for the answer to a later request.</summary>
    bool hasMissedAnswer;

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

    /// <summary>Sends a request that is never repeated. Null if it is refused, or not answered in time.</summary>
    async Task<Payload?> ask(string request, string answerName, string refusalName)
    {
        Payload? answer = null;
        bool isRefused = false;
        bool isTaken = false;
        var hearing = tracker.handlers.Add(answerName, heard => answer ??= heard);
        var hearingRefusal = tracker.handlers.Add(refusalName, _ => isRefused = true);
        var asking = Routine.AtEnd(() =>
        {
            hearing();
            hearingRefusal();
            state.deleteInstanceIfAlreadyExist(request);

            // The server knows better than this client, and may have paid although its answer never came, or found the page closed.
            hasMissedAnswer |= !isTaken;
            if (hasMissedAnswer)
                state.requestOwnProfile();
        });
        state.send(request);
        await Until(() => answer is not null || isRefused, secondsForAnswer);
        isTaken = answer is not null;
        asking.RunNow();
        return answer;
    }
}
