namespace Game;

public enum Callphase
{
    idle,

    /// <summary>The other has called, and it rings here.</summary>
    invited,

    /// <summary>It rings at the other's. From here on the player is in the call's room.</summary>
    calling,
    connecting,
    connected,

    /// <summary>The call has dropped, and both wait for it to come back.</summary>
    rebuilding,
}

/// <summary>A line about the call, for a while. The text may have a place for the other's name.</summary>
public sealed record Callnotice(string english, string picture, Countdown shown);
