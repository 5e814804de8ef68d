namespace Game;

// The caller pays. Credit is a span of time that ends by the clock; without any, the trial runs down while the two are connected.
// The server keeps the true count. What let a player call at the start of a game holds until its end, so no call is cut off.
public sealed partial class CallApp
{
    bool isCaller;

    /// <summary>0 where there is nothing to count: for a member, and for whoever was invited.</summary>
    public int creditSecondsLeft
    {
        get
        {
            if (!isCaller || state.subscribtionTime.IsRunning)
                return 0;
            return hasPaid ? state.totalvidoCreditsTime.WholeSecondsLeft : (int)Math.Ceiling(state.trialCallSeconds);
        }
    }

    static bool hasPaid => state.totalvidoCreditsTime.IsRunning || state.subscribtionTime.IsRunning;

    static bool mayCall => state.board.hasVideoCredit || hasPaid;

    void useUpTrial(float seconds)
    {
        if (phase == Callphase.connected && isCaller && !hasPaid)
            state.trialCallSeconds = Math.Max(0, state.trialCallSeconds - seconds);
    }
}
