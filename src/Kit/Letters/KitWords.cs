using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>The few words that widgets say by themselves. The Kit knows no language: the game gives it the translation.</summary>
public static class KitWords
{
    public const string Close = "Close";
    public const string Back = "Back";
    public const string Less = "Less";
    public const string More = "More";
    public const string Cut = "Cut";
    public const string Copy = "Copy";
    public const string Paste = "Paste";
    public const string SelectAll = "Select all";

    /// <summary>Puts an English word into a property of a control. The game's own way translates it and follows the language.</summary>
    public static Action<Control, AvaloniaProperty, string> Say { get; set; } =
        (control, property, english) => control.SetValue(property, english);
}
