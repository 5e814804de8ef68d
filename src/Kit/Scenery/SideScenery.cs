using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>One side of the <see cref="Surround"/>. It draws in the page's own units, beyond the page's edge.</summary>
sealed class SideScenery(bool isLeft) : Control
{
    /// <summary>So far a side reaches under the page, whose edge may lie between two pixels.</summary>
    public const double Overlap = 2;

    static readonly Rect Page = new(0, 0, Layers.PageWidth, Layers.PageHeight);

    (Control? Backdrop, House? House, IImage? Picture, FlowDirection? Direction) _shown;
    WallLights? _lights;

    public void Show(Control? backdrop)
    {
        var wanted = (backdrop, (backdrop as Wall)?.House, (backdrop as Image)?.Source, backdrop?.FlowDirection);
        if (backdrop != _shown.Backdrop)
            _lights = backdrop is Wall wall ? new WallLights(wall) : null;
        bool haveLightsChanged = _lights?.Follow() ?? false;
        if (wanted == _shown && !haveLightsChanged)
            return;
        _shown = wanted;
        CacheMode = new BitmapCache();
        InvalidateVisual();
    }

    public override void Render(DrawingContext context)
    {
        double scale = Bounds.Height / Page.Height;
        double width = Bounds.Width / scale;
        var side = new Rect(isLeft ? Overlap / scale - width : Page.Width - Overlap / scale, 0, width, Page.Height);
        using var units = context.PushTransform(Matrix.CreateTranslation(-side.X, 0) * Matrix.CreateScale(scale, scale));
        using var clip = context.PushClip(side);
        switch (_shown.Backdrop)
        {
            case Wall wall:
                wall.Draw(context, Page, side);
                _lights?.Draw(context, Page, side);
                break;
            case Terrace terrace:
                DrawMirrored(context, side, _shown.Direction == FlowDirection.RightToLeft, () => terrace.DrawTown(context, Page));
                terrace.DrawTableLight(context, Page);
                break;
            case Image { Source: { } picture }:
                double zoom = Stretch.UniformToFill.CalculateScaling(Page.Size, picture.Size).X;
                var seen = new Rect(picture.Size).CenterRect(new Rect(Page.Size / zoom));
                DrawMirrored(context, side, isPageMirrored: false, () => context.DrawImage(picture, seen, Page));
                break;
        }
    }

    /// <summary>Page after page, each the mirror image of its neighbour and a little over it, so that no seam shows.</summary>
    static void DrawMirrored(DrawingContext context, Rect side, bool isPageMirrored, Action draw)
    {
        for (int tile = (int)Math.Floor(side.X / Page.Width); tile * Page.Width < side.Right; tile++)
        {
            bool isMirrored = int.IsOddInteger(tile) != isPageMirrored;
            double widening = (Page.Width + Overlap) / Page.Width;
            var turn = Matrix.CreateTranslation(-Page.Center.X, 0) * Matrix.CreateScale(isMirrored ? -widening : widening, 1);
            using (context.PushTransform(turn * Matrix.CreateTranslation(tile * Page.Width + Page.Center.X, 0)))
                draw();
        }
    }
}
