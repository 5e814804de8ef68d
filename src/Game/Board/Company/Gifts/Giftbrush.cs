using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Media;

namespace Game;

/// <summary>Draws one moment of a gift's effect. The middle of the face is 0, 0, and x grows towards the middle of the table.</summary>
public sealed class Giftbrush(DrawingContext context, IImage giftPicture, double moment)
{
    public const double faceRadius = 31;

    /// <summary>Pictures are drawn at one size and scaled from there, so that each is decoded once.</summary>
    static readonly Rect frame = new(-48, -48, 96, 96);

    static readonly Easing spring = new BackEaseOut();
    static readonly Geometry faceShape = new EllipseGeometry(new Rect(-faceRadius, -faceRadius, 2 * faceRadius, 2 * faceRadius));

    public double time => moment;

    /// <summary>A number from 0 to 1 that looks like chance and is the same in every frame.</summary>
    public static double scatter(int number) => number * .618034 % 1;

    /// <summary>0 before, 1 after, and evenly between.</summary>
    public double between(double from, double to) => Math.Clamp((moment - from) / (to - from), 0, 1);

    /// <summary>Like <see cref="between"/>, fast at first.</summary>
    public double rush(double from, double to) => 1 - Math.Pow(1 - between(from, to), 3);

    /// <summary>The size of something that springs up at this moment.</summary>
    public double pop(double at) => moment <= at ? 0 : spring.Ease(between(at, at + .3));

    public double wave(double beats, double shift = 0) => Math.Sin((moment * beats + shift) * Math.Tau);

    /// <summary>From 0 to 1, again and again; each number is somewhere else on the way.</summary>
    public double loop(double beats, int number) => (moment * beats + scatter(number)) % 1;

    public void gift(double x, double y, double size, double degrees = 0) => draw(giftPicture, x, y, size, degrees);

    public void picture(string name, double x, double y, double size, double degrees = 0) => draw(Art.Picture(name), x, y, size, degrees);

    public void blob(IBrush paint, double x, double y, double width, double? height = null) =>
        context.DrawEllipse(paint, null, new Point(x, y), width / 2, (height ?? width) / 2);

    /// <summary>Something that runs down.</summary>
    public void drip(IBrush paint, double x, double top, double width, double length) =>
        context.DrawRectangle(paint, null, new RoundedRect(new Rect(x - width / 2, top, width, Math.Max(0, length)), width / 2));

    /// <summary>Fills the face up to a level, as if it were a glass.</summary>
    public void flood(IBrush paint, double level, double degrees)
    {
        using (context.PushGeometryClip(faceShape))
        using (context.PushTransform(Matrix.CreateRotation(Matrix.ToRadians(degrees))))
            context.FillRectangle(paint, new Rect(-2 * faceRadius, faceRadius * (1 - 2 * level), 4 * faceRadius, 4 * faceRadius));
    }

    /// <summary>Pictures that fly apart from the face and shrink away.</summary>
    public void spray(string name, int count, double part, double size, double reach = 72)
    {
        for (int i = 0; i < count && part is > 0 and < 1; i++)
        {
            var (sin, cos) = Math.SinCos(Math.Tau * i / count + .4);
            double way = reach * (.7 + .3 * scatter(i)) * (1 - Math.Pow(1 - part, 3));
            picture(name, cos * way, sin * way, size * Math.Min(1, 3 * (1 - part)), part * 120 + i * 40);
        }
    }

    void draw(IImage image, double x, double y, double size, double degrees)
    {
        if (size < 1)
            return;
        double scale = size / frame.Width;
        var place = Matrix.CreateScale(scale, scale) * Matrix.CreateRotation(Matrix.ToRadians(degrees)) * Matrix.CreateTranslation(x, y);
        using (context.PushTransform(place))
            context.DrawImage(image, frame);
    }
}
