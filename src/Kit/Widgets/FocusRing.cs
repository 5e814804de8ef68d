using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.Immutable;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>Marks where the keyboard is: a ring of lamp light on a dark one, so that it shows on every surface.</summary>
public class FocusRing : Control
{
    const double LeastRadius = 16;

    /// <summary>So that the ring doesn't cross a letter.</summary>
    static readonly Thickness RoomRoundWord = new(6, 4);

    static readonly IPen Dark = new ImmutablePen(Inks.WallEdge.ToImmutable(), 6);
    static readonly IPen Light = new ImmutablePen(Inks.Lamp.ToImmutable(), 3);

    public FocusRing() => AdornerLayer.SetIsClipEnabled(this, false);

    /// <summary>The player has come here by keyboard, and not by a tap.</summary>
    public static bool IsOn(Control control) => control.Classes.Contains(":focus-visible");

    /// <summary>The player uses the keyboard: something in this window has the ring, and nothing was clicked since.</summary>
    public static bool IsShownIn(TopLevel window) =>
        window.FocusManager?.GetFocusedElement() is Control focused && IsOn(focused) && !IsPointedAt(focused);

    /// <summary>Also on what has the keyboard already, where the window library would change nothing.</summary>
    public static bool Set(Control place, bool isShown)
    {
        // A field would take this for a click, and keep the keyboard.
        if (place.IsFocused || !isShown)
            TopLevel.GetTopLevel(place)?.FocusManager.Focus(null);
        return place.Focus(isShown ? NavigationMethod.Tab : NavigationMethod.Pointer);
    }

    /// <summary>The keyboard comes back to where it was: with its ring, unless something was clicked meanwhile.</summary>
    public static bool Return(Control place) => Set(place, isShown: !IsPointedAt(place));

    /// <summary>Who has opened this place by keyboard goes on in it, and hears its keys: at once, or when what covers it has gone.</summary>
    public static void Lead(TopLevel window, Control place)
    {
        window.UpdateLayout();
        if (!IsShownIn(window))
            return;
        if (place.FindAncestorOfType<Layers.Sheet>() is { IsCovered: true } sheet)
            sheet.ComeBackTo(GoOn);
        else
            GoOn();

        bool GoOn() => place.GetVisualDescendants().OfType<Key>().FirstOrDefault(key => key.IsEffectivelyEnabled)?.Focus(NavigationMethod.Tab) is true;
    }

    public override void Render(DrawingContext context)
    {
        if (AdornerLayer.GetAdornedElement(this) is not { } marked)
            return;
        double radius = (marked as TemplatedControl)?.CornerRadius.TopLeft ?? 0;
        var ring = new RoundedRect(AreaOf(marked), Math.Max(LeastRadius, radius + 1));
        context.DrawRectangle(null, Dark, ring);
        context.DrawRectangle(null, Light, ring);
    }

    /// <summary>What the ring encloses. Not all words and icons stand on their key's surface: some reach beyond it, or have none.</summary>
    public static Rect AreaOf(Visual marked) => KeyAutomationPeer.PartsOf(marked).Where(part => part is TextBlock or PathIcon).Cast<Control>()
        .Select(part => AreaOf(part).Inflate(RoomRoundWord).TransformToAABB(part.TransformToVisual(marked)!.Value))
        .Aggregate(new Rect(marked.Bounds.Size).Inflate(1), (area, part) => area.Union(part));

    static bool IsPointedAt(Control place) => place.FindAncestorOfType<Layers>() is { IsPointedAt: true };

    /// <summary>A word may stand in the middle of more room than it needs.</summary>
    static Rect AreaOf(Control word) => new Rect(word.Bounds.Size).CenterRect(new Rect(word.DesiredSize.Deflate(word.Margin)));
}
