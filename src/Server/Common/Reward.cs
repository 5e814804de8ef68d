/*
 * Describes one gift by name and quantity, and by an id if it is dice, and turns it into JSON for
 * payloads. The factory methods pair each name with its unit, so callers needn't know that times
 * are kept in seconds.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Something an account can be given. Boosters and video credit count in seconds.</summary>
public sealed record Reward(string Name, int Quantity, string? DiceId = null)
{
    public const string CoinsName = "coins";
    public const string DiamondsName = "diamonds";
    public const string XpBoosterName = "xpBoosters";
    public const string VideoCreditName = "videoCredits";
    public const string DiceName = "dice";

    public static Reward Coins(int count) => new(CoinsName, count);

    public static Reward Diamonds(int count) => new(DiamondsName, count);

    /// <summary>
    /// The cast drops any part of a second: 90.9 seconds become 90.
    /// </summary>
    public static Reward XpBooster(TimeSpan time) => new(XpBoosterName, (int)time.TotalSeconds);

    public static Reward VideoCredit(TimeSpan time) => new(VideoCreditName, (int)time.TotalSeconds);

    public static Reward Dice(string id) => new(DiceName, 1, id);

    public static JsonArray List(IEnumerable<Reward> rewards) => Json.List(rewards, reward => reward.ToJson());

    public JsonObject ToJson()
    {
        var json = new JsonObject { ["name"] = Name, ["quantity"] = Quantity };
        // For other rewards the key is left out rather than written as null.
        if (DiceId is not null)
            json["diceId"] = DiceId;
        return json;
    }
}
