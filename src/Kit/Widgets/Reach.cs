using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>Unseen, in the template of something small: taps land on it as if it were as large as a fingertip. It takes no room.</summary>
public class Reach : Control
{
    const double Fingertip = 44;

    public override void Render(DrawingContext context) => context.FillRectangle(Brushes.Transparent, new Rect(Bounds.Size));

    protected override void ArrangeCore(Rect finalRect) =>
        base.ArrangeCore(finalRect.Inflate(new Thickness(Lacking(finalRect.Width) / 2, Lacking(finalRect.Height) / 2)));

    static double Lacking(double length) => Math.Max(0, Fingertip - length);
}
