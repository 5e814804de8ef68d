using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Engine;

namespace Kit;

public partial class Rows
{
    /// <summary>So near to an end counts as being there.</summary>
    const double Near = 24;

    const double KeptSeconds = .5;

    bool _isAtEnd = true;
    Routine? _keeping;

    /// <summary>The reader has scrolled to the last row: time for the next page.</summary>
    public event Action? EndReached;

    /// <summary>The reader has scrolled to the first row: time for older messages.</summary>
    public event Action? StartReached;

    /// <summary>Other rows are in view, or the same ones have moved.</summary>
    public event Action? Scrolled;

    /// <summary>The reader has not scrolled away from the last row.</summary>
    public bool IsAtEnd => _isAtEnd;

    /// <summary>Forgets the oldest rows of a talk. A view that was at the end stays there.</summary>
    public void RemoveFirst(int count)
    {
        bool wasAtEnd = _isAtEnd;
        _lines.RemoveRange(0, count);
        if (count == 0 || !wasAtEnd)
            return;

        // The rows move up, which looks as if the reader had scrolled.
        UpdateLayout();
        ScrollToEnd();
        UpdateLayout();
        _isAtEnd = true;
    }

    /// <summary>Where an item lies: -1 above the view, 1 below it, 0 wholly within.</summary>
    public int SideOf(int item)
    {
        int line = item / Math.Max(1, Columns);
        if (_list.ContainerFromIndex(line) is not { } row)
            return _list.GetRealizedContainers().Any(built => _list.IndexFromContainer(built) > line) ? -1 : 1;
        return HeightOf(row) < 0 ? -1 : HeightOf(row) + row.Bounds.Height > _view.Viewport.Height ? 1 : 0;
    }

    public void ScrollTo(int item)
    {
        UpdateLayout();
        _list.ScrollIntoView(item / Math.Max(1, Columns));
    }

    public void ScrollToEnd()
    {
        _isAtEnd = true;
        _view.ScrollToEnd();
    }

    /// <summary>Adds rows in front. The row that was at the top of the view stays where it is.</summary>
    public void Prepend<T>(IEnumerable<T> items, Func<T, Control> build)
    {
        var lines = LinesOf(items, build);
        var top = _list.GetRealizedContainers().Where(row => HeightOf(row) + row.Bounds.Height > 0).MinBy(HeightOf);
        (int index, double height) = top is null ? (-1, 0) : (_list.IndexFromContainer(top), HeightOf(top));
        _lines.InsertRange(0, lines);
        OnFilled();
        if (index < 0 || (StaysAtEnd && _isAtEnd))
            return;

        UpdateLayout();
        _list.ScrollIntoView(index + lines.Count);
        UpdateLayout();
        if (_list.ContainerFromIndex(index + lines.Count) is { } same)
            _view.Offset += new Vector(0, HeightOf(same) - height);
    }

    double HeightOf(Control row) => row.TranslatePoint(default, _view)?.Y ?? 0;

    /// <summary>While the list scrolls, each row is a kept picture. At rest it is drawn itself again, which is sharper.</summary>
    void KeepRowsForAWhile()
    {
        _keeping?.Stop();
        _keeping = Frames.OfRun.After(KeptSeconds, () => KeepRows(false));
        KeepRows(true);
    }

    void KeepRows(bool areKept)
    {
        foreach (var row in _list.GetRealizedContainers().OfType<ContentPresenter>().Select(place => place.Child).OfType<Control>())
            Sharp.SetIsCached(row, areKept);
    }

    void OnScrolled(object? sender, ScrollChangedEventArgs e)
    {
        Scrolled?.Invoke();
        double left = _view.Extent.Height - _view.Viewport.Height - _view.Offset.Y;
        bool hasGrown = e.ExtentDelta.Y != 0 || e.ViewportDelta.Y != 0;

        // Rows not yet built are only guessed at, so the extent also changes when the reader scrolls up.
        // A view that grows moves up by all that it gains, even if a row comes at the same time.
        double movedByLayout = Math.Min(0, e.ExtentDelta.Y) - Math.Max(0, e.ViewportDelta.Y);
        bool hasLeftTheEnd = e.OffsetDelta.Y < movedByLayout - 1;
        if (StaysAtEnd && _isAtEnd && hasGrown && !hasLeftTheEnd)
        {
            _view.ScrollToEnd();
            return;
        }

        _isAtEnd = left <= Near;
        if (e.OffsetDelta.Y != 0 && !(StaysAtEnd && _isAtEnd))
            KeepRowsForAWhile();
        if (e.OffsetDelta.Y > 0 && _isAtEnd)
            EndReached?.Invoke();
        else if (e.OffsetDelta.Y < 0 && _view.Offset.Y <= Near)
            StartReached?.Invoke();
    }
}
