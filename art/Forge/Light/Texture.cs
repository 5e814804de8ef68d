using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media.Imaging;

namespace Forge;

/// <summary>A flat picture that lies on a solid, made from any control.</summary>
sealed class Texture
{
    readonly PixelSize _size;
    readonly byte[] _pixels;

    public Texture(Control control, int side)
    {
        control.Measure(new Size(side, side));
        control.Arrange(new Rect(0, 0, side, side));
        _size = new PixelSize(side, side);
        _pixels = new byte[side * side * 4];

        using var picture = new RenderTargetBitmap(_size);
        picture.Render(control);
        var pixels = GCHandle.Alloc(_pixels, GCHandleType.Pinned);
        picture.CopyPixels(new PixelRect(_size), pixels.AddrOfPinnedObject(), _pixels.Length, side * 4);
        pixels.Free();
    }

    /// <summary>The colour at a place that is given in parts of the side, mixed from the four pixels round it.</summary>
    public Vector3 ColourAt(float across, float down)
    {
        float x = across * _size.Width - .5f;
        float y = down * _size.Height - .5f;
        int column = (int)x;
        int row = (int)y;
        var above = Vector3.Lerp(PixelAt(column, row), PixelAt(column + 1, row), x - column);
        var below = Vector3.Lerp(PixelAt(column, row + 1), PixelAt(column + 1, row + 1), x - column);
        return Vector3.Lerp(above, below, y - row);
    }

    Vector3 PixelAt(int column, int row)
    {
        int start = (Math.Clamp(row, 0, _size.Height - 1) * _size.Width + Math.Clamp(column, 0, _size.Width - 1)) * 4;
        return Colour.Of((uint)(_pixels[start + 2] << 16 | _pixels[start + 1] << 8 | _pixels[start]));
    }
}
