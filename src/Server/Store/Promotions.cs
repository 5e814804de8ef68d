using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// A client opens each promotion that it is allowed once a day, and all of them in a row. So they take turns by the day of the week.
/// Monday has none: it brings the results of the week.
/// </summary>
static class Promotions
{
    public const string OneTimeOffer = "oneTimeOffer";
    public const string SpecialOffer = "specialOffer";
    public const string CashProgramme = "cashWithDraw";

    /// <param name="isWanted">The promotion suits this player.</param>
    public static void Write(GameServer server, JsonObject rules, string name, bool isWanted) =>
        rules.Section("promotionPanel")[name] = isWanted && name == OfToday(server);

    static string? OfToday(GameServer server) => server.Calendar.Today.Start.DayOfWeek switch
    {
        DayOfWeek.Tuesday or DayOfWeek.Friday => OneTimeOffer,
        DayOfWeek.Wednesday or DayOfWeek.Saturday => SpecialOffer,
        DayOfWeek.Thursday or DayOfWeek.Sunday => CashProgramme,
        _ => null,
    };
}
