using System.Text.Json.Serialization;

namespace Server;

/// <summary>How far an account has come with each of the lobby's gifts. Days are named by <see cref="Period.Key"/>.</summary>
sealed class GiftRecord
{
    public int DaysTaken { get; set; }

    /// <summary>The last day whose gift a profile has offered. A claim that comes after midnight is for this one.</summary>
    public string? DayOffered { get; set; }

    /// <summary>An earlier day whose gift nobody has taken. A client that had it open over midnight names it.</summary>
    public string? DayLeftOpen { get; set; }

    public string? DayTaken { get; set; }

    public string? MemberDayOffered { get; set; }

    /// <summary>As <see cref="DayOffered"/>, for the gift for coming back.</summary>
    public string? WelcomeOffered { get; set; }

    public string? WelcomeDay { get; set; }

    public int WelcomesPaid { get; set; }

    public string? VideoDay { get; set; }

    public int VideosWatched { get; set; }

    public DateTimeOffset LastVideoClaim { get; set; }

    /// <summary>The cards on the table. They stay there until one is picked.</summary>
    public Reward[] Deal { get; set; } = [];

    public DateTimeOffset NextPick { get; set; }

    /// <summary>What the last chest held, until it is doubled.</summary>
    public Reward[] Chest { get; set; } = [];
}

[JsonSerializable(typeof(GiftRecord))]
sealed partial class GiftRecords : JsonSerializerContext;
