namespace Game;

/// <summary>One dealt card. It usually carries one kind; of several, all are paid.</summary>
public sealed record Magicpicksdata(int diamons, int coins, int xpbooster, int nuzoPoints)
{
    /// <summary>In the order in which they are credited. The last one is named to the server.</summary>
    public List<Rewarditem> items => Rewarditem.present(
        new(Rewarditem.diamonds, diamons),
        new(Rewarditem.nuzoPoints, nuzoPoints),
        new(Rewarditem.coins, coins),
        new(Rewarditem.xpBoosters, xpbooster));

    /// <summary>What the card's face shows.</summary>
    public Rewarditem shown => items.Find(item => item.name == Rewarditem.nuzoPoints) ?? items[^1];

    /// <summary>Null for a card with nothing on it.</summary>
    public static Magicpicksdata? read(Payload card)
    {
        int amountOf(string kind) => card[kind].Int ?? 0;
        var read = new Magicpicksdata(
            amountOf(Rewarditem.diamonds), amountOf(Rewarditem.coins), amountOf(Rewarditem.xpBoosters), amountOf(Rewarditem.nuzoPoints));
        return read.items.Count > 0 ? read : null;
    }

    /// <summary>Counts stand on a card in full.</summary>
    public static Prize faceOf(Rewarditem item) =>
        item.name == Rewarditem.xpBoosters ? item.asPrize()! : item.asPrize()! with { Text = $"{item.quantity}" };
}
