namespace Server;

public sealed record ServerSettings
{
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Fixes dice, ids and the residents' moods. Tokens never come from it.</summary>
    public int? Seed { get; init; }

    /// <summary>Where accounts and reports are kept; without one they live in memory.</summary>
    public string? DataFolder { get; init; }

    /// <summary>"user:password" that problem reports must bring; without it anybody may add one. Nobody can read them over HTTP.</summary>
    public string? ReportsLogin { get; init; }

    public Action<string> Log { get; init; } = Console.Error.WriteLine;

    /// <summary>Hears, instead of the log, the sentence that says why progress is not being kept.</summary>
    public Action<string>? DiskTrouble { get; init; }
}
