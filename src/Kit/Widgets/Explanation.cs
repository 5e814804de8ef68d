using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>
/// What a screen reader says after a control's name, as a part of it: the window library hands a help text over in two places, and newer
/// readers say both.
/// </summary>
public static class Explanation
{
    static readonly AttachedProperty<Func<string?>?> TextProperty =
        AvaloniaProperty.RegisterAttached<Control, Func<string?>?>("Text", typeof(Explanation));

    /// <param name="text">Is asked whenever a reader asks, so a long list costs nothing while it is drawn.</param>
    public static void Explain(this Control control, Func<string?>? text) => control.SetValue(TextProperty, text);

    /// <summary>The number at its edge, unless there is more to be said.</summary>
    internal static string? Of(Control control) => control.GetValue(TextProperty) is { } text ? text() : Shows.GetBadge(control);

    /// <summary>A sentence that has its own end needs no full stop.</summary>
    internal static string Joined(params string?[] parts) => parts.Where(part => !string.IsNullOrWhiteSpace(part))
        .Aggregate("", (said, part) => said == "" ? part! : said[^1] is '.' or '!' or '?' or '؟' or ':' or '…' ? $"{said} {part}" : $"{said}. {part}");
}
