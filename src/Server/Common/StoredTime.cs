namespace Server;

/// <summary>The seconds since 1970 that most tables keep.</summary>
static class StoredTime
{
    /// <summary>In a damaged row they may be none that a date can hold. Then it is the nearest that can be.</summary>
    public static DateTimeOffset Of(long second) => DateTimeOffset.FromUnixTimeSeconds(
        Math.Clamp(second, 0, DateTimeOffset.MaxValue.ToUnixTimeSeconds()));
}
