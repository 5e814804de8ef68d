using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>How a line of the chat reads. Only the quick messages are translated; all else is plain text, as it was written.</summary>
public static class Chatlines
{
    const int longestLine = 200;
    const string more = " ...";
    const int longestInBubble = 50;
    const int keptInBubble = 45;

    /// <summary>As they travel.</summary>
    public static readonly IReadOnlyList<string> predefinedMessages =
        ["message1", "message2", "message3", "message4", "message5", "message6"];

    public static string wordsOf(string line) => line switch
    {
        "message1" => Words.of("Hello!"),
        "message2" => Words.of("Good luck!"),
        "message3" => Words.of("Well played!"),
        "message4" => Words.of("Oops!"),
        "message5" => Words.of("Hurry up!"),
        "message6" => Words.of("Thanks!"),
        _ => plain(line),
    };

    public static string shortened(string line) => line.Length <= longestInBubble ? line : TypedText.StartOf(line, keptInBubble, more);

    /// <summary>Of a line from the wire no more is kept than a player could have typed.</summary>
    public static string limited(string line) => TypedText.StartOf(line, longestLine, more);

    public static void showLine(this TextBlock label, string line)
    {
        label.say(TextBlock.TextProperty, () => wordsOf(line));
        turnFor(label, wordsOf(line));
    }

    /// <summary>Away from the board there are no quick messages.</summary>
    public static void showWritten(this TextBlock label, string text)
    {
        label.Text = plain(text);
        turnFor(label, text);
    }

    /// <summary>What a line has lost is not said again, as the others may have heard it. Until it is back the page is covered.</summary>
    public static void tellOfDoubt(string line) => state.Run(async () =>
    {
        await state.Until(() => connection.isAuthenticated);
        Genericbanner.banner.hideNotificationBanner(Words.of("Perhaps not sent: {0}", shortened(wordsOf(line))), Genericbanner.longSeconds);
    });

    static string plain(string line) => Words.closed(TypedText.OnOneLine(line));

    /// <summary>A line runs in the direction of its own first letter, whatever the language of the page.</summary>
    internal static void turnFor(TextBlock label, string text)
    {
        bool isArabic = Words.isArabic(text.FirstOrDefault(char.IsLetter));
        label.SetValue(Visual.FlowDirectionProperty, isArabic ? FlowDirection.RightToLeft : FlowDirection.LeftToRight);
    }
}
