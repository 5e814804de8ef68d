using System.Text.Json.Nodes;

namespace Server;

/// <summary>The dice and board skins that a player can own.</summary>
public static class Catalogue
{
    public const string PlainDice = "dice-classic";
    public const string PlainBoard = "board-classic";
    public const string EventBoard = "board-worldcup";
    public const string GoldDice = "dice-gold";

    static readonly Die[] AllDice =
    [
        new(PlainDice, "Classic", "classic", Level: 0, Reward.Coins(0)),
        new("dice-ruby", "Ruby", "ruby", Level: 5, Reward.Coins(20_000)),
        new("dice-ramadan", "Ramadan", "ramadan", Level: 10, Reward.Diamonds(200)),
        new("dice-eid", "Eid", "eid", Level: 15, Reward.Diamonds(300)),
        new(GoldDice, "Gold", "gold", Level: 20, Reward.Diamonds(500)),
    ];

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

    sealed record Die(string Id, string Name, string FileName, int Level, Reward Price);
}
