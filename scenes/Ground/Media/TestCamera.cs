using SkiaSharp;

namespace Scenes;

/// <summary>Sees one colour, or another on the left, with so much grain that a picture is as large as a real one.</summary>
public sealed class TestCamera(TimeProvider time) : TestDevice(time), ICamera
{
    const int Specks = 150;

    public SKColor Colour { get; set; } = SKColors.Teal;

    public SKColor? LeftColour { get; set; }

    public ICapture Open(CameraFormat format, Action<byte[]> seen) =>
        Open(TimeSpan.FromSeconds(1.0 / CameraFormat.PicturesASecond), () => seen(Draw(format)));

    byte[] Draw(CameraFormat format)
    {
        using var picture = new SKBitmap(format.Width, format.Height);
        picture.Erase(Colour);
        picture.Erase(LeftColour ?? Colour, SKRectI.Create(format.Width / 2, format.Height));
        var chance = new Random(1);
        for (int speck = 0; speck < Specks; speck++)
            picture.Erase(SKColors.White, SKRectI.Create(chance.Next(format.Width), chance.Next(format.Height), 4, 4));
        using var jpeg = picture.Encode(SKEncodedImageFormat.Jpeg, format.JpegQuality);
        return jpeg.ToArray();
    }
}
