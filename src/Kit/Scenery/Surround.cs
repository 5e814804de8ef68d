using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;
using Avalonia.Media.Immutable;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>
/// In a wide window, the page's wall, terrace or painted place runs on to both edges, and so does the light on it; in a tall one to the
/// upper and the lower edge. The two sides are kept as pictures and lie outside the page, so what moves on the page never draws them.
/// </summary>
public sealed class Surround : Panel
{
    /// <summary>Marks what can run on. It does while it is the highest one in sight that fills the page.</summary>
    public static readonly AttachedProperty<bool> RunsOnProperty = AvaloniaProperty.RegisterAttached<Surround, Control, bool>("RunsOn");

    static readonly Color ScrimColour = ((ISolidColorBrush)Glass.Scrim).Color;

    /// <summary>The scrim's colour, opaque: several scrims together are darker than one can be.</summary>
    static readonly IBrush Night = new ImmutableSolidColorBrush(Color.FromRgb(ScrimColour.R, ScrimColour.G, ScrimColour.B));

    readonly Layers _layers;
    readonly SideScenery[] _sides = [new(isFirst: true), new(isFirst: false)];
    readonly Border[] _frames;
    readonly Border[] _scrims = [new() { Background = Night }, new() { Background = Night }];

    static Surround() => RunsOnProperty.Changed.AddClassHandler<Control>((control, _) => Watch(control));

    public Surround(Layers layers)
    {
        _layers = layers;
        IsHitTestVisible = false;
        _frames = [Frame(0), Frame(1)];
        Children.AddRange(_frames);
    }

    /// <summary>What stands beside the page now.</summary>
    public Control? Backdrop { get; private set; }

    public static bool GetRunsOn(Control control) => control.GetValue(RunsOnProperty);

    public static void SetRunsOn(Control control, bool runsOn) => control.SetValue(RunsOnProperty, runsOn);

    /// <summary>Once in each frame. In a window of the page's shape it does nothing.</summary>
    public void Follow()
    {
        if (!_frames[0].IsVisible)
            return;

        Backdrop = HighestBackdrop() ?? Backdrop;
        foreach (var side in _sides)
            side.Show(Backdrop);
        BarePage();
        double dusk = Dusk();
        foreach (var scrim in _scrims)
            scrim.Opacity = dusk;
    }

    protected override void OnSizeChanged(SizeChangedEventArgs e)
    {
        base.OnSizeChanged(e);
        double scale = Math.Min(e.NewSize.Width / Layers.PageWidth, e.NewSize.Height / Layers.PageHeight);
        double beside = (e.NewSize.Width - Layers.PageWidth * scale) / 2;
        double above = (e.NewSize.Height - Layers.PageHeight * scale) / 2;
        bool isUpright = above > beside;
        double depth = Math.Round(Math.Max(above, beside)) + SideScenery.Overlap;
        foreach (var (index, frame) in _frames.Index())
        {
            _sides[index].IsUpright = isUpright;
            frame.Width = isUpright ? double.NaN : depth;
            frame.Height = isUpright ? depth : double.NaN;
            frame.HorizontalAlignment = isUpright ? HorizontalAlignment.Stretch : index == 0 ? HorizontalAlignment.Left : HorizontalAlignment.Right;
            frame.VerticalAlignment = !isUpright ? VerticalAlignment.Stretch : index == 0 ? VerticalAlignment.Top : VerticalAlignment.Bottom;
            frame.IsVisible = Math.Max(above, beside) >= 1;
        }
    }

    static void Watch(Control control)
    {
        Layers? page = null;
        void Enter()
        {
            page = control.FindAncestorOfType<Layers>();
            if (page is not null && !page.Backdrops.Contains(control))
                page.Backdrops.Add(control);
        }

        Enter();
        control.AttachedToVisualTree += (_, _) => Enter();
        control.DetachedFromVisualTree += (_, _) => page?.Backdrops.Remove(control);
    }

    Border Frame(int side) => new()
    {
        ClipToBounds = true,
        IsVisible = false,
        Child = new Panel { Children = { _sides[side], _scrims[side] } },
    };

    Control? HighestBackdrop()
    {
        Control? highest = null;
        int height = 0;
        foreach (var backdrop in _layers.Backdrops)
        {
            // A board with a banner below it is a little smaller than the page.
            bool fillsPage = backdrop.Bounds.Width >= Layers.PageWidth - 1 && backdrop.Bounds.Height > Layers.PageHeight * .8;
            var sheet = backdrop.FindAncestorOfType<Layers.Sheet>();
            if (!fillsPage || !backdrop.IsEffectivelyVisible || sheet is not { IsLeaving: false })
                continue;
            int index = _layers.Children.IndexOf(sheet);
            if (index < height)
                continue;
            highest = backdrop;
            height = index;
        }

        return highest;
    }

    /// <summary>Scrims under a whole page would show as a dark line where the page's edge lies between two pixels.</summary>
    void BarePage()
    {
        var own = Backdrop?.FindAncestorOfType<Layers.Sheet>();
        bool isUnder = own is { IsInPlace: true };
        foreach (var sheet in _layers.Children.OfType<Layers.Sheet>())
        {
            sheet.Scrim.IsVisible = !isUnder;
            isUnder &= sheet != own;
        }
    }

    /// <summary>How much of the backdrop is hidden by all the scrims over it.</summary>
    double Dusk()
    {
        double seen = 1;
        var own = Backdrop?.FindAncestorOfType<Layers.Sheet>();
        for (int i = _layers.Children.Count - 1; i >= 0 && _layers.Children[i] != own; i--)
        {
            if (_layers.Children[i] is Layers.Sheet { Holds: true, Level: not Level.Room } sheet)
                seen *= 1 - sheet.Scrim.Opacity * ScrimColour.A / byte.MaxValue;
        }

        return 1 - seen;
    }
}
