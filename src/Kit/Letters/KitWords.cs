namespace Kit;

/// <summary>The few words that widgets say by themselves. The Kit knows no language: the game gives it the translation.</summary>
public static class KitWords
{
    public const string Close = "Close";
    public const string Back = "Back";
    public const string Less = "Less";
    public const string More = "More";

    /// <summary>From the English word to that in the player's language.</summary>
    public static Func<string, string> Translate { get; set; } = english => english;

    /// <summary>For templates, which read it each time they are built.</summary>
    public static string BackTip => Of(Back);

    internal static string Of(string english) => Translate(english);
}
