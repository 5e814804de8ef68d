using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Controls.Shapes;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>The light and shade that a page's scenery lays on its wall, to be drawn once more beside the page.</summary>
sealed class WallLights
{
    readonly Wall _wall;
    readonly Control[] _lights;
    readonly Pose[] _poses;

    public WallLights(Wall wall)
    {
        _wall = wall;
        _lights = wall.TemplatedParent is null ? [] : [.. SceneryOn(wall).Where(IsLight)];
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
            if (light is Rectangle)
            {
                context.DrawRectangle(StageLights.DarkOver(page), null, side);
                continue;
            }

            if (pose.Opacity == 0)
                continue;
            using (context.PushOpacity(pose.Opacity))
            using (context.PushTransform(pose.ToPage))
                light.Render(context);
        }
    }

    /// <summary>All that lies beside the wall in the template of a room or a stage, but for the content.</summary>
    static IEnumerable<Control> SceneryOn(Wall wall) => wall.GetVisualParent()!.GetVisualChildren()
        .Where(part => part is not ContentPresenter { Name: "PART_ContentPresenter" })
        .SelectMany(part => part.GetSelfAndVisualDescendants())
        .OfType<Control>();

    static bool IsLight(Control part) =>
        part is Rays or Glory || (part is Shape shape && (shape.Fill == StageLights.Dark || shape.Fill == StageLights.Spot));

    Pose PoseOf(Control light)
    {
        if (!light.IsEffectivelyVisible || light.TransformToVisual(_wall) is not { } toWall)
            return default;
        var mirror = Matrix.CreateScale(-1, 1) * Matrix.CreateTranslation(Layers.PageWidth, 0);
        var toPage = _wall.FlowDirection == FlowDirection.RightToLeft ? toWall * mirror : toWall;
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
