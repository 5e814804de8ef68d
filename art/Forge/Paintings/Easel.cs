/*
 * Paints pictures with Skia. Draw makes the bitmap, scales the canvas to the painting's units and
 * hands a new Easel to the painting, whose calls then lie over each other in the order they are
 * made. Outline, Oval and Land make shapes; Fill, Light, Line and LightLine all end in Paint,
 * while Glow, Put and Bloom set up paints of their own. Any, Stars and Motes draw from one row of
 * random numbers, so a call added early changes what later ones give.
 */
using SkiaSharp;

namespace Forge;

/// <summary>The brushes of all paintings. Blur and added light cost nothing here: the game only gets the finished picture.</summary>
sealed class Easel(SKCanvas canvas, float width)
{
    readonly Random _random = new(7);

    public SKCanvas Canvas => canvas;

    public static SKBitmap Draw(Painting painting)
    {
        // The size in pixels is cut to whole numbers. The bitmap goes to the caller, who has to
        // dispose of it.
        var bitmap = new SKBitmap((int)(painting.Width * painting.Scale), (int)(painting.Height * painting.Scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(painting.Scale);
        painting.Paint(new Easel(canvas, painting.Width));
        return bitmap;
    }

    /// <summary>A path as SVG writes it, in one piece or several.</summary>
    public static SKPath Outline(params FormattableString[] svg) =>
        SKPath.ParseSvgPathData(string.Concat(svg.Select(FormattableString.Invariant)));

    /// <summary>
    /// The measures are radii, so the oval is twice as wide as across.
    /// </summary>
    public static SKPath Oval(float x, float y, float across, float down)
    {
        var oval = new SKPath();
        oval.AddOval(new SKRect(x - across, y - down, x + across, y + down));
        return oval;
    }

    public static void Repeat(int times, Action<int> paint)
    {
        for (int i = 0; i < times; i++)
            paint(i);
    }

    /// <summary>The same chance in every run, so that a painting changes only with its code.</summary>
    public float Any(float from, float to) => float.Lerp(from, to, _random.NextSingle());

    /// <summary>The whole width, with colours at even distances from top to bottom.</summary>
    public void Wash(float top, float bottom, params string[] colours) => Fill(Outline($"M0 {top}H{width}V{bottom}H0Z"), colours);

    public void Fill(SKPath shape, params string[] colours) => Fill(shape, 0, colours);

    public void Fill(SKPath shape, float blur, params string[] colours) => Paint(shape, blur, SKBlendMode.SrcOver, 0, colours);

    public void Light(SKPath shape, float blur, params string[] colours) => Paint(shape, blur, SKBlendMode.Screen, 0, colours);

    public void Line(SKPath line, float thickness, params string[] colours) => Paint(line, 0, SKBlendMode.SrcOver, thickness, colours);

    public void LightLine(SKPath line, float thickness, float blur, params string[] colours) =>
        Paint(line, blur, SKBlendMode.Screen, thickness, colours);

    public void Glow(float x, float y, float across, float down, string colour)
    {
        var light = SKColor.Parse(colour);
        // The stops lie at even distances. An alpha of 176 fades through 66 and 17 to 0, which
        // drops quickly at first and leaves no visible rim.
        SKColor[] fading =
            [light, light.WithAlpha((byte)(light.Alpha * .38f)), light.WithAlpha((byte)(light.Alpha * .1f)), light.WithAlpha(0)];
        // A circle of radius 1 is stretched into the oval, so the gradient ends just at the
        // rectangle's sides.
        var stretch = SKMatrix.CreateScaleTranslation(across, down, x, y);
        using var paint = new SKPaint { BlendMode = SKBlendMode.Screen, IsDither = true };
        paint.Shader = SKShader.CreateRadialGradient(default, 1, fading, null, SKShaderTileMode.Clamp, stretch);
        canvas.DrawRect(x - across, y - down, across * 2, down * 2, paint);
    }

    /// <summary>Land from a skyline down to the lower edge.</summary>
    public SKPath Land(Func<float, float> skyline, float bottom)
    {
        var land = new SKPath();
        land.MoveTo(-4, bottom);
        // The land begins and ends outside the picture, so its upright sides stay out of sight
        // even when steps of 2 stop short of the last point.
        for (float x = -4; x <= width + 4; x += 2)
            land.LineTo(x, skyline(x));
        land.LineTo(width + 4, bottom);
        return land;
    }

    public void Glint(float x, float y, float size, string colour = "#FFFFFF")
    {
        // Keeps the last six digits and sets its own alpha: #FFFFE0A0 becomes #90FFE0A0. A short
        // form such as #FFF would throw.
        Glow(x, y, size * 1.3f, size * 1.3f, $"#90{colour[^6..]}");
        // All four curves are pulled towards the middle, which leaves four thin points.
        Fill(
            Outline($"M{x} {y - size}Q{x} {y} {x + size} {y}Q{x} {y} {x} {y + size}Q{x} {y} {x - size} {y}Q{x} {y} {x} {y - size}"),
            colour);
    }

    public void Stars(int count, float bottom)
    {
        for (int i = 0; i < count; i++)
        {
            float x = Any(0, width);
            // The product of two chances gathers the stars towards the top; none lies below
            // bottom.
            float y = Any(0, 1) * Any(.3f, 1) * bottom;
            float size = Any(.4f, 1.3f);
            // Starts with the first star, so 40 stars hold three glints: 0, 16 and 32.
            if (i % 16 == 0)
                Glint(x, y, size * 6);
            else
                Fill(Oval(x, y, size, size), $"#{(int)Any(90, 255):X2}FFFFFF");
        }
    }

    /// <summary>Lights out of focus.</summary>
    public void Motes(int count, float top, float bottom, float size, string colour)
    {
        for (int i = 0; i < count; i++)
        {
            // The blur grows with the radius, so small and large lights look equally soft.
            float radius = Any(.25f, 1) * size;
            Light(Oval(Any(0, width), Any(top, bottom), radius, radius), radius * .18f, colour);
        }
    }

    /// <summary>A piece or an emoji by its middle. A negative width mirrors it; the haze lies over it as far as its alpha says.</summary>
    public void Put(string picture, float x, float y, float wide, float turn = 0, string haze = "#00000000", float blur = 0)
    {
        // Skia gives null for data it can't read as a picture; the exception then names the piece.
        using var image = SKImage.FromEncodedData(Folders.Find(picture)) ?? throw new FileNotFoundException(picture);
        // SrcATop colours only where the picture itself is opaque, so the haze leaves no box round
        // it.
        using var paint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(SKColor.Parse(haze), SKBlendMode.SrcATop) };
        paint.ImageFilter = blur > 0 ? SKImageFilter.CreateBlur(blur, blur) : null;
        float across = Math.Abs(wide) / 2;
        // The height follows the picture's own proportions: 200 by 100 pixels at a wide of 60
        // gives 30 and 15 to each side of the middle.
        float down = Math.Abs(wide) / 2 * image.Height / image.Width;
        using var place = new SKAutoCanvasRestore(canvas);
        canvas.Translate(x, y);
        canvas.RotateDegrees(turn);
        // The scale comes last and so acts on the picture first; a mirrored piece still turns the
        // same way.
        canvas.Scale(Math.Sign(wide), 1);
        canvas.DrawImage(
            image, new SKRect(-across, -down, across, down), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }

    /// <summary>The same, with a shadow on what lies behind it.</summary>
    public void Pin(string picture, float x, float y, float wide, float turn = 0)
    {
        // The layer is opened before Put turns the canvas, so the shadow falls straight down
        // whatever the turn. It is made when the layer is restored.
        Canvas.SaveLayer(new SKPaint { ImageFilter = SKImageFilter.CreateDropShadow(0, 2.5f, 2, 2, new SKColor(0x8012053A)) });
        Put(picture, x, y, wide, turn);
        Canvas.Restore();
    }

    /// <summary>Lets the bright parts of a picture that was just drawn shine on what is round them.</summary>
    public void Bloom(SKBitmap picture, float height)
    {
        // The last row makes alpha .8 * (r + g + b) - .6: a grey of .25 vanishes, while white is
        // held at 1.
        float[] onlyBright = [1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, .8f, .8f, .8f, 0, -.6f];
        using var bright = SKImageFilter.CreateColorFilter(SKColorFilter.CreateColorMatrix(onlyBright));
        using var paint = new SKPaint { BlendMode = SKBlendMode.Plus, ImageFilter = SKImageFilter.CreateBlur(7, 7, bright) };
        using var place = new SKAutoCanvasRestore(canvas);
        canvas.ClipRoundRect(new SKRoundRect(new SKRect(1, 16, width - 1, height), 31), antialias: true);
        // The bitmap is in pixels and the canvas in the painting's units, so it is fitted into the
        // whole area.
        canvas.DrawBitmap(picture, new SKRect(0, 0, width, height), paint);
    }

    public void Lamp(float x, float y, float wide)
    {
        // The cord hangs from the top edge, and cord and glow come first so that the lamp covers
        // them.
        Line(Outline($"M{x} 0V{y - wide * .75f}"), wide / 34, "#C07A20");
        Glow(x, y + wide * .1f, wide * 2.2f, wide * 2.2f, "#B0FF9E4A");
        Put("lamp", x, y, wide);
    }

    /// <summary>
    /// The clip holds only while paint runs; leaving the method restores the canvas.
    /// </summary>
    public void Within(SKPath shape, Action paint)
    {
        using var place = new SKAutoCanvasRestore(canvas);
        canvas.ClipPath(shape, antialias: true);
        paint();
    }

    void Paint(SKPath shape, float blur, SKBlendMode blend, float thickness, string[] colours)
    {
        // A thickness of 0 means a filled shape, anything above it a stroke.
        using var paint = new SKPaint { IsAntialias = true, IsDither = true, BlendMode = blend, IsStroke = thickness > 0 };
        paint.StrokeWidth = thickness;
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.MaskFilter = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
        // Colours run over the shape's own height, not the canvas; a stroke that reaches past
        // these bounds keeps the end colours through Clamp.
        var area = shape.TightBounds;
        SKColor[] stops = [.. colours.Select(SKColor.Parse)];
        if (stops is [var only])
            paint.Color = only;
        else
            paint.Shader = SKShader.CreateLinearGradient(new(0, area.Top), new(0, area.Bottom), stops, SKShaderTileMode.Clamp);
        canvas.DrawPath(shape, paint);
    }
}
