namespace Game;

/// <summary>One item of a reward list. Boosters and credits are counted in seconds.</summary>
public sealed record Rewarditem(string name, int quantity, string? diceId = null)
{
    public const string coins = "coins";
    public const string diamonds = "diamonds";
    public const string nuzoPoints = "nuzoPoints";
    public const string legendPoints = "legendPoints";
    public const string xps = "xps";
    public const string xpBoosters = "xpBoosters";
    public const string videoCredits = "videoCredits";
    public const string dice = "dice";
    public const string boardSkins = "boardSkins";
    public const string freeUndo = "freeUndo";
    public const string freeSix = "freeSix";
    public const string noAds = "noadlogo";

    const int mostOnCard = 100;

    /// <summary>Null for a kind that the game doesn't know.</summary>
    public Rewardkind? kind => Rewardkind.table.GetValueOrDefault(name);

    /// <summary>A dice or a board that the player has. Nobody gets it twice.</summary>
    public bool isOwned => diceId is { } id && (state.playerPurchasedDices.Contains(id) || state.boardsSkins.Contains(id));

    /// <summary>The amount in words: "2.5K", "1 hour", the name of a dice.</summary>
    public string text => kind?.textOf(this) ?? $"{quantity}";

    public static Rewarditem? read(Payload item) =>
        item["name"].Text is { } kind ? new(kind, item["quantity"].Int ?? 0, item["diceId"].Text) : null;

    public static List<Rewarditem> listOf(Payload list) => listIn(list) ?? [];

    /// <summary>Null if none came.</summary>
    public static List<Rewarditem>? listIn(Payload list) => list.ListOf(read, mostOnCard);

    /// <summary>What an object gives that names its kinds as keys: {"coins": 500}.</summary>
    public static List<Rewarditem> byKind(Payload entry) =>
        present([.. Rewardkind.table.Keys.Select(kind => new Rewarditem(kind, entry[kind].Int ?? 0))]);

    /// <summary>One item for each kind that the game knows, in the order of their table. Each dice stays an item of its own.</summary>
    public static List<Rewarditem> summed(IReadOnlyList<Rewarditem> items) => present(
    [
        .. from kind in Rewardkind.table.Keys
           from same in items.Where(item => item.name == kind).GroupBy(item => item.diceId)
           select new Rewarditem(kind, (int)Math.Min(int.MaxValue, same.Sum(item => (long)item.quantity)), same.Key),
    ]);

    /// <summary>For who can't see what a card, a box or a new level has held.</summary>
    public static void readOut(params IEnumerable<Rewarditem> items) => Device.Announcer.Say(inWords(items));

    public static string inWords(IEnumerable<Rewarditem> items) => string.Join(". ",
        items.Select(item => item.asPrize()).OfType<Prize>().Select(prize => prize.Name is null ? prize.Text : $"{prize.Name}: {prize.Text}"));

    /// <summary>For who can't see the picture beside the price.</summary>
    public static string priced(string thing, long price, bool isPaidInCoins) =>
        isPaidInCoins ? Words.of("{0}, {1} coins", thing, price) : Words.of("{0}, {1} gems", thing, price);

    /// <summary>Those of which there is any.</summary>
    public static List<Rewarditem> present(params Rewarditem[] items) => [.. items.Where(item => item.quantity > 0)];

    public Rewarditem doubled() => this with { quantity = (int)Math.Min(2L * quantity, int.MaxValue) };

    /// <summary>The item's small picture with its quantity; null for a kind that the game doesn't know.</summary>
    /// <param name="words">Stand in place of the usual text.</param>
    public Amount? asAmount(double fontSize, string? words = null)
    {
        if (kind is null)
            return null;

        var amount = new Amount { Picture = Art.Picture(name == dice ? kind.heapOf(this) : kind.picture), FontSize = fontSize };
        amount.say(Widget.TextProperty, () => words ?? text);
        if (kind.name is { } english)
            amount.sayName(english);
        return amount;
    }

    /// <summary>The item as the main thing on a page; null for a kind that the game doesn't know.</summary>
    public Prize? asPrize() => kind is null ? null : new(Art.Picture(kind.heapOf(this)), text, kind.tone)
    {
        Name = kind.name is { } english ? Words.of(english) : null,
    };
}
