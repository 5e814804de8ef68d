namespace Game.Tests;

/// <summary>One request that has answers, played from the home page. Its steps share what the game holds for it.</summary>
public sealed record Crossing(Action Make, Action GiveUp, Action ExpectEnd)
{
    /// <summary>What must be there before the request.</summary>
    public Action Prepare { get; init; } = () => { };

    /// <summary>The server's word on where the player sits gets through, though no answer does.</summary>
    public bool HearsWhereabouts { get; init; }
}
