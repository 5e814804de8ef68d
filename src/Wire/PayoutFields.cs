using System.Text.RegularExpressions;

namespace Wire;

/// <summary>What the fields of a payout account may hold. Both ends check it.</summary>
public static partial class PayoutFields
{
    public const string NoBank = "Select Your Bank";
    public const int LongestEntry = 254;

    const int ShortestAccountNumber = 5;
    const string Octet = "([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])";

    /// <summary>
    /// A label of the domain is a letter and at least one more sign. Written so, a text can match in one way only,
    /// and a long wrong one is refused at once.
    /// </summary>
    const string MatchEmailPattern =
        $@"^(([\w-]+\.)+[\w-]+|[a-zA-Z]|[\w-]{{2,}})@({Octet}\.{Octet}\.{Octet}\.{Octet}|([a-zA-Z][\w-]+\.)+[a-zA-Z]{{2,4}})\z";

    public static bool IsEmail(string? text) => text is { Length: <= LongestEntry } && Email().IsMatch(text);

    /// <summary>Why the value doesn't do, with {0} for the field's name; null if it does.</summary>
    public static string? FaultOf(string type, string id, string value) => (type, id) switch
    {
        ("text" or "number", _) when value == "" => "{0} cannot be empty",
        ("text", "title") when value.EnumerateRunes().Any(System.Text.Rune.IsDigit) => "{0} Cannot Have Numbers in it",
        ("text", "accountNumber") when !IsPlain(value) => "{0} is not valid",
        ("text", "accountNumber") when value.Length < ShortestAccountNumber => "{0} is to short",
        ("email", _) when value == "" => "Please Enter Valid Email Address",
        ("email", _) when !IsEmail(value) => "Invalid Email Address",
        ("dropdown", "bank") when value == NoBank => "Please Select Your Bank",
        ("number", _) when !IsPlain(value) => "Special characters are not allowed in {0}",
        _ => null,
    };

    static bool IsPlain(string value) => value.All(sign => char.IsAsciiLetterOrDigit(sign) || sign == '-');

    [GeneratedRegex(MatchEmailPattern)]
    private static partial Regex Email();
}
