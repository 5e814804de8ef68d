using System.Globalization;
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Data;
using Avalonia.Markup.Xaml;
using Avalonia.Media;

namespace Game;

public enum Language
{
    english,
    arabic,
}

/// <summary>
/// Texts in the player's language. The English text is the key; what was said follows a change of language, and of the day: a text
/// can call it "Today".
/// </summary>
public sealed class Words
{
    public const string preference = "SelectedLanguage";

    /// <summary>Not seen. In an Arabic sentence, the signs and digits beside it read from the left.</summary>
    public const string leftToRightMark = "\u200E";

    /// <summary>Twice what the game itself ever says at once. Another server may send a sentence of any length, and to lay that out takes seconds.</summary>
    const int longestText = 700;

    const char rightToLeftMark = '\u200F';

    /// <summary>Handed down from the page, so that a text hears of a change without anyone keeping a list of texts.</summary>
    static readonly AttachedProperty<(Language, DateOnly)> settingProperty =
        AvaloniaProperty.RegisterAttached<Words, Control, (Language, DateOnly)>("Setting", inherits: true);

    public static Language language { get; private set; }

    /// <summary>By the clock of this computer.</summary>
    public static DateOnly today => dayOf(GameLoop.Now);

    public static void showIn(Language chosen)
    {
        language = chosen;
        followDay();
        Client.window.layers.FlowDirection = chosen == Language.arabic ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;
    }

    public static DateTime localOf(DateTimeOffset time) => TimeZoneInfo.ConvertTime(time, GameLoop.Current.Time.LocalTimeZone).DateTime;

    public static DateOnly dayOf(DateTimeOffset time) => DateOnly.FromDateTime(localOf(time));

    /// <summary>Once in each frame.</summary>
    internal static void followDay() => Client.window.layers.SetValue(settingProperty, (language, today));

    internal static void reset() => language = Language.english;

    /// <summary>The text as it reads now. Values fill its places {0}, {1} after it was translated.</summary>
    public static string of(string english, params ReadOnlySpan<object?> values)
    {
        english = TypedText.StartOf(english, longestText, " ...");
        if (language == Language.english)
            return values.IsEmpty ? english : string.Format(CultureInfo.InvariantCulture, english, values);
        string arabic = ArabicDictionary.ChangeToArabic(english);
        return closed(values.IsEmpty ? arabic : filled(arabic, [.. values.ToArray().Select(keepSign)]));
    }

    /// <summary>Puts values into a text that is translated already, and what they count into its right form.</summary>
    internal static string filled(string text, params object?[] values) =>
        Countedwords.agree(string.Format(CultureInfo.InvariantCulture, text, values));

    /// <summary>What the game itself or its server has written: each line in the player's language if the word list has it.</summary>
    public static string ofLines(string text) => string.Join('\n', text.Split('\n').Select(line => of(line)));

    /// <summary>
    /// The signs that end an Arabic sentence stand at its left. After a Latin name or a number the layout would draw them
    /// on its right, in the middle of the sentence, unless a mark that is not seen follows.
    /// </summary>
    public static string closed(string text)
    {
        char last = text.LastOrDefault(char.IsLetterOrDigit);
        bool endsWithSign = text != "" && text[^1] != last && text[^1] != leftToRightMark[0];
        return endsWithSign && !isArabic(last) && text.Any(isArabic) ? text + rightToLeftMark : text;
    }

    internal static bool isArabic(char letter) => letter is >= '\u0600' and <= '\u06FF';

    /// <summary>For names in the analytics, which must not depend on the player's language.</summary>
    public static string inEnglish(Func<string> text)
    {
        var chosen = language;
        language = Language.english;
        try
        {
            return text();
        }
        finally
        {
            language = chosen;
        }
    }

    /// <summary>In an Arabic sentence "$4.99" would read "4.99$", and "100+" would read "+100".</summary>
    static object? keepSign(object? value) => value is string and (['$' or '€' or '£', ..] or [.., >= '0' and <= '9', '+'])
        ? $"{leftToRightMark}{value}{leftToRightMark}"
        : value;

    internal static BindingBase following(AvaloniaObject target, Func<string> text) =>
        target.GetObservable(settingProperty, _ => text()).ToBinding();
}

/// <summary>Words from code: <c>title.say("Level {0}", 7)</c>.</summary>
public static class LocalizeText
{
    public static void say(this TextBlock label, string english, params object?[] values) =>
        label.say(TextBlock.TextProperty, () => Words.of(english, values));

    public static void say(this ContentControl key, string english, params object?[] values) =>
        key.say(ContentControl.ContentProperty, () => Words.of(english, values));

    /// <summary>A widget's sentence, where a key would have its content.</summary>
    public static void say(this Widget widget, string english, params object?[] values) =>
        widget.say(Widget.TextProperty, () => Words.of(english, values));

    public static void sayTitle(this Asking question, string english) => question.say(Asking.TitleProperty, () => Words.of(english));

    public static void sayYes(this Asking question, string english, Action accepted)
    {
        question.say(Asking.YesTextProperty, () => Words.of(english));
        question.Accepted += (_, _) => Log.Guard(accepted);
    }

    public static void sayNo(this Asking question, string english, Action declined)
    {
        question.say(Asking.NoTextProperty, () => Words.of(english));
        question.Declined += (_, _) => Log.Guard(declined);
    }

    /// <summary>What a screen reader calls the control.</summary>
    public static void sayName(this Control control, string english, params object?[] values) =>
        control.say(AutomationProperties.NameProperty, () => Words.of(english, values));

    public static void say(this Control control, AvaloniaProperty property, Func<string> text) =>
        control.Bind(property, Words.following(control, text));
}

/// <summary>Words in AXAML: {g:Say 'Magic pick'}.</summary>
public sealed class SayExtension(string english)
{
    public BindingBase ProvideValue(IServiceProvider services)
    {
        var target = (IProvideValueTarget)services.GetService(typeof(IProvideValueTarget))!;
        return Words.following((AvaloniaObject)target.TargetObject, () => Words.of(english));
    }
}
