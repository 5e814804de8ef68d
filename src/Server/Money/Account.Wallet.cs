using System.Text.Json.Serialization;

namespace Server;

// What an account has. Only Wallets changes it. What runs out is kept as the moment of its end.
public sealed partial class Account
{
    [JsonInclude]
    public long Coins { get; private set; }

    [JsonInclude]
    public int Diamonds { get; private set; }

    [JsonInclude]
    public long Points { get; private set; }

    [JsonInclude]
    public int Xp { get; private set; }

    [JsonInclude]
    public int Chests { get; private set; }

    [JsonInclude]
    public DateTimeOffset MembershipEnd { get; private set; }

    [JsonInclude]
    public DateTimeOffset VideoCreditEnd { get; private set; }

    [JsonInclude]
    public DateTimeOffset XpBoosterEnd { get; private set; }

    [JsonInclude]
    public IReadOnlyList<string> OwnedDice { get; private set; } = [Catalogue.PlainDice];

    [JsonInclude]
    public IReadOnlyList<string> OwnedBoardSkins { get; private set; } = [Catalogue.PlainBoard];

    [JsonIgnore]
    public int Level => Levels.At(Xp);

    public bool IsMember(DateTimeOffset now) => MembershipEnd > now;

    public bool HasVideoCredit(DateTimeOffset now) => VideoCreditEnd > now;

    public bool HasXpBooster(DateTimeOffset now) => XpBoosterEnd > now;

    /// <summary>How much the account has of this item's kind: a count, the seconds left, or 1 for a possession.</summary>
    public long Holding(Reward item, DateTimeOffset now) => item.Name switch
    {
        Reward.CoinsName => Coins,
        Reward.DiamondsName => Diamonds,
        Reward.PointsName => Points,
        Reward.XpName => Xp,
        Reward.ChestsName => Chests,
        Reward.XpBoosterName => SecondsLeft(XpBoosterEnd, now),
        Reward.VideoCreditName => SecondsLeft(VideoCreditEnd, now),
        Reward.MembershipName => SecondsLeft(MembershipEnd, now),
        Reward.DiceName => OwnedDice.Contains(item.Id) ? 1 : 0,
        Reward.BoardSkinName => OwnedBoardSkins.Contains(item.Id) ? 1 : 0,
        _ => throw NoPlaceFor(item),
    };

    /// <summary>As much of the item as the wallet still has room for. Yesterday's wallet may hold more than today's limit, and keeps it.</summary>
    internal Reward Fitting(Reward item, DateTimeOffset now) =>
        item with { Quantity = Math.Min(item.Quantity, Math.Max(0, Tables.MostInWallet(item.Name) - Holding(item, now))) };

    /// <summary>A negative quantity takes away.</summary>
    internal void Add(Reward item, DateTimeOffset now)
    {
        switch (item.Name)
        {
            case Reward.CoinsName:
                Coins += item.Quantity;
                break;
            case Reward.DiamondsName:
                Diamonds += (int)item.Quantity;
                break;
            case Reward.PointsName:
                Points += item.Quantity;
                break;
            case Reward.XpName:
                Xp += (int)item.Quantity;
                break;
            case Reward.ChestsName:
                Chests += (int)item.Quantity;
                break;
            case Reward.XpBoosterName:
                XpBoosterEnd = Prolonged(XpBoosterEnd, item, now);
                break;
            case Reward.VideoCreditName:
                VideoCreditEnd = Prolonged(VideoCreditEnd, item, now);
                break;
            case Reward.MembershipName:
                MembershipEnd = Prolonged(MembershipEnd, item, now);
                break;
            case Reward.DiceName:
                OwnedDice = Changed(OwnedDice, item);
                break;
            case Reward.BoardSkinName:
                OwnedBoardSkins = Changed(OwnedBoardSkins, item);
                break;
            default:
                throw NoPlaceFor(item);
        }
    }

    /// <summary>What it owns by the ledger. Possessions may be older than that, and stay.</summary>
    internal void Recount(IEnumerable<LedgerRow> rows)
    {
        (Coins, Diamonds, Points, Xp, Chests) = (0, 0, 0, 0, 0);
        (MembershipEnd, VideoCreditEnd, XpBoosterEnd) = (default, default, default);
        foreach (var row in rows)
            Add(row.Change, row.At);
    }

    /// <summary>The step that puts the wallet back to what it holds now, and the board that lies on the table.</summary>
    internal Action WayBack()
    {
        var before = (Account)MemberwiseClone();
        return () =>
        {
            Coins = before.Coins;
            Diamonds = before.Diamonds;
            Points = before.Points;
            Xp = before.Xp;
            Chests = before.Chests;
            MembershipEnd = before.MembershipEnd;
            VideoCreditEnd = before.VideoCreditEnd;
            XpBoosterEnd = before.XpBoosterEnd;
            OwnedDice = before.OwnedDice;
            OwnedBoardSkins = before.OwnedBoardSkins;
            BoardSkin = before.BoardSkin;
        };
    }

    static long SecondsLeft(DateTimeOffset end, DateTimeOffset now) => (long)Math.Max(0, Math.Ceiling((end - now).TotalSeconds));

    static DateTimeOffset Prolonged(DateTimeOffset end, Reward time, DateTimeOffset now) =>
        (end > now ? end : now).AddSeconds(time.Quantity);

    static string[] Changed(IReadOnlyList<string> owned, Reward item)
    {
        string id = item.Id ?? throw NoPlaceFor(item);
        return item.Quantity > 0 ? [.. owned.Union([id])] : [.. owned.Except([id])];
    }

    static ArgumentException NoPlaceFor(Reward item) => new($"An account has no place for \"{item.Name}\".", nameof(item));
}
