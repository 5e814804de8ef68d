namespace Server;

public sealed partial class Account
{
    public double TrialCallSecondsUsed { get; set; }

    public int TrialCallSecondsLeft() => (int)Math.Ceiling(Math.Max(0, Tables.TrialCallSeconds - TrialCallSecondsUsed));

    public bool HasPaidCalls(DateTimeOffset now) => HasVideoCredit(now) || IsMember(now);

    public bool MayCall(DateTimeOffset now) => HasPaidCalls(now) || TrialCallSecondsLeft() > 0;
}
