using Avalonia;
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Collections;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Controls.Templates;
using Avalonia.Layout;
using Engine;

namespace Kit;

/// <summary>A scrolling list that builds only the rows in view; with Columns a grid, with StaysAtEnd a talk.</summary>
public partial class Rows : Panel
{
    public static readonly StyledProperty<int> ColumnsProperty = AvaloniaProperty.Register<Rows, int>(nameof(Columns), 1);

    public static readonly StyledProperty<double> SpacingProperty = AvaloniaProperty.Register<Rows, double>(nameof(Spacing), 8);

    public static readonly StyledProperty<Thickness> PaddingProperty =
        AvaloniaProperty.Register<Rows, Thickness>(nameof(Padding), new Thickness(12, 8));

    public static readonly StyledProperty<bool> StaysAtEndProperty = AvaloniaProperty.Register<Rows, bool>(nameof(StaysAtEnd));

    public static readonly StyledProperty<string?> EmptyTextProperty = AvaloniaProperty.Register<Rows, string?>(nameof(EmptyText));

    public static readonly StyledProperty<bool> IsBusyProperty = AvaloniaProperty.Register<Rows, bool>(nameof(IsBusy));

    readonly AvaloniaList<Line> _lines = [];
    readonly RowList _list;
    readonly ScrollViewer _view;
    readonly Nothing _nothing = new() { IsVisible = false };
    readonly Waiting _waiting = new() { IsVisible = false };
    bool _isBuilding;

    public Rows()
    {
        _list = new RowList
        {
            ItemsSource = _lines,
            ItemsPanel = new FuncTemplate<Panel?>(() => new RowStack()),
            ItemTemplate = new FuncDataTemplate<Line?>((line, _) => line is null ? null : Build(line)),
            Margin = Padding,
        };
        _view = new ScrollViewer { Content = _list };
        _view.ScrollChanged += OnScrolled;
        Children.AddRange([_view, _nothing, _waiting]);
        AutomationProperties.SetControlTypeOverride(_view, AutomationControlType.List);
    }

    public int Columns
    {
        get => GetValue(ColumnsProperty);
        set => SetValue(ColumnsProperty, value);
    }

    public double Spacing
    {
        get => GetValue(SpacingProperty);
        set => SetValue(SpacingProperty, value);
    }

    /// <summary>Room round the rows; their shadows need it, as the list cuts at its edges.</summary>
    public Thickness Padding
    {
        get => GetValue(PaddingProperty);
        set => SetValue(PaddingProperty, value);
    }

    /// <summary>Rows gather at the lower end, and the view follows new ones unless the reader has scrolled up.</summary>
    public bool StaysAtEnd
    {
        get => GetValue(StaysAtEndProperty);
        set => SetValue(StaysAtEndProperty, value);
    }

    /// <summary>Shown with a picture while there are no rows.</summary>
    public string? EmptyText
    {
        get => GetValue(EmptyTextProperty);
        set => SetValue(EmptyTextProperty, value);
    }

    /// <summary>Shows the waiting balls while there are no rows; showing rows ends it.</summary>
    public bool IsBusy
    {
        get => GetValue(IsBusyProperty);
        set => SetValue(IsBusyProperty, value);
    }

    /// <summary>Replaces all rows. View and keyboard stay where they are, so a list can be shown again after each change.</summary>
    public void Show<T>(IEnumerable<T> items, Func<T, Control> build)
    {
        if (WaitsForLayout(() => Show(items, build)))
            return;

        var keyboard = _list.KeyboardPlace();
        var lines = LinesOf(items, build);
        int kept = Math.Min(lines.Count, _lines.Count);
        _lines.RemoveRange(kept, _lines.Count - kept);
        for (int i = 0; i < kept; i++)
            _lines[i] = lines[i];
        _lines.AddRange(lines.Skip(kept));
        OnFilled();
        if (keyboard is { } place)
            _list.ReturnTo(place);
    }

    /// <summary>Adds rows at the end. In a grid they begin a new line.</summary>
    public void Append<T>(IEnumerable<T> items, Func<T, Control> build)
    {
        if (WaitsForLayout(() => Append(items, build)))
            return;

        _lines.AddRange(LinesOf(items, build));
        OnFilled();
    }

    /// <summary>Takes all rows away, and goes back to where a new list begins.</summary>
    public void Clear()
    {
        if (WaitsForLayout(Clear))
            return;

        _lines.Clear();
        _isAtEnd = true;
        _view.Offset = default;
        ShowState();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == PaddingProperty)
            _list.Margin = Padding;
        else if (change.Property == StaysAtEndProperty)
            _list.VerticalAlignment = StaysAtEnd ? VerticalAlignment.Bottom : VerticalAlignment.Stretch;
        else if (change.Property == EmptyTextProperty || change.Property == IsBusyProperty)
            ShowState();
    }

    void OnFilled()
    {
        IsBusy = false;
        ShowState();
    }

    void ShowState()
    {
        _nothing.Text = EmptyText;
        _nothing.IsVisible = _lines.Count == 0 && !IsBusy && !string.IsNullOrEmpty(EmptyText);
        _waiting.IsVisible = _lines.Count == 0 && IsBusy;
    }

    List<Line> LinesOf<T>(IEnumerable<T> items, Func<T, Control> build) =>
        [.. items.Chunk(Math.Max(1, Columns)).Select(cells => new Line(cells.Select(build)))];

    /// <summary>What a new row asks for may come at once, and change the list that the layout is still going through.</summary>
    bool WaitsForLayout(Action change)
    {
        if (!_isBuilding)
            return false;

        LayoutUpdated += ChangeOnce;
        return true;

        void ChangeOnce(object? sender, EventArgs e)
        {
            LayoutUpdated -= ChangeOnce;
            change();
        }
    }

    /// <summary>Runs within the layout, where a fault would stop the window for good: a broken row is left out.</summary>
    Control Build(Line line)
    {
        var cells = new UniformGrid { Columns = Math.Max(1, Columns), ColumnSpacing = Spacing, Margin = new Thickness(0, Spacing / 2) };
        _isBuilding = true;
        try
        {
            cells.Children.AddRange([.. line.Cells]);
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
        }

        _isBuilding = false;
        return cells;
    }

    /// <summary>The cells are built anew each time they are gone through.</summary>
    sealed class Line(IEnumerable<Control> cells)
    {
        public IEnumerable<Control> Cells => cells;
    }
}
