using System.Text.Json.Serialization;

namespace Server;

// What an account has. Only Wallets changes it. What runs out is kept as the moment of its end.
public sealed partial class Account
{
    Holdings _held = new();

    [JsonInclude]
    public long Coins
    {
        get => _held.Coins;
        private set => _held = _held with { Coins = value };
    }

    [JsonInclude]
    public int Diamonds
    {
        get => _held.Diamonds;
        private set => _held = _held with { Diamonds = value };
    }

    [JsonInclude]
    public long Points
    {
        get => _held.Points;
        private set => _held = _held with { Points = value };
    }

    [JsonInclude]
    public int Xp
    {
        get => _held.Xp;
        private set => _held = _held with { Xp = value };
    }

    [JsonInclude]
    public int Chests
    {
        get => _held.Chests;
        private set => _held = _held with { Chests = value };
    }

    [JsonInclude]
    public DateTimeOffset MembershipEnd
    {
        get => _held.MembershipEnd;
        private set => _held = _held with { MembershipEnd = value };
    }

    [JsonInclude]
    public DateTimeOffset VideoCreditEnd
    {
        get => _held.VideoCreditEnd;
        private set => _held = _held with { VideoCreditEnd = value };
    }

    [JsonInclude]
    public DateTimeOffset XpBoosterEnd
    {
        get => _held.XpBoosterEnd;
        private set => _held = _held with { XpBoosterEnd = value };
    }

    [JsonInclude]
    public IReadOnlyList<string> OwnedDice
    {
        get => _held.OwnedDice;
        private set => _held = _held with { OwnedDice = value };
    }

    [JsonInclude]
    public IReadOnlyList<string> OwnedBoardSkins
    {
        get => _held.OwnedBoardSkins;
        private set => _held = _held with { OwnedBoardSkins = value };
    }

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
        {
            try
            {
                Add(row.Change, row.At);
            }
            catch (ArgumentException)
            {
                // A damaged row names nothing that can be owned, or a time without end.
            }
        }
    }

    /// <summary>The step that puts the wallet back to what it holds now, and the board that lies on the table.</summary>
    internal Action WayBack()
    {
        var (held, boardSkin) = (_held, BoardSkin);
        return () => (_held, BoardSkin) = (held, boardSkin);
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

    /// <summary>One value, so that the way back takes whatever is added here along.</summary>
    sealed record Holdings
    {
        public long Coins { get; init; }

        public int Diamonds { get; init; }

        public long Points { get; init; }

        public int Xp { get; init; }

        public int Chests { get; init; }

        public DateTimeOffset MembershipEnd { get; init; }

        public DateTimeOffset VideoCreditEnd { get; init; }

        public DateTimeOffset XpBoosterEnd { get; init; }

        public IReadOnlyList<string> OwnedDice { get; init; } = [Catalogue.PlainDice];

        public IReadOnlyList<string> OwnedBoardSkins { get; init; } = [Catalogue.PlainBoard];
    }
}
