using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Controls.Shapes;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>
/// The light and shade that a page's scenery lays on its wall or terrace, to be drawn once more beside the page. Its curtains and, in a tall
/// window, the chains of its lamps go on there.
/// </summary>
sealed class PageLights
{
    readonly Control _backdrop;
    readonly Control[] _lights;
    readonly Pose[] _poses;

    public PageLights(Control backdrop)
    {
        _backdrop = backdrop;
        _lights = [.. SceneryOn(backdrop).SelectMany(part => part.GetSelfAndVisualDescendants()).OfType<Control>().Where(IsLight)];
        _poses = new Pose[_lights.Length];
    }

    /// <summary>Takes over where the lights stand now, and tells whether that has changed.</summary>
    public bool Follow()
    {
        bool hasChanged = false;
        for (int i = 0; i < _lights.Length; i++)
        {
            var pose = PoseOf(_lights[i]);
            hasChanged |= !pose.LooksLike(_poses[i]);
            _poses[i] = pose;
        }

        return hasChanged;
    }

    public void Draw(DrawingContext context, Rect page, Rect side)
    {
        foreach (var (light, pose) in _lights.Zip(_poses))
        {
            if (light is Rectangle { Fill: DrawingBrush chain })
            {
                HangFromAbove(context, chain, light.Bounds.Width, pose.ToPage.Transform(default), side);
                continue;
            }

            if (light is Rectangle)
            {
                context.DrawRectangle(StageLights.DarkOver(page), null, side);
                continue;
            }

            if (pose.Opacity == 0)
                continue;

            // A lamp swings, so its light is no part of the kept picture, and would show twice where a side reaches under the page.
            using var clip = context.PushClip(light is Ellipse ? Beside(page, side) : side);
            using (context.PushOpacity(pose.Opacity))
            using (context.PushTransform(pose.ToPage))
            {
                if (light is Curtains curtains)
                    curtains.DrawBeyond(context, side.TransformToAABB(pose.ToPage.Invert()));
                else
                    light.Render(context);
            }
        }
    }

    static Rect Beside(Rect page, Rect side) => new(
        new Point(side.X > 0 ? page.Right : side.X, side.Y > 0 ? page.Bottom : side.Y),
        new Point(side.X < 0 ? page.X : side.Right, side.Y < 0 ? page.Y : side.Bottom));

    static void HangFromAbove(DrawingContext context, IBrush chain, double width, Point upperEnd, Rect side)
    {
        if (side.Y >= 0)
            return;
        using (context.PushTransform(Matrix.CreateTranslation(upperEnd.X, side.Y)))
            context.DrawRectangle(chain, null, new Rect(0, 0, width, side.Height));
    }

    /// <summary>In the template of a room or a stage, all but the content; on any other page the lamps and rays on the backdrop itself.</summary>
    static IEnumerable<Visual> SceneryOn(Control backdrop) => backdrop.GetVisualParent()!.GetVisualChildren().Where(part =>
        backdrop.TemplatedParent is null
            ? part is Rays or Glory || (part is ContentControl lamp && lamp.Classes.Contains("lamp"))
            : part is not ContentPresenter { Name: "PART_ContentPresenter" });

    static bool IsLight(Control part) => part is Rays or Glory or Curtains or Rectangle { Fill: DrawingBrush }
        || (part is Shape shape && (shape.Fill == StageLights.Dark || shape.Fill == StageLights.Spot || shape.Fill == Gradients.LampLight));

    Pose PoseOf(Control light)
    {
        if (!light.IsEffectivelyVisible || light.TransformToVisual(_backdrop) is not { } toWall)
            return default;
        var mirror = Matrix.CreateScale(-1, 1) * Matrix.CreateTranslation(Layers.PageWidth, 0);
        var toPage = _backdrop.FlowDirection == FlowDirection.RightToLeft ? toWall * mirror : toWall;
        return new Pose(toPage, light.Opacity, (light as Glory)?.Tone);
    }

    readonly record struct Pose(Matrix ToPage, double Opacity, Tone? Tone)
    {
        /// <summary>While a room slides, the place of a light on its wall differs by rounding alone.</summary>
        public bool LooksLike(Pose other) =>
            Opacity == other.Opacity && Tone == other.Tone && Point.Distance(Corner, other.Corner) < .5;

        Point Corner => ToPage.Transform(default);
    }
}
