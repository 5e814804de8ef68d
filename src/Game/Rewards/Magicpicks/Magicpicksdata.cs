namespace Game;

/// <summary>One dealt card. It usually carries one kind; of several, all are paid.</summary>
/// <param name="items">In the order in which they are credited. The last one is named to the server.</param>
public sealed record Magicpicksdata(List<Rewarditem> items)
{
    /// <summary>Of these the last one is named; any other kind only if it is alone.</summary>
    static readonly string[] named = [Rewarditem.diamonds, Rewarditem.nuzoPoints, Rewarditem.coins, Rewarditem.xpBoosters];

    /// <summary>What the card's face shows.</summary>
    public Rewarditem shown => items.Find(item => item.name == Rewarditem.nuzoPoints) ?? items[^1];

    /// <summary>Null for a card with nothing on it.</summary>
    public static Magicpicksdata? read(Payload card) =>
        Rewarditem.byKind(card) is [_, ..] items ? new([.. items.OrderBy(item => Array.IndexOf(named, item.name))]) : null;

    /// <summary>The usual counts stand on a card in full.</summary>
    public static Prize faceOf(Rewarditem item) => item.name is Rewarditem.diamonds or Rewarditem.nuzoPoints or Rewarditem.coins
        ? item.asPrize()! with { Text = $"{item.quantity}" }
        : item.asPrize()!;
}
