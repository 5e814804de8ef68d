/*
 * Hangs a small slab with a row of gifts on the corner of a sign-in key. Main calls show again
 * whenever it refreshes the login screen, and each call replaces the slab; an empty row removes
 * it.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>What a new player gets for a way of signing in, on the corner of its key.</summary>
public sealed class Giftbadge : Decorator
{
    public void show(IReadOnlyList<Rewarditem> gifts, Key key)
    {
        key.Explain(() => Rewarditem.inWords(gifts));
        var row = new StackPanel { Classes = { "row" }, Spacing = 8 };
        // OfType also drops nulls, so a gift that yields no control is left out.
        row.Children.AddRange(gifts.Select(gift => gift.asAmount(fontSize: 16)).OfType<Control>());
        Child = row.Children.Count == 0 ? null : new Slab
        {
            Height = 33,
            Margin = new Thickness(0, -12, -8, 0),
            Padding = new Thickness(5, 0, 10, 0),
            HorizontalAlignment = HorizontalAlignment.Right,
            VerticalAlignment = VerticalAlignment.Top,
            CornerRadius = new CornerRadius(15),
            Lip = 3,
            Shade = .8,
            Tone = Tone.Card,
            IsHitTestVisible = false,
            Child = row,
        };
    }
}
