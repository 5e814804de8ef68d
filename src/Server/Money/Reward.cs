/*
 * Describes an amount of one kind of thing, for prices, gifts and ledger rows alike. The factories
 * pair a kind's name with a count, whole seconds or an id; Times and ToJson derive a multiplied
 * copy or the JSON form. As a record it compares by value, which Wallets.HasRoomFor uses to see
 * whether Fitting has cut anything off.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Something an account can be given or pay with. Times count in seconds; a possession has an id.</summary>
public sealed record Reward(string Name, long Quantity, string? Id = null)
{
    /// <summary>
    /// The ledger stores these names as its kinds, so a changed text would no longer match rows
    /// already written.
    /// </summary>
    public const string CoinsName = "coins";
    public const string DiamondsName = "diamonds";
    public const string PointsName = "nuzoPoints";
    public const string XpName = "xps";
    public const string ChestsName = "chests";
    public const string XpBoosterName = "xpBoosters";
    public const string VideoCreditName = "videoCredits";
    public const string MembershipName = "membership";
    public const string DiceName = "dice";
    public const string BoardSkinName = "boardSkins";

    public static Reward Coins(long count) => new(CoinsName, count);

    public static Reward Diamonds(long count) => new(DiamondsName, count);

    public static Reward Points(long count) => new(PointsName, count);

    public static Reward Xp(long count) => new(XpName, count);

    public static Reward Chests(long count) => new(ChestsName, count);

    /// <summary>
    /// The cast drops fractions: 90.9 seconds become 90.
    /// </summary>
    public static Reward XpBooster(TimeSpan time) => new(XpBoosterName, (long)time.TotalSeconds);

    public static Reward VideoCredit(TimeSpan time) => new(VideoCreditName, (long)time.TotalSeconds);

    public static Reward Membership(TimeSpan time) => new(MembershipName, (long)time.TotalSeconds);

    public static Reward Dice(string id) => new(DiceName, 1, id);

    public static Reward BoardSkin(string id) => new(BoardSkinName, 1, id);

    public static JsonArray List(IEnumerable<Reward> rewards) => Json.List(rewards, reward => reward.ToJson());

    /// <summary>
    /// Wallets passes -1 to turn a price into what is taken away.
    /// </summary>
    public Reward Times(int factor) => this with { Quantity = Quantity * factor };

    public JsonObject ToJson()
    {
        var json = new JsonObject { ["name"] = Name, ["quantity"] = Quantity };
        if (Name == DiceName)
            json["diceId"] = Id;
        return json;
    }
}
