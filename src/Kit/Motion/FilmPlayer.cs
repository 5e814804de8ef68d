/*
 * Draws a film as layers of posed pictures and keeps its clock. Play sets Moment to zero; from
 * then on Idle.WhileSeen hands the seconds gone by to Advance, and each change of Moment has
 * Render draw again. At the film's end Moment becomes null, and Render falls back to the poster's
 * second.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>A square stage for a film. It shows the film's poster, and draws anew only while it plays.</summary>
public class FilmPlayer : Control
{
    public static readonly StyledProperty<Film?> FilmProperty = AvaloniaProperty.Register<FilmPlayer, Film?>(nameof(Film));

    public static readonly StyledProperty<double?> MomentProperty = AvaloniaProperty.Register<FilmPlayer, double?>(nameof(Moment));

    bool _isPlaying;

    static FilmPlayer() => AffectsRender<FilmPlayer>(FilmProperty, MomentProperty);

    public FilmPlayer()
    {
        FlowDirection = FlowDirection.LeftToRight;
        IsHitTestVisible = false;
        Idle.WhileSeen(this, Advance);
    }

    public Film? Film
    {
        get => GetValue(FilmProperty);
        set => SetValue(FilmProperty, value);
    }

    /// <summary>The second that is shown; none for the poster.</summary>
    public double? Moment
    {
        get => GetValue(MomentProperty);
        set => SetValue(MomentProperty, value);
    }

    public void Play()
    {
        Moment = 0;
        _isPlaying = true;
    }

    public override void Render(DrawingContext context)
    {
        if (Film is not { } film)
            return;

        foreach (var layer in film.Layers)
        {
            for (int copy = 0; copy < layer.Copies; copy++)
            {
                var aside = layer.OffsetOf(copy);
                // Each copy runs Delay seconds behind the one before: with a delay of .1 at second
                // .5, copy 2 takes the pose of second .3. A copy without a pose, or with no
                // opacity, is skipped.
                if (layer.PoseAt((Moment ?? film.Poster) - copy * layer.Delay) is { Opacity: > 0 } pose)
                    Draw(context, layer.Picture, pose with { X = pose.X + aside.X, Y = pose.Y + aside.Y });
            }
        }
    }

    void Draw(DrawingContext context, IImage picture, Film.Pose pose)
    {
        double side = pose.Size * Bounds.Width;
        // Places and sizes are shares of the stage's width, measured from its middle: an X of .25
        // on a width of 200 lies 50 to the right.
        var middle = new Rect(Bounds.Size).Center + new Vector(pose.X, pose.Y) * Bounds.Width;
        using (context.PushTransform(Matrix.CreateRotation(double.DegreesToRadians(pose.Turn)) * Matrix.CreateTranslation(middle)))
        using (context.PushOpacity(pose.Opacity))
            context.DrawImage(picture, new Rect(-side / 2, -side / 2, side, side));
    }

    bool Advance(double seconds)
    {
        if (!_isPlaying)
            return false;

        // Comparing with null gives false, so a film taken away in mid-play also ends here and
        // clears Moment.
        _isPlaying = Moment + seconds < Film?.Seconds;
        Moment = _isPlaying ? Moment + seconds : null;
        return _isPlaying;
    }
}
