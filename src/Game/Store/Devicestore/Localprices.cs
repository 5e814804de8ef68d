using System.Globalization;

namespace Game;

/// <summary>The local store's price lists: a dollar price becomes a round one in the money of the country.</summary>
public static class Localprices
{
    const int highestPrice = 10_000;
    const decimal cent = .01m;
    const string euroCountries = "AT BE CY DE EE ES FI FR GR HR IE IT LT LU LV MT NL PT SI SK";

    /// <summary>0 for what can't be a price.</summary>
    public static decimal dollarsOf(Payload price) => price.Number is > 0 and < highestPrice and var number ? (decimal)number : 0;

    /// <summary>Nobody is paid for taking something.</summary>
    public static decimal needPrice(Payload price) =>
        price.Number < 0 ? throw new FormatException($"{price} is no price.") : dollarsOf(price);

    public static Localprice of(decimal dollars, string country)
    {
        var money = moneyOf(country);
        decimal amount = money.forDollar == 1 ? dollars : Math.Ceiling(dollars * money.forDollar) - cent;
        string number = amount.ToString("0.00", CultureInfo.InvariantCulture);
        return new(amount, money.standsBehind ? number.Replace('.', ',') + money.sign : money.sign + number);
    }

    static Money moneyOf(string country) => country switch
    {
        "GB" => new("£", .8m),
        "SA" => new("SAR ", 3.75m),
        "AE" => new("AED ", 3.67m),
        "EG" => new("EGP ", 48),
        "IN" => new("INR ", 84),
        "PK" => new("PKR ", 280),
        _ => euroCountries.Split(' ').Contains(country) ? new(" €", .95m, standsBehind: true) : new("$", 1),
    };

    sealed record Money(string sign, decimal forDollar, bool standsBehind = false);
}
