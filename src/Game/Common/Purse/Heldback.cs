using Avalonia.Controls;

namespace Game;

/// <summary>Reward items that the balance counts already and the purses on the screen don't show yet.</summary>
public sealed class Heldback(IReadOnlyList<Rewarditem> items)
{
    const int mostThings = 10;

    readonly Dictionary<string, long> underWay = items
        .GroupBy(item => item.name)
        .ToDictionary(kind => kind.Key, kind => kind.Sum(item => (long)item.quantity));

    public long of(string kind) => underWay.GetValueOrDefault(kind);

    /// <summary>The purses show the truth at once.</summary>
    public void release() => underWay.Clear();

    /// <summary>Each kind flies to its purse, which counts up as the things land. Without a purse on this page it is just there.</summary>
    public async Task flyFrom(Control source)
    {
        Sounds.sounds.playCoinsCollectionSound();
        await Task.WhenAll(underWay.ToList().Select(kind => fly(source, kind.Key, kind.Value)).ToList());
        release();
    }

    Task fly(Control source, string kind, long amount)
    {
        if (amount <= 0 || Ownpurse.placeOf(kind) is not { } place)
            return Task.CompletedTask;

        int things = (int)Math.Min(amount, kind == Rewarditem.coins ? mostThings : mostThings / 2);
        void landed(int count) => underWay[kind] = Math.Min(of(kind), amount - amount * count / things);
        return kind == Rewarditem.coins
            ? Flight.Coins(source, place, things, landed)
            : Flight.Of(Art.Picture(Rewardkind.table[kind].picture), source, place, things, landed: landed);
    }
}
