using System.Globalization;
using System.Text;

namespace Wire;

/// <summary>
/// What both ends ask of a name, a bio and a report. A fault is the sentence for the player; null means none.
/// The length comes first: going through megabytes for bad words would take seconds.
/// </summary>
public static class TypedText
{
    public const int LongestName = 20;
    public const int LongestBio = 60;
    public const int LongestReport = 200;
    public const int LongestClubName = 24;
    public const int LongestAnnouncement = 120;

    const int ShortestReport = 10;

    /// <summary>No script needs more signs on one letter. Towers of them reach over the lines round it.</summary>
    const int MostMarks = 4;

    const string SpecialCharacters = "Special characters are not allowed";
    const string BadWords = "Bad Words are not allowed";
    const string NoName = "Please enter your new name";
    const string TooLong = "This text is too long";

    public static string? FaultOfName(string name, string current = "") =>
        name.Length > LongestName ? TooLong
        : Profanityfilter.intance.isBadName(name) ? BadWords
        : string.IsNullOrWhiteSpace(name) ? NoName
        : name == current ? "No changes in name"
        : FaultOfLetters(name) ?? FaultOfNumber(name);

    /// <summary>The name at a sign-in service may be written in any script.</summary>
    public static string? FaultOfSocialName(string name) =>
        name.Length > LongestName ? TooLong
        : Profanityfilter.intance.isBadName(name) ? BadWords
        : !OnOneLine(name).Any(char.IsLetter) ? "Please enter your name"
        : name.All(letter => char.IsLetter(letter) || IsPlain(letter)) ? null : SpecialCharacters;

    public static string? FaultOfBio(string bio) =>
        bio.Length > LongestBio ? TooLong
        : bio == "" ? "Minimum 1 characters required for bio"
        : FaultOfLetters(bio);

    public static string? FaultOfReport(string text) =>
        text.Length > LongestReport ? TooLong
        : string.IsNullOrWhiteSpace(text) ? "Please enter your reason for report"
        : text.Length < ShortestReport ? "Report Description is to short"
        : FaultOfLetters(text) ?? FaultOfNumber(text);

    /// <summary>A club's name or announcement, in any script.</summary>
    public static string? FaultOfClubText(string text, int longest) =>
        text.Length > longest ? TooLong
        : Profanityfilter.intance.isBadName(text) ? BadWords
        : OnOneLine(text) == "" ? "Please enter some text"
        : text.Any(letter => char.IsControl(letter) || letter is '\u2028' or '\u2029') ? SpecialCharacters : null;

    /// <summary>The text, or of a longer one its first letters and a sign that there are more. No emoji is cut in two.</summary>
    public static string StartOf(string text, int longest, string more = "")
    {
        if (text.Length <= longest)
            return text;
        int end = 0;
        for (int next = 0; next <= longest; next += StringInfo.GetNextTextElementLength(text, next))
            end = next;
        return text[..end] + more;
    }

    /// <summary>
    /// What somebody has written, as one line that pushes nothing away: breaks and gaps become single blanks. Of a longer text only
    /// the start is left.
    /// </summary>
    public static string OnOneLine(string text, int longest = int.MaxValue)
    {
        text = StartOf(text, longest);
        var line = new StringBuilder(text.Length);
        int marks = 0;
        bool isSeen = false;
        foreach (var letter in text.EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(letter);
            bool isGap = Rune.IsWhiteSpace(letter) || Rune.IsControl(letter) || IsEmpty(letter);
            if (kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark)
                marks++;
            else if (!JoinsMarks(kind))
                marks = 0;
            bool isWanted = isGap ? line.Length > 0 && line[^1] != ' ' : marks <= MostMarks && !TurnsLine(letter);
            if (isWanted)
                line.Append(isGap ? " " : letter.ToString());
            isSeen |= !isGap && kind != UnicodeCategory.Format;
        }

        return isSeen ? line.ToString().TrimEnd() : "";
    }

    /// <summary>Signs that turn the direction of all that follows, beyond the text that they stand in.</summary>
    static bool TurnsLine(Rune letter) => letter.Value is (>= 0x202A and <= 0x202E) or (>= 0x2066 and <= 0x2069);

    /// <summary>Marks on both sides of it stand on the same letter.</summary>
    static bool JoinsMarks(UnicodeCategory kind) => kind is UnicodeCategory.Format or UnicodeCategory.SpacingCombiningMark;

    /// <summary>Letters that nobody sees: two fillers of Korean syllables, and Braille without a dot.</summary>
    static bool IsEmpty(Rune letter) => letter.Value is 0x3164 or 0xFFA0 or 0x2800;

    static bool IsPlain(char letter) => char.IsAsciiLetterOrDigit(letter) || letter is '_' or ' ' or '-';

    static string? FaultOfLetters(string text) => text.All(IsPlain) ? null : SpecialCharacters;

    static string? FaultOfNumber(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out _) ? "Use numbers with letters" : null;
}
