using System.Net;

namespace Server;

public sealed record ServerSettings
{
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Fixes dice, ids and the residents' moods. Tokens never come from it.</summary>
    public int? Seed { get; init; }

    /// <summary>Where accounts and reports are kept; without one they live in memory.</summary>
    public string? DataFolder { get; init; }

    /// <summary>"user:password" that problem reports must bring; without it only this machine may add one.</summary>
    public string? ReportsLogin { get; init; }

    /// <summary>Proxies on other machines, whose word on who calls and at which address is believed.</summary>
    public IReadOnlyList<IPAddress> Proxies { get; init; } = [];

    /// <summary>Where players on other machines reach this server, for whoever came in by an address of this machine's own.</summary>
    public Func<Uri?> AddressForOthers { get; init; } = () => null;

    /// <summary>By which others reach this server, as the operator has set it. It holds until another is set; an empty one ends it.</summary>
    public string? NamedAddress { get; init; }

    /// <summary>As many as the system grants.</summary>
    public int MostConnections { get; init; } = int.MaxValue;

    public Action<string> Log { get; init; } = Console.Error.WriteLine;

    /// <summary>Hears, beside the log, that progress is lost or not being kept.</summary>
    public Action<DiskTrouble>? OnDiskTrouble { get; init; }

    /// <summary>What residents say draws from a source of its own: with a seed, the dice must fall the same whatever is said.</summary>
    internal Random NewChance() => Seed is { } seed ? new Random(seed) : new Random();

    /// <summary>With what the operator has set in the environment. The login is the one that clients take from there, too.</summary>
    /// <exception cref="ServerStartException">A setting makes no sense.</exception>
    public ServerSettings WithEnvironment(Func<string, string?> variable) => this with
    {
        ReportsLogin = variable("ZOZI_LOG_PASSWORD") is { Length: > 0 } password ? $"{variable("ZOZI_LOG_USER")}:{password}" : null,
        AddressForOthers = variable("ZOZI_ADDRESS") is { Length: > 0 } text && ReadAddress(text) is var address ? () => address : AddressForOthers,
        NamedAddress = variable("ZOZI_ADDRESS"),
        Proxies = [.. (variable("ZOZI_PROXIES") ?? "").Split([',', ' '], StringSplitOptions.RemoveEmptyEntries).Select(ReadProxy)],
    };

    static Uri ReadAddress(string text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && address is { Scheme: "http" or "https", PathAndQuery: "/" }
            ? address
            : throw new ServerStartException(
                $"ZOZI_ADDRESS needs an address such as https://game.example, without a folder, and \"{text}\" is none.");

    static IPAddress ReadProxy(string text) => IPAddress.TryParse(text, out var address)
        ? address
        : throw new ServerStartException($"ZOZI_PROXIES needs addresses such as 192.0.2.7, and \"{text}\" is none.");
}
