using System.Text.Json.Serialization;

namespace Server;

/// <summary>A person's way through the leagues.</summary>
public sealed class Career
{
    /// <summary>Null until the first season.</summary>
    public int? Division { get => field ?? Seat?.Division; set => field = value is { } number ? Existing(number) : null; }

    public int Highest { get; set => field = Existing(value); }

    /// <summary>The season whose outcome is not yet in this record.</summary>
    public LeagueSeat? Seat { get; set => field = value is null ? null : value with { Division = Existing(value.Division) }; }

    /// <summary>The last season that the player has finished.</summary>
    public SeasonResult? Last { get; set => field = value is null ? null : value with { Division = Existing(value.Division) }; }

    /// <summary>The player has not yet seen the result, or that the leagues are open to them.</summary>
    public bool HasNews { get; set; }

    public int GemsWaiting { get; set; }

    public int LegendPointsWaiting { get; set; }

    /// <summary>A damaged record may name any number.</summary>
    static int Existing(int division) => Math.Clamp(division, 0, LeagueTables.Highest);

    /// <summary>What earlier seasons have paid and is not collected yet stays.</summary>
    public void Finish(int division, int place, long earnings)
    {
        var gems = Tables.Divisions[division].Gems;
        int next = LeagueTables.After(division, place);
        Division = next;
        Highest = Math.Max(Highest, next);
        Seat = null;
        Last = new(division, place, earnings);
        HasNews = true;
        GemsWaiting += place <= Tables.LastPaidLeaguePlace ? gems[Math.Min(place, gems.Count) - 1] : 0;
        LegendPointsWaiting += LeagueTables.LegendPointsFor(division, place);
    }
}

public sealed record SeasonResult(int Division, int Place, long Earnings);

[JsonSerializable(typeof(Career))]
sealed partial class LeagueRecords : JsonSerializerContext;
