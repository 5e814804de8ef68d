namespace Game.Tests;

/// <summary>One request that has answers, played from the home page. Its steps share what the game holds for it.</summary>
public sealed record Crossing(Action Make, Action GiveUp, Action ExpectEnd)
{
    /// <summary>What must be there before the request.</summary>
    public Action Prepare { get; init; } = () => { };

    /// <summary>What tells how things stand, and gets through though no answer does. Without it the player could not give such a request up.</summary>
    public string[] Hears { get; init; } = [];
}
