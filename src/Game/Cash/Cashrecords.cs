/*
 * Holds the cash programme's data on both sides of the line: records read from the server's
 * payloads, and small request bodies for the JSON serializer. Each read method returns null when a
 * field it can't do without is missing or unusable, and fills the others with a blank or a
 * default, so callers must expect null for a bad entry.
 */
using System.Text.Json.Serialization;

namespace Game;

public sealed record Nuzocashdailyreward(bool hasCollected, List<Rewarditem> rewards)
{
    /// <summary>
    /// A missing hasCollected counts as not collected; without a reward list there is no record.
    /// </summary>
    public static Nuzocashdailyreward? read(Payload day) =>
        Rewarditem.listIn(day["reward"]) is { } items ? new(day["hasCollected"].Flag == true, items) : null;
}

public sealed record CountriesForWithDrawls(string name, int id)
{
    public static CountriesForWithDrawls? read(Payload country) =>
        country["name"].OnlyText is { } name && country["id"].Int is { } id ? new(name, id) : null;
}

/// <param name="special">1 is a golden one.</param>
public sealed record WithdrawlPackages(string packageId, long nuzoPoints, string cash, int special)
{
    /// <summary>
    /// A package of zero or negative points is dropped like one without an id. A missing special
    /// becomes 0, an ordinary package.
    /// </summary>
    public static WithdrawlPackages? read(Payload package) => package["id"].Text is { } id && package["nuzoPoints"].Long is > 0 and var points
        ? new(id, points, package["cash"].Text ?? "", package["special"].Int ?? 0)
        : null;
}

/// <summary>One field of the account form, as the server describes it.</summary>
public sealed record Dynamicform(
    string id, string type, string name, string paceholder, string value, List<string> dropdownList, bool isEnabled)
{
    public static Dynamicform? read(Payload field)
    {
        if (field["id"].OnlyText is not { } id)
            return null;

        var options = field["default"].Texts ?? [];
        // The "no bank" entry goes first, and only into a list that has banks; an empty list stays
        // empty.
        if (id == "bank" && options.Count > 0)
            options.Insert(0, PayoutFields.NoBank);
        // A field is enabled only if the server says so: a missing isEnable gives false.
        return new(id, textOf("type"), textOf("name"), textOf("placeHolder"), textOf("value"), options, field["isEnable"].Flag == true);

        string textOf(string key) => field[key].OnlyText ?? "";
    }
}

public sealed record Transactionhistory(string? accountNumber, string status, string amount, long nuzoPoints, string date, string? reason)
{
    /// <summary>
    /// Only the points are required, and unlike in a package they may be zero or negative. Account
    /// number and reason stay null when absent, so absence can be told from an empty text.
    /// </summary>
    public static Transactionhistory? read(Payload row) => row["nuzoPoints"].Long is not { } points ? null : new(
        row["accountNumber"].OnlyText,
        row["status"].OnlyText ?? "",
        row["amount"].OnlyText ?? "",
        points,
        row["date"].OnlyText ?? "",
        row["reason"].OnlyText);
}

public sealed record Email(string email);

public sealed record VerifyEmail(string code);

/// <summary>
/// Whoever gives just the id sends onlyCountry as true.
/// </summary>
public sealed record Country(int countryId, bool onlyCountry = true);

/// <param name="requestId">The same for each try of one withdrawal, so that a server can tell a repeat. Only if it asks for one.</param>
public sealed record PurchasePackage(string id, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? requestId);

[JsonSerializable(typeof(Email))]
[JsonSerializable(typeof(VerifyEmail))]
[JsonSerializable(typeof(Country))]
[JsonSerializable(typeof(PurchasePackage))]
[JsonSerializable(typeof(Dictionary<string, string>))]
partial class Cashrecords : JsonSerializerContext;
