/*
 * Shows a title and turns a tap on the template's back key into the bubbling Back event, which an
 * ancestor can handle without knowing the key. Leaving the room is up to that handler.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>The head of a room: back key, title, and its content at the far end.</summary>
public class Head : Widget
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<Head, string?>(nameof(Title));

    public static readonly RoutedEvent<RoutedEventArgs> BackEvent =
        RoutedEvent.Register<Head, RoutedEventArgs>("Back", RoutingStrategies.Bubble);

    public string? Title
    {
        get => GetValue(TitleProperty);
        set => SetValue(TitleProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        OnTap(e, "PART_BackKey", _ => RaiseEvent(new RoutedEventArgs(BackEvent)));
        // A template without this key is accepted: then no tip is set.
        if (e.NameScope.Find<Key>("PART_BackKey") is { } back)
            KitWords.Say(back, ToolTip.TipProperty, KitWords.Back);
    }
}
