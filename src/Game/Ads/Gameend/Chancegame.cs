using Avalonia.Controls;

namespace Game;

/// <summary>
/// One form of the offer after a game. What it pays is settled the moment the ad is watched, so that nothing is lost if the show is
/// cut short; the show then ends on exactly that.
/// </summary>
public abstract class Chancegame
{
    /// <summary>A toy that doesn't run out slowly shows the prize for so long before that is celebrated.</summary>
    protected const double secondsToRead = 1;

    public abstract AdName purpose { get; }

    /// <summary>What stands on the key, in English.</summary>
    public abstract string action { get; }

    public abstract Control toy { get; }

    /// <summary>The server is told a list, and not one row.</summary>
    public virtual bool paysList => false;

    /// <summary>Null for an unknown variant, and where there is nothing to win.</summary>
    public static Chancegame? decideWhichAdsVariantToShowAndPapulateData(string variant)
    {
        var tables = state.ads.abtestrewardsgameend;
        return variant switch
        {
            "variantA" => with(state.ads.getReward("gameEnded"), rows => new Prizelist(rows)),
            "variantB" => with(tables.variantA, rows => new Spinwheel(filled(rows, Wheel.Fields))),
            "variantC" => with(tables.variantB, rows => new VariantCslider(filled(rows, Meter.Fields))),
            "variantD" => with(tables.variantC, rows => new SpinMachineManager(rows)),
            _ => null,
        };
    }

    /// <summary>Times are written short, to fit a field.</summary>
    public static Prize prizeOf(Rewarditem item)
    {
        var prize = item.asPrize()!;
        return Shortduration.fits(item) ? prize with { Text = Shortduration.CalculateRemainingBoosterTime(item.quantity) } : prize;
    }

    /// <summary>What it does while it waits for the key.</summary>
    public virtual Task idle(Component owner) => Task.CompletedTask;

    /// <summary>Touches no view.</summary>
    public abstract IReadOnlyList<Rewarditem> decide();

    public abstract Task play(Component owner);

    static Chancegame? with(List<Rewarditem> table, Func<List<Rewarditem>, Chancegame> make) =>
        table.FindAll(row => row.kind is not null) is { Count: > 0 } rows ? make(rows) : null;

    /// <summary>A short table is repeated: no field is empty.</summary>
    static List<Rewarditem> filled(List<Rewarditem> rows, int fields) =>
        [.. Enumerable.Range(0, fields).Select(field => rows[field % rows.Count])];
}
