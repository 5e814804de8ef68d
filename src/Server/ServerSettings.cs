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

    /// <summary>Hears, beside the log, that progress is lost or not being kept.</summary>
    public Action<DiskTrouble>? OnDiskTrouble { get; init; }
}
