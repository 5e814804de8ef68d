namespace Game;

/// <summary>A way from the Rewards tab to a page of some feature. What may change is asked for while the tab is shown.</summary>
/// <param name="title">In English.</param>
public sealed record Rewarddoor(string title, string picture, Tone tone, Action open)
{
    /// <summary>In the player's language.</summary>
    public Func<string> detail { get; init; } = () => "";

    public Func<int> badge { get; init; } = () => 0;

    public Func<bool> isShown { get; init; } = () => true;

    /// <summary>A shut door is dark and takes no taps.</summary>
    public Func<bool> isOpen { get; init; } = () => true;
}
