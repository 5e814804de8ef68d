/*
 * Offers the values a pawn may use as a row of keys above its head. openBubble fills, places and
 * pops the bubble, a tapped key goes through pick, and pick closes the bubble before it raises
 * valueTapped. bubblePawn ties these steps together: it holds the pawn that is asked about, and
 * null once the bubble is closed.
 */
using Avalonia;
using Avalonia.Controls;

namespace Game;

// The choice of a value, above the pawn that shall use it and always inside the page.
public sealed partial class TableView
{
    const double valueSize = 46;
    const double pageEdge = 6;

    int[] valuesInBubble = [];

    /// <summary>With the pawn's id and the value.</summary>
    public event Action<int, int>? valueTapped;

    public int? bubblePawn { get; private set; }

    public void openBubble(int id, IEnumerable<int> values)
    {
        int[] distinct = [.. values.Distinct()];
        // The same offer again leaves the keys alone, so keyboard focus in the bubble survives and
        // nothing pops twice.
        if (bubblePawn == id && distinct.SequenceEqual(valuesInBubble))
            return;
        bubblePawn = id;
        valuesInBubble = distinct;
        bubbleValues.Children.Clear();
        bubbleValues.Children.AddRange(distinct.Select(value => keyFor(id, value)));
        bubble.IsVisible = true;
        repositionBox();
        // Read after repositionBox has set TailAt, so that the pop grows out of the tail's tip.
        bubble.RenderTransformOrigin = new RelativePoint(bubble.TailAt, 1, RelativeUnit.Relative);
        clock.Run(bubble.Pop);
        if (isSteeredByKeys(pawn(id)))
            bubbleValues.Children.FirstOrDefault()?.Focus(Avalonia.Input.NavigationMethod.Tab);
    }

    public void closeBubble()
    {
        bubblePawn = null;
        bubble.IsVisible = false;
    }

    Key keyFor(int id, int value)
    {
        var face = Art.Picture(seat(ownSeat).die.art.Face(value));
        var key = new Key { Classes = { "bare" }, Content = new Image { Source = face, Width = valueSize, Height = valueSize } };
        key.sayName("Move {0}", value);
        key.onTap(() => pick(id, value), clicks: false);
        return key;
    }

    void pick(int id, int value)
    {
        if (bubblePawn != id)
            return;
        closeBubble();
        valueTapped?.Invoke(id, value);
    }

    /// <summary>A pawn may still be slipping into its stack when its bubble opens.</summary>
    void repositionBox()
    {
        if (bubblePawn is not { } id)
            return;
        bubble.Measure(Size.Infinity);
        var (width, height) = bubble.DesiredSize;
        var head = boardCorner + pawn(id).HeadTop;
        // With a page 400 wide, a bubble 100 wide and a head at 20, left is -30 and becomes 6, and
        // the tail moves to .14. Clamp throws if the bubble is wider than the page less both
        // edges.
        double left = Math.Clamp(head.X - width / 2, pageEdge, Width - pageEdge - width);
        bubble.TailAt = (head.X - left) / Math.Max(1, width);
        Canvas.SetLeft(bubble, left);
        Canvas.SetTop(bubble, head.Y - height);
    }
}
