/*
 * Builds the optional children of a key in code and puts them into two panels of its template.
 * Once the template is applied all three Show methods run; after that, a property change reruns
 * only the one it concerns. Each makes a new control, or null for none, and Replace swaps it for
 * the one held in its field.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Media;

namespace Kit;

// Icon, picture, badge and waiting balls are built only for the keys that have them.
public partial class Key
{
    const double IconPerLetter = 1.2;
    const double PicturePerLetter = 1.4;
    const double Gap = 7;
    const double WidthInBalls = 7;

    Panel? _frame;
    Panel? _line;
    Control? _sign;
    Badge? _badge;
    Waiting? _waiting;

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        _frame = e.NameScope.Find<Panel>("PART_Frame");
        _line = e.NameScope.Find<Panel>("PART_Line");
        ShowSign();
        ShowBadge();
        ShowWaiting();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        var changed = change.Property;
        if (changed == IconProperty || changed == PictureProperty || changed == ContentProperty || changed == FontSizeProperty)
            ShowSign();
        else if (changed == BadgeProperty)
            ShowBadge();
        else if (changed == IsBusyProperty)
            ShowWaiting();
    }

    /// <summary>
    /// With a null next the old part is only taken out. Before the template is applied the panel is
    /// null too: the part is then just stored, and OnApplyTemplate builds another.
    /// </summary>
    static void Replace<T>(Panel? panel, ref T? part, T? next, bool isFirst = false)
        where T : Control
    {
        if (part is not null)
            panel?.Children.Remove(part);
        part = next;
        if (next is not null)
            panel?.Children.Insert(isFirst ? 0 : panel.Children.Count, next);
    }

    static bool PointsAlongTheLine(Geometry icon) => Art.NameOf(icon) is "back" or "next" or "send" or "leave" or "enter";

    void ShowSign()
    {
        if (_line is null)
            return;

        Control? sign = null;
        if (Icon is not null)
        {
            sign = new PathIcon { Data = Icon, Width = Math.Round(FontSize * IconPerLetter) };
            sign.Classes.Set("turns", PointsAlongTheLine(Icon));
        }
        else if (Picture is not null)
        {
            sign = new Image { Source = Picture, Width = Math.Round(FontSize * PicturePerLetter) };
        }

        // The gap parts the sign from the content, so a key with a sign alone gets none and the
        // sign stays centred.
        sign?.Margin = new Thickness(0, 0, Content is null ? 0 : Gap, 0);
        Replace(_line, ref _sign, sign, isFirst: true);
    }

    void ShowBadge() =>
        Replace(_frame, ref _badge, Badge is null ? null : new Badge { Text = Badge, Margin = new Thickness(0, -9, -7, 0) });

    void ShowWaiting()
    {
        // Before the first layout the bounds are zero wide, so the requested Width stands in; it
        // is NaN when nobody has set it.
        double width = Bounds.Width > 0 ? Bounds.Width : Width;
        // MinNumber passes over NaN, where Math.Min would return it. A font size of 20 on a key 56
        // wide gives min(10, 8) = 8.
        double ball = double.MinNumber(FontSize / 2, width / WidthInBalls);
        Replace(_frame, ref _waiting, IsBusy ? new Waiting { BallSize = ball } : null);
    }
}
