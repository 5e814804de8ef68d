namespace Game;

// The caller pays. Credit is a span of time that ends by the clock. What let a player call at the start of a game holds until its end, so no
// call is cut off.
public sealed partial class CallApp
{
    bool isCaller;

    /// <summary>0 where there is nothing to count: for a member, and for whoever was invited.</summary>
    public int creditSecondsLeft => isCaller && !state.subscribtionTime.IsRunning ? state.totalvidoCreditsTime.WholeSecondsLeft : 0;

    static bool mayCall => state.board.hasVideoCredit || state.totalvidoCreditsTime.IsRunning || state.subscribtionTime.IsRunning;
}
