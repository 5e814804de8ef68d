using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Kit;

/// <summary>One side of the <see cref="Surround"/>. It draws in the page's own units, beyond the page's edge.</summary>
sealed class SideScenery(bool isFirst) : Control
{
    /// <summary>So far a side reaches under the page, whose edge may lie between two pixels.</summary>
    public const double Overlap = 2;

    /// <summary>So much of a painted place shows in a mirror beside it, and fades into the haze of its colours.</summary>
    const double MirrorDepth = 55;

    /// <summary>The part of a painted place that gives the haze its colours.</summary>
    const double HazeShare = .06;

    const int HazeSamples = 14;

    static readonly Rect Page = new(0, 0, Layers.PageWidth, Layers.PageHeight);

    (Control? Backdrop, House? House, IImage? Picture, FlowDirection? Direction) _shown;
    PageLights? _lights;

    /// <summary>The sides of a tall window lie above and below the page.</summary>
    public bool IsUpright { get; set; }

    public void Show(Control? backdrop)
    {
        var wanted = (backdrop, (backdrop as Wall)?.House, (backdrop as Image)?.Source, backdrop?.FlowDirection);
        if (backdrop != _shown.Backdrop)
            _lights = backdrop is Wall or Terrace ? new PageLights(backdrop) : null;
        bool haveLightsChanged = _lights?.Follow() ?? false;
        if (wanted == _shown && !haveLightsChanged)
            return;
        _shown = wanted;
        CacheMode = new BitmapCache();
        InvalidateVisual();
    }

    public override void Render(DrawingContext context)
    {
        double scale = IsUpright ? Bounds.Width / Page.Width : Bounds.Height / Page.Height;
        var side = SideAt(Bounds.Size / scale, Overlap / scale);
        using var units = context.PushTransform(Matrix.CreateTranslation(-side.X, -side.Y) * Matrix.CreateScale(scale, scale));
        using var clip = context.PushClip(side);
        switch (_shown.Backdrop)
        {
            case Wall wall:
                wall.Draw(context, Page, side);
                break;
            case Terrace terrace when IsUpright:
                terrace.DrawBeyond(context, Page, side);
                break;
            case Terrace terrace:
                DrawMirrored(context, side, _shown.Direction == FlowDirection.RightToLeft, () => terrace.DrawTown(context, Page));
                terrace.DrawTableLight(context, Page);
                break;
            case Image { Source: { } picture }:
                DrawPlace(context, side, picture);
                break;
        }

        _lights?.Draw(context, Page, side);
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

    Rect SideAt(Size size, double overlap) => new(
        new Point(
            IsUpright ? 0 : isFirst ? overlap - size.Width : Page.Width - overlap,
            !IsUpright ? 0 : isFirst ? overlap - size.Height : Page.Height - overlap),
        size);

    /// <summary>
    /// A place has a moon or a castle, of which the sky has only one. So the picture ends soon, in a haze of the colours at its edge.
    /// </summary>
    void DrawPlace(DrawingContext context, Rect side, IImage picture)
    {
        double zoom = Stretch.UniformToFill.CalculateScaling(Page.Size, picture.Size).X;
        var seen = new Rect(picture.Size).CenterRect(new Rect(Page.Size / zoom));
        using (var haze = HazeOf(picture, seen))
        using (context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.MediumQuality }))
            context.DrawImage(haze, side);

        var mirror = IsUpright ? Matrix.CreateScale(1, -1) : Matrix.CreateScale(-1, 1);
        var behind = isFirst ? default : IsUpright ? new Vector(0, 2 * Page.Height) : new Vector(2 * Page.Width, 0);
        using (context.PushOpacityMask(Fading(), NearPage(MirrorDepth)))
        using (context.PushTransform(mirror * Matrix.CreateTranslation(behind)))
            context.DrawImage(picture, seen, Page);
    }

    RenderTargetBitmap HazeOf(IImage picture, Rect seen)
    {
        var edge = IsUpright ? new Size(seen.Width, seen.Height * HazeShare) : new Size(seen.Width * HazeShare, seen.Height);
        var corner = isFirst ? seen.TopLeft : seen.BottomRight - new Point(edge.Width, edge.Height);
        var haze = new RenderTargetBitmap(IsUpright ? new(HazeSamples, 1) : new(1, HazeSamples));
        using var canvas = haze.CreateDrawingContext();
        using (canvas.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.MediumQuality }))
            canvas.DrawImage(picture, new Rect(corner, edge), new Rect(haze.Size));
        return haze;
    }

    /// <summary>The strip of this side that lies along the page.</summary>
    Rect NearPage(double depth) => (IsUpright, isFirst) switch
    {
        (false, true) => new(-depth, 0, depth + Overlap, Page.Height),
        (false, false) => new(Page.Width - Overlap, 0, depth + Overlap, Page.Height),
        (true, true) => new(0, -depth, Page.Width, depth + Overlap),
        (true, false) => new(0, Page.Height - Overlap, Page.Width, depth + Overlap),
    };

    IBrush Fading()
    {
        var far = new RelativePoint(0, 0, RelativeUnit.Relative);
        var near = new RelativePoint(IsUpright ? 0 : 1, IsUpright ? 1 : 0, RelativeUnit.Relative);
        return Fill.Between(isFirst ? far : near, isFirst ? near : far, (Colors.Transparent, 0), (Colors.White, 1));
    }
}
