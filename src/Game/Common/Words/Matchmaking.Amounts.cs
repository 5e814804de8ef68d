using System.Globalization;

namespace Game;

// How every amount is written. The other half of the class, which chooses a bet, belongs to the lobby and is not needed here.
public sealed partial class Matchmaking
{
    static readonly (float size, string suffix)[] units =
        [(1e18f, "QT"), (1e15f, "QD"), (1e12f, "T"), (1e9f, "B"), (1e6f, "M"), (1e3f, "K")];

    /// <summary>How coins, gems and points are written everywhere: 500, 1.25K, 3M.</summary>
    public static string getBetAmuntInKM(float amount) => shortened(amount, decimals: 3);

    /// <summary>The shorter form for price tags: 1.2K.</summary>
    public static string getBetAmuntInKMShop(float amount) => shortened(amount, decimals: 1);

    /// <summary>The form of long rankings: 1.23K.</summary>
    public static string getRankAmountInKM(float amount) => shortened(amount, decimals: 2);

    static string shortened(float amount, int decimals)
    {
        foreach (var (size, suffix) in units)
        {
            // The step to decimal keeps seven digits, so that 1.2345 is a true half and rounds to even.
            if (amount >= size && float.IsFinite(amount))
                return written((float)Math.Round((decimal)(amount / size), decimals, MidpointRounding.ToEven)) + suffix;
        }

        return written(amount);
    }

    static string written(float number) => number.ToString("G7", CultureInfo.InvariantCulture);
}
