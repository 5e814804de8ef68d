/*
 * Shows a picture behind a round window and works out which square of it the window covers. The
 * state is a middle point in the picture's pixels and a zoom; side, scale and part are derived
 * from them. Pointer and arrow keys go through drag, the wheel through zoomBy, and both end in
 * moveTo, which keeps the square inside the picture and asks for a redraw.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>A picture behind a round window. It follows pointer, wheel and arrow keys, and always fills the window.</summary>
public sealed class Cropper : Control
{
    const double zoomStep = 1.2;
    const double closestZoom = 6;
    const double windowShare = .86;
    const double keyStep = 20;

    static readonly IPen rim = new Pen(Inks.White, 3).ToImmutable();

    Bitmap? picture;
    Point middle;
    Point? grip;
    double zoom = 1;

    public Cropper()
    {
        Focusable = true;
        // Keeps drawing and pointer positions from being mirrored under a right-to-left parent.
        FlowDirection = FlowDirection.LeftToRight;
        Cursor = new(StandardCursorType.SizeAll);
    }

    /// <summary>The square round the window, in the picture's pixels.</summary>
    public Rect part => new(middle.X - side / 2, middle.Y - side / 2, side, side);

    /// <summary>
    /// The 1 by 1 stand-by without a picture keeps side above zero for the divisions.
    /// </summary>
    Size size => picture?.Size ?? new(1, 1);

    double side => Math.Min(size.Width, size.Height) / zoom;

    /// <summary>
    /// Screen units per picture pixel. A 1200 by 800 picture at zoom 1 has a side of 800; in a
    /// control 400 wide the window is 344, so the scale is 0.43. Only the width counts, which
    /// presumes a square control.
    /// </summary>
    double scale => Bounds.Width * windowShare / side;

    public void show(Bitmap? next)
    {
        picture = next;
        zoom = 1;
        // Comes last, because its limits depend on the new picture and zoom.
        moveTo(new Rect(size).Center);
    }

    public void zoomBy(double steps)
    {
        zoom = Math.Clamp(zoom * Math.Pow(zoomStep, steps), 1, closestZoom);
        // Zooming out widens the square, so a middle near the edge has to be pulled inwards.
        moveTo(middle);
    }

    /// <summary>By a way on the screen.</summary>
    public void drag(Vector way) => moveTo(middle - (way / scale));

    public override void Render(DrawingContext context)
    {
        var frame = new Rect(Bounds.Size);
        context.FillRectangle(Inks.WallEdge, frame);
        // Places the picture so that its middle point falls on the centre of the frame.
        if (picture is not null)
            context.DrawImage(picture, new Rect(frame.Center - (middle * scale), size * scale));
        var window = new EllipseGeometry(frame.Deflate(frame.Width * (1 - windowShare) / 2));
        context.DrawGeometry(Glass.Night, null, new CombinedGeometry(GeometryCombineMode.Exclude, new RectangleGeometry(frame), window));
        context.DrawGeometry(null, rim, window);
    }

    protected override void OnPointerPressed(PointerPressedEventArgs e) => grip = e.GetPosition(this);

    protected override void OnPointerReleased(PointerReleasedEventArgs e) => grip = null;

    protected override void OnPointerCaptureLost(PointerCaptureLostEventArgs e) => grip = null;

    protected override void OnPointerWheelChanged(PointerWheelEventArgs e) => zoomBy(e.Delta.Y);

    protected override void OnPointerMoved(PointerEventArgs e)
    {
        if (grip is not { } before)
            return;
        // The grip moves along, so each event drags only by the step since the last one.
        grip = e.GetPosition(this);
        drag(grip.Value - before);
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        Vector direction = e.PhysicalKey switch
        {
            PhysicalKey.ArrowLeft => new(-1, 0),
            PhysicalKey.ArrowRight => new(1, 0),
            PhysicalKey.ArrowUp => new(0, -1),
            PhysicalKey.ArrowDown => new(0, 1),
            _ => default,
        };
        // Arrow keys are used up here and do not also move the focus; other keys pass on.
        e.Handled = direction != default;
        drag(direction * keyStep);
    }

    void moveTo(Point wanted)
    {
        double reach = side / 2;
        // Zoom never falls below 1, so side fits the shorter edge and the lower limit cannot
        // exceed the upper, which would make Clamp throw. At 1200 by 800 and zoom 1, X may run
        // from 400 to 800 while Y stays at 400.
        middle = new(Math.Clamp(wanted.X, reach, size.Width - reach), Math.Clamp(wanted.Y, reach, size.Height - reach));
        InvalidateVisual();
    }
}
