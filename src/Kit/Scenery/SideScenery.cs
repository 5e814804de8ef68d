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

    /// <summary>Round an island lies so little open sea.</summary>
    const double ShoreDepth = 14;

    /// <summary>The part of a painted place that gives the haze above and below it its colour.</summary>
    const double HazeShare = .06;

    /// <summary>The haze beside a place has so many colours from top to bottom, and is mixed from as many parts of its width.</summary>
    const int HazeSamples = 14;

    static readonly Rect Page = new(0, 0, Layers.PageWidth, Layers.PageHeight);

    (Control? Backdrop, House? House, IImage? Picture, double? Cover, FlowDirection? Direction) _shown;
    PageLights? _lights;

    /// <summary>The sides of a tall window lie above and below the page.</summary>
    public bool IsUpright { get; set; }

    public void Show(Control? backdrop)
    {
        var wanted = (backdrop, (backdrop as Wall)?.House, (backdrop as Image)?.Source, (backdrop as MilesMap)?.Cover, backdrop?.FlowDirection);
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
                DrawTowns(context, side, scale, terrace);
                terrace.DrawTableLight(context, Page);
                break;
            case Image { Source: { } picture }:
                DrawPlace(context, side, picture);
                break;
            case MilesMap map:
                DrawPlace(context, side, MilesMap.Land, isIsland: true);
                map.DrawHaze(context, side);
                if (!IsUpright)
                    DrawMirrored(context, side, isPageMirrored: false, () => map.DrawClouds(context));
                break;
        }

        _lights?.Draw(context, Page, side);
    }

    /// <summary>
    /// Each page is a finished picture: the sky would shine through the edge of a house that was cut while it was painted.
    /// </summary>
    void DrawTowns(DrawingContext context, Rect side, double scale, Terrace terrace)
    {
        using var town = new RenderTargetBitmap(PixelSize.FromSize(Page.Size, scale * TopLevel.GetTopLevel(this)!.RenderScaling));
        using (var canvas = town.CreateDrawingContext())
        using (canvas.PushTransform(Matrix.CreateScale(town.Size / Page.Size)))
            terrace.DrawTown(canvas, Page);

        using var smooth = context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.HighQuality });
        DrawMirrored(context, side, _shown.Direction == FlowDirection.RightToLeft, () => context.DrawImage(town, Page));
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
    void DrawPlace(DrawingContext context, Rect side, IImage picture, bool isIsland = false)
    {
        double zoom = Stretch.UniformToFill.CalculateScaling(Page.Size, picture.Size).X;
        var seen = new Rect(picture.Size).CenterRect(new Rect(Page.Size / zoom));
        using (var haze = HazeOf(picture, seen, isIsland))
        using (context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.MediumQuality }))
            context.DrawImage(haze, side);
        if (IsUpright && !isIsland)
            Wall.DrawStars(context, side, new(Page.Center.X, 0));

        var mirror = IsUpright ? Matrix.CreateScale(1, -1) : Matrix.CreateScale(-1, 1);
        var behind = isFirst ? default : IsUpright ? new Vector(0, 2 * Page.Height) : new Vector(2 * Page.Width, 0);
        using (context.PushOpacityMask(Fading(), NearPage(isIsland ? ShoreDepth : MirrorDepth)))
        using (context.PushTransform(mirror * Matrix.CreateTranslation(behind)))
            context.DrawImage(picture, seen, Page);
    }

    RenderTargetBitmap HazeOf(IImage picture, Rect seen, bool isIsland)
    {
        var haze = new RenderTargetBitmap(new PixelSize(1, IsUpright ? 1 : HazeSamples));
        using var canvas = haze.CreateDrawingContext();
        using var smooth = canvas.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.MediumQuality });
        var onPicture = Matrix.CreateScale(seen.Width, seen.Height) * Matrix.CreateTranslation(seen.X, seen.Y);
        foreach (var (index, part) in HazeParts(isIsland).Index())
        {
            using (canvas.PushOpacity(1d / (index + 1)))
                canvas.DrawImage(picture, part.TransformToAABB(onPicture), new Rect(haze.Size));
        }

        return haze;
    }

    /// <summary>
    /// The parts of a place that mix its haze: from the whole width, so that no lamp or branch at the edge draws a stripe. Beside an island
    /// lies only the sea.
    /// </summary>
    IEnumerable<Rect> HazeParts(bool isIsland)
    {
        double shore = ShoreDepth / Page.Width;
        if (isIsland && !IsUpright)
            return [new(0, 0, shore, 1), new(1 - shore, 0, shore, 1)];
        double height = IsUpright ? isIsland ? shore : HazeShare : 1;
        return Enumerable.Range(0, HazeSamples).Select(i => new Rect((double)i / HazeSamples, isFirst ? 0 : 1 - height, 1d / HazeSamples, height));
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
