using Avalonia;
using Avalonia.Media;

namespace Kit;

/// <summary>
/// The shadow of a slab as a stack of faint shapes, each a little larger than the one before.
/// It looks like a blur, and without a graphics card costs a small part of one.
/// </summary>
static class SoftShadow
{
    const double NearDrop = 3;
    const double FarDrop = 8;

    static readonly IBrush Near = Fill.Solid("#2212053A");
    static readonly IBrush Far = Fill.Solid("#0D12053A");
    static readonly IBrush Fringe = Fill.Solid("#0612053A");

    /// <summary>How far each shape reaches beyond the body, for a shade of 1: they lie closest where a blur is steepest.</summary>
    static readonly (IBrush Fill, double Drop, double Reach)[] Shapes =
    [
        (Fringe, FarDrop, 9.5), (Fringe, FarDrop, 6.8), (Far, FarDrop, 4.2), (Far, FarDrop, 2), (Far, FarDrop, 0),
        (Far, FarDrop, -2), (Far, FarDrop, -4.2), (Near, NearDrop, .9), (Near, NearDrop, -.9),
    ];

    public static void Draw(DrawingContext context, RoundedRect body, double shade)
    {
        if (shade <= 0)
            return;

        double radius = Math.Min(body.RadiiTopLeft.X, Math.Min(body.Rect.Width, body.Rect.Height) / 2);
        foreach (var (fill, drop, reach) in Shapes)
        {
            var area = body.Rect.Translate(new Vector(0, drop * shade)).Inflate(reach * shade);
            if (area is { Width: > 0, Height: > 0 })
                context.DrawRectangle(fill, null, new RoundedRect(area, Math.Max(0, radius + reach * shade)));
        }
    }
}
