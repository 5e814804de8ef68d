using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;
using Avalonia.Media;

namespace Kit;

/// <summary>A strip with one text that moves through it so that its beginning comes first. Without text it is not seen.</summary>
public class Marquee : Widget
{
    const double UnitsPerSecond = 80;

    readonly TranslateTransform _shift = new();
    Control? _words;
    double _gone;

    public Marquee() => Idle.WhileSeen(this, Move);

    /// <summary>The text has gone through once.</summary>
    public event EventHandler<RoutedEventArgs>? Passed;

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        _words = e.NameScope.Find<Control>("PART_Runner");
        _words?.RenderTransform = _shift;
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == TextProperty)
            _gone = 0;
    }

    bool Move(double seconds)
    {
        if (_words?.Parent is not Control lane || string.IsNullOrEmpty(Text))
            return false;

        lane.FlowDirection = Lettering.DirectionOf(Text);
        _gone += seconds * UnitsPerSecond;

        // It starts slowly and gathers speed, and takes as long as it would at an even pace.
        double way = lane.Bounds.Width + _words.Bounds.Width;
        _shift.X = lane.Bounds.Width - _gone * _gone / Math.Max(1, way);
        if (_gone <= way)
            return true;

        _gone = 0;
        Passed?.Invoke(this, new RoutedEventArgs());
        return true;
    }
}
