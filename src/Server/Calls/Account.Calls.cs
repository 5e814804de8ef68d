namespace Server;

public sealed partial class Account
{
    public double TrialCallSecondsUsed { get; set; }

    public bool HasPaidCalls(DateTimeOffset now) => HasVideoCredit(now) || IsMember(now);

    public bool MayCall(DateTimeOffset now) => HasPaidCalls(now) || TrialCallSecondsUsed < Tables.TrialCallSeconds;
}
