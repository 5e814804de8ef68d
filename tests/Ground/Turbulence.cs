namespace Ground;

/// <summary>How often, from 0 to 1, each mishap befalls an event or an acknowledgement.</summary>
public sealed record Turbulence
{
    public double Delay { get; init; }

    public double Drop { get; init; }

    public double Double { get; init; }

    public double Reorder { get; init; }

    public double Cut { get; init; }

    public double LongestDelay { get; init; } = 3;

    public Func<Message, bool> Affects { get; init; } = _ => true;

    internal Fate Strike(Fate fate, Random chance)
    {
        if (chance.NextDouble() < Delay)
            fate = fate with { Seconds = chance.NextDouble() * LongestDelay };
        if (chance.NextDouble() < Reorder)
            fate = fate with { Seconds = chance.NextDouble() * LongestDelay, IsOvertaken = true };
        if (chance.NextDouble() < Double)
            fate = fate with { Copies = fate.Copies * 2 };
        if (chance.NextDouble() < Drop)
            fate = fate with { Copies = 0 };
        return chance.NextDouble() < Cut ? fate with { Cuts = true } : fate;
    }
}

/// <summary>What the wire does to one message.</summary>
sealed record Fate(int Copies = 1, double Seconds = 0, bool IsOvertaken = false, bool Cuts = false, string? Json = null)
{
    /// <summary>Gets the message in place of its receiver, who hears it as often as it is called.</summary>
    public List<Action>? Keeper { get; init; }
}
