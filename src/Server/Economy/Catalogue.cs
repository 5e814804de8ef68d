using System.Text.Json.Nodes;

namespace Server;

/// <param name="Level">Reaching it gives the dice for nothing; 0: no level does.</param>
/// <param name="Ads">So many ads unlock it; 0: none do.</param>
public sealed record Die(string Name, Reward Price, int Level = 0, int Ads = 0)
{
    public string FileName => Name.ToLowerInvariant();

    public string Id => $"dice-{FileName}";
}

/// <summary>The dice and board skins that a player can own.</summary>
public static class Catalogue
{
    public const string PlainDice = "dice-classic";
    public const string PlainBoard = "board-classic";
    public const string EventBoard = "board-worldcup";
    public const string GoldDice = "dice-gold";
    public const string CandyDice = "dice-candy";

    public static readonly IReadOnlyList<Die> AllDice =
    [
        new("Classic", Reward.Coins(0)),
        new("Wood", Reward.Coins(5_000)),
        new("Melon", Reward.Diamonds(40), Ads: 3),
        new("Pitch", Reward.Coins(12_000)),
        new("Ruby", Reward.Coins(20_000), Level: 5),
        new("Candy", Reward.Diamonds(90), Ads: 6),
        new("Cake", Reward.Coins(40_000)),
        new("Honey", Reward.Diamonds(120)),
        new("Tiger", Reward.Diamonds(150), Ads: 10),
        new("Marble", Reward.Coins(75_000)),
        new("Frost", Reward.Diamonds(180)),
        new("Ramadan", Reward.Diamonds(200), Level: 10),
        new("Rainbow", Reward.Diamonds(250), Ads: 15),
        new("Eid", Reward.Diamonds(300), Level: 15),
        new("Mosaic", Reward.Coins(150_000)),
        new("Neon", Reward.Diamonds(380)),
        new("Lava", Reward.Diamonds(450), Ads: 20),
        new("Gold", Reward.Diamonds(500), Level: 20),
        new("Emerald", Reward.Coins(400_000)),
        new("Galaxy", Reward.Diamonds(800), Ads: 40),
        new("Sultan", Reward.Diamonds(1_500)),
    ];

    public static Die? DieOf(string? id) => AllDice.FirstOrDefault(die => die.Id == id);

    /// <summary>The dice that a player gets for nothing on reaching its level.</summary>
    public static string? DiceGivenAt(int level) => AllDice.FirstOrDefault(die => die.Level == level)?.Id;

    public static JsonArray Dice() => Json.List(AllDice, die => new JsonObject
    {
        ["_id"] = die.Id,
        ["name"] = die.Name,
        ["level"] = die.Level,
        ["price"] = die.Price.ToJson(),
        ["fileName"] = die.FileName,
    });

    /// <summary>Clients know the event's board by its name, and lay it only while the event runs.</summary>
    public static JsonArray BoardSkins() => new(
        BoardSkin(PlainBoard, "Classic", "classic", Reward.Coins(0)),
        BoardSkin(EventBoard, "World Cup", "worldcup", Reward.Coins(1000)));

    static JsonObject BoardSkin(string id, string name, string fileName, Reward price) =>
        new() { ["_id"] = id, ["name"] = name, ["price"] = price.ToJson(), ["fileName"] = fileName };
}
