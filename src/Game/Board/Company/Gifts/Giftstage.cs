/*
 * Places itself round the middle of a seat's face and draws the gift's effect there for the moment
 * in time. Its owner moves time forward, and each change sets the opacity and asks for a new
 * drawing. It doesn't end by itself; the owner must remove it.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The small square round a face on which a gift plays. Nothing outside it is drawn again.</summary>
public sealed class Giftstage : Control
{
    const double reach = 124;
    const double zoom = 1.1;
    const double fadeSeconds = .4;

    readonly Giftkind kind;
    readonly bool isRight;

    public Giftstage(Giftkind kind, SeatPanel seat)
    {
        this.kind = kind;
        isRight = seat.isRight;
        Width = 2 * reach;
        Height = 2 * reach;
        ClipToBounds = true;
        Canvas.SetLeft(this, seat.faceMiddle.X - reach);
        Canvas.SetTop(this, seat.faceMiddle.Y - reach);
    }

    /// <summary>Seconds since the arrival.</summary>
    public double time
    {
        get;
        set
        {
            field = value;
            // Full until the last .4 s: of 7 s, 6.8 gives .2 / .4 = .5.
            Opacity = Math.Min(1, (kind.seconds - value) / fadeSeconds);
            InvalidateVisual();
        }
    }

    public override void Render(DrawingContext context)
    {
        // The mirrored scale on the right makes x grow towards the table there too. Scaling comes
        // first, so the face's middle lands exactly at the square's centre; about 112 units fit on
        // each side before clipping.
        using (context.PushTransform(Matrix.CreateScale(isRight ? -zoom : zoom, zoom) * Matrix.CreateTranslation(reach, reach)))
            kind.effect(new Giftbrush(context, kind.picture, time));
    }
}
