namespace Server;

public static partial class Tables
{
    /// <summary>What everybody may try without credit. Unlike credit it does not expire: only a running call uses it up.</summary>
    public const int TrialCallSeconds = 10 * 60;
}
