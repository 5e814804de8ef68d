namespace Game;

/// <summary>A collect that must not get lost. It is kept, on the disk too, until the server has heard of it.</summary>
public sealed class Claim(string name, string json) : EventEmiter(name, json, Lasts.delivery)
{
    /// <summary>The day whose gift it collects. Null: it is as good on any other.</summary>
    public string? day { get; init; }

    /// <summary>The purse counts what it brings. One of an earlier start waits for the profile.</summary>
    public bool isCounted
    {
        get => field && !isHarmlessTwice;
        init;
    }

    /// <summary>It was sent at least once, so that the server may have it.</summary>
    public bool hasGoneOut { get; set; }

    /// <summary>The server had offered to know a repeat of it.</summary>
    public bool mayRepeat { get; set; }

    /// <summary>The profile that counts it may not have come yet. Once the server has it, that is asked for.</summary>
    public bool isMissingInProfile { get; set; }
}
