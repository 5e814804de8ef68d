namespace Server;

public static partial class Reasons
{
    public const string Referral = "referral";
    public const string Referred = "referred";
}

public static partial class Tables
{
    /// <summary>What the first invite earns, and what each invited friend gets. Every further invite earns one more.</summary>
    public const int FewestReferralGems = 10;

    public const int MostReferralGems = 30;

    /// <summary>For each invite of a loyal player.</summary>
    public const int ReferralPoints = 5;

    /// <summary>For the invited friend, after the game that earns the referral.</summary>
    public static readonly IReadOnlyList<Reward> ReferredFirstGame = [Reward.Coins(1_000)];

    public static int ReferralGems(int collectedBefore) => Math.Min(FewestReferralGems + collectedBefore, MostReferralGems);
}
