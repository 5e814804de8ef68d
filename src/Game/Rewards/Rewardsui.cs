namespace Game;

/// <summary>The two gifts that the player opens by hand: the magic pick and the capture chest. The server deals both.</summary>
public sealed partial class Rewardsui : Component
{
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
}
