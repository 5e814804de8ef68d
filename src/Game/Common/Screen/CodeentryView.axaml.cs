using System.Text.RegularExpressions;
using Avalonia.Controls;

namespace Game;

/// <summary>Asks for one line: the code of a team, a board or a club, or a name.</summary>
public sealed partial class CodeentryView : UserControl
{
    public CodeentryView() => InitializeComponent();

    /// <summary>With plain digits: an Arabic keyboard types digits of its own.</summary>
    public string typed => withPlainDigits(codeField.Text);

    public static string withPlainDigits(string? text) =>
        string.Concat((text ?? "").Select(sign => char.IsDigit(sign) ? (char)('0' + (int)char.GetNumericValue(sign)) : sign));

    /// <summary>Of a pasted sentence it is the number, if that has only one.</summary>
    public string code => anyCode().Matches(typed) is [var only] ? only.Value : typed;

    /// <summary>None unless the code is a whole number.</summary>
    public int? number => int.TryParse(code, out int whole) && whole >= 0 ? whole : null;

    public void dress(string pictureName, string header, string sentence, string fieldName)
    {
        picture.Source = Art.Picture(pictureName);
        tray.say(Tray.HeaderProperty, () => Words.of(header));
        hint.say(sentence);
        codeField.sayName(fieldName);
    }

    [GeneratedRegex(@"\b[0-9]{4,9}\b")]
    private static partial Regex anyCode();
}

public static class Codepanels
{
    /// <summary>With an empty field that has the keyboard, which it can't take before it is laid out.</summary>
    public static void openForTyping(this PanelAnimManager<CodeentryView> panel)
    {
        var field = panel.view.codeField;
        field.Text = "";
        field.Error = null;
        panel.open();
        field.takeKeyboard();
    }
}
