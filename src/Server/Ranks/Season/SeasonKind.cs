namespace Server;

/// <param name="Id">The index of its flag.</param>
public sealed record CupTeam(int Id, string Name);

/// <summary>A form of the season's event. Clients know it by its key in the rules.</summary>
/// <param name="Name">As the console calls it.</param>
public sealed record SeasonKind(string Name, string RulesKey)
{
    public static readonly SeasonKind Miles = new("miles", "ramadanXpDiamondRanks");
    public static readonly SeasonKind Cash = new("cash", "eidNuzoPointRanks") { LaysBoard = false };

    /// <summary>In the order in which they take turns from January on, a month each.</summary>
    public static readonly IReadOnlyList<SeasonKind> All =
    [
        new("goals", "eidRanks") { LaysBoard = false },
        new("freedom", "independenceRanks"),
        new("asiacup", "ramadanAsiaCupRanks")
        {
            TeamsKey = "ramadanAsiaCupCountries",
            Teams =
            [
                new(1, "India"), new(0, "Pakistan"), new(2, "Bangladesh"), new(34, "Sri Lanka"), new(32, "Afghanistan"), new(5, "UAE"),
            ],
        },
        Miles,
        Cash,
        new("worldcup", "ramadanWorldCupRanks")
        {
            TeamsKey = "ramadanWorldCupCountries",
            Teams =
            [
                new(3, "Saudi Arabia"), new(4, "Egypt"), new(22, "Morocco"), new(1, "India"), new(0, "Pakistan"), new(18, "Brazil"),
                new(8, "France"), new(46, "Argentina"), new(35, "Senegal"),
            ],
        },
    ];

    /// <summary>While it runs, clients lay the event's board for those who own it.</summary>
    public bool LaysBoard { get; private init; } = true;

    /// <summary>Only a cup has teams.</summary>
    public string? TeamsKey { get; private init; }

    public IReadOnlyList<CupTeam> Teams { get; private init; } = [];

    public bool HasTeam(int? id) => Teams.Any(team => team.Id == id);
}
