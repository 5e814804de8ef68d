using Avalonia;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.Rendering.SceneGraph;

namespace Kit;

/// <summary>A picture that is decoded only while it is on the screen, and no larger than it is shown.</summary>
/// <param name="decode">Gives the pixels, at most as wide as it is told. It runs on any thread.</param>
public sealed class SizedPicture(Size size, Func<int, Bitmap?> decode) : IImage
{
    /// <summary>Places of nearly the same size share their pixels.</summary>
    internal const int WidthStep = 64;

    /// <summary>Pixels for each unit shown: room for an enlarged window and a fine display.</summary>
    const double Reserve = 2;

    /// <summary>Shrinking a picture by less takes time and saves next to nothing.</summary>
    const double NearlyWhole = .9;

    /// <summary>Small pictures flicker without the fine filter. Large ones are hardly shrunk, and would pay most for it.</summary>
    const double LargeWidth = 240;

    readonly Dictionary<int, SharedPixels> _byWidth = [];

    public Size Size => size;

    /// <summary>Known only of pictures from outside.</summary>
    internal bool HasSolidMiddle { get; init; }

    public void Draw(DrawingContext context, Rect sourceRect, Rect destRect)
    {
        if (sourceRect.Width <= 0)
            return;

        var pixels = AtLeast(Reserve * destRect.Width * size.Width / sourceRect.Width);
        var filter = destRect.Width > LargeWidth ? BitmapInterpolationMode.LowQuality : BitmapInterpolationMode.HighQuality;
        using var options = context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = filter });
        context.Custom(new Drawing(pixels.Use(), sourceRect, size, destRect));
    }

    internal void DecodeAhead() => AtLeast(size.Width).Use().Dispose();

    SharedPixels AtLeast(double wanted)
    {
        int width = WidthStep * (int)Math.Max(1, Math.Ceiling(Math.Min(wanted, size.Width) / WidthStep));
        if (width > NearlyWhole * size.Width)
            width = (int)size.Width;
        if (!_byWidth.ContainsKey(width))
            _byWidth[width] = new(() => decode(width), bytes: SharedPixels.BytesOf(size * (width / size.Width)));
        return _byWidth[width];
    }

    /// <summary>
    /// The thread that draws waits for the pixels only when it gets to them, so a page's pictures are decoded side by side.
    /// The window library disposes a drawing when its control draws anew or leaves the window.
    /// </summary>
    sealed class Drawing(SharedPixels.User user, Rect source, Size whole, Rect bounds) : ICustomDrawOperation
    {
        public Rect Bounds => bounds;

        public bool HitTest(Point point) => bounds.Contains(point);

        public void Render(ImmediateDrawingContext context)
        {
            if (user.Pixels is { } pixels)
                context.DrawBitmap(pixels, source * (pixels.Size / whole), bounds);
        }

        public bool Equals(ICustomDrawOperation? other) => other == this;

        public void Dispose() => user.Dispose();
    }
}
