namespace Server;

public static partial class Reasons
{
    public const string Picture = "picture";
    public const string SignIn = "signIn";
}

public static partial class Tables
{
    /// <summary>What a new picture costs before the wait for a free one is over.</summary>
    public const int PictureGems = 10;

    public static readonly TimeSpan PictureWait = TimeSpan.FromDays(1);
}
