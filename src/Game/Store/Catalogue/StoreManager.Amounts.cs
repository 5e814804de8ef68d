using System.Globalization;

namespace Game;

// The store's own way to write amounts, in the player's language.
public sealed partial class StoreManager
{
    const int minutesAnHour = 60;
    const int minutesADay = 24 * minutesAnHour;
    const int minutesAMonth = 30 * minutesADay;

    public static string ConvertCoins(int quantity) => Words.of("{0} Coins", quantity switch
    {
        >= 1_000_000 => twoDecimals(quantity / 1e6f) + "M",
        >= 1000 => twoDecimals(quantity / 1e3f) + "K",
        _ => twoDecimals(quantity),
    });

    public static string ConvertGems(int quantity) =>
        Words.of("{0} Gems", quantity > 1000 ? twoDecimals(quantity / 1e3f) + "K" : twoDecimals(quantity));

    public static string ConvertVideoCredits(int minutes) => minutes switch
    {
        <= 0 => Words.of("Video Credits"),
        < minutesAnHour => Words.of("{0} Minutes", minutes),
        < minutesADay => Words.of(minutes > minutesAnHour ? "{0} Hours" : "{0} Hour", twoDecimals((float)minutes / minutesAnHour)),
        < minutesAMonth => Words.of(minutes > minutesADay ? "{0} Days" : "1 Day", twoDecimals((float)minutes / minutesADay)),
        _ => Words.of(minutes > minutesAMonth ? "{0} Months" : "{0} Month", twoDecimals((float)minutes / minutesAMonth)),
    };

    /// <summary>What a single product gives.</summary>
    public static string amountOf(Rewarditem item) => item.name switch
    {
        Rewarditem.coins => ConvertCoins(item.quantity),
        Rewarditem.diamonds => ConvertGems(item.quantity),
        Rewarditem.xpBoosters or Rewarditem.videoCredits => timeText(item.quantity),
        _ => "",
    };

    /// <summary>An item among the others of a package.</summary>
    public static string textInPackage(Rewarditem item) => item.name switch
    {
        Rewarditem.dice => Words.of("{0} dice", item.text),
        Rewarditem.boardSkins => Words.of("Cricket Theme"),
        Rewarditem.xpBoosters or Rewarditem.videoCredits => timeText(item.quantity),
        _ => item.text,
    };

    /// <summary>The usual lengths of what is sold are spelled out in the word list; any other reads as on a clock.</summary>
    public static string timeText(int seconds)
    {
        string english = Durations.english(seconds);
        return ArabicDictionary.has(english) ? Words.of(english) : Durations.text(seconds);
    }

    static string twoDecimals(float number) => number.ToString("0.##", CultureInfo.InvariantCulture);
}
