/*
 * Sends pictures in a swarm from the middle of one control to the middle of another. Coins and Of
 * differ only in how the picture is chosen; Fly starts one Motion.Tween for each thing, and these
 * report to a shared Way, which places the pictures on its own canvas. If the page or either
 * middle can't be found there is no Way: nothing is drawn, but the tweens still run, so that
 * landed is called and the task can end.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Kit;

/// <summary>Things that fly over the page from one control to another. A flight always ends, also when its ends are gone.</summary>
public static class Flight
{
    const double Seconds = .6;
    const double SecondsApart = .06;
    const double CoinSize = 40;
    const int SpinPictures = 8;
    /// <summary>
    /// With 8 pictures and 2 spins, a part of .3 gives 4.8 and so picture 4; .6 gives 9.6, which
    /// wraps from 9 to 1.
    /// </summary>
    const int Spins = 2;

    static readonly Easing Speed = new SineEaseIn();

    /// <summary>Spinning coins. <paramref name="landed"/> hears how many have arrived, once for each.</summary>
    public static Task Coins(Control from, Control to, int count = 8, Action<int>? landed = null) =>
        Fly(from, to, count, landed, part => Art.Picture($"spin-{(int)(part * SpinPictures * Spins) % SpinPictures}"));

    /// <summary>Gems, stars, a gift.</summary>
    public static Task Of(IImage picture, Control from, Control to, int count, Action<int>? landed) =>
        Fly(from, to, count, landed, _ => picture);

    static Task Fly(Control from, Control to, int count, Action<int>? landed, Func<double, IImage> pictureAt)
    {
        var page = from.FindAncestorOfType<Layers>();
        var way = page is not null && MiddleOf(from, page) is { } start && MiddleOf(to, page) is { } end ? new Way(page, start, end) : null;
        return Task.WhenAll(Enumerable.Range(0, Math.Max(0, count)).Select(number =>
        {
            double wait = number * SecondsApart;
            var thing = way?.Launch();
            return Motion.Tween(wait + Seconds, whole =>
            {
                // The tween spans the wait and the flight. Number 5 waits .3 of its .9 seconds, so
                // halfway, at .45, its part is .25. The end is set to exactly 1, since Show
                // removes a thing only then.
                double part = whole < 1 ? (whole * (wait + Seconds) - wait) / Seconds : 1;
                if (part > 0)
                    way?.Show(thing!, pictureAt(part), number, part);
                if (whole < 1)
                    return;

                to.Swell();
                landed?.Invoke(number + 1);
            });
        }).ToList());
    }

    static Point? MiddleOf(Control control, Visual page) => control.TranslatePoint(new Rect(control.Bounds.Size).Center, page);

    sealed class Way(Layers page, Point start, Point end)
    {
        readonly Canvas _sky = new();

        public Image Launch()
        {
            var thing = new Image { Width = CoinSize, Height = CoinSize };
            _sky.Children.Add(thing);
            // Layers.Show leaves a view that is already there in its place, so the canvas is added
            // once for the swarm.
            page.Show(_sky, Level.Effects);
            return thing;
        }

        /// <summary>Each thing bends to a side of its own, so that many make a swarm.</summary>
        public void Show(Image thing, IImage picture, int number, double part)
        {
            // The way turned by a right angle, cut to at most .28 of its length. Number 0 bends by
            // the full .28, number 1 by about -.21, to the other side.
            var across = new Point(end.Y - start.Y, start.X - end.X) * (.28 * Math.Cos(number * 2.4));
            var bend = start + (end - start) * .3 + across;
            double gone = Speed.Ease(part);
            // A quadratic curve whose weights add up to 1: with half of the way gone, start, bend
            // and end count a quarter, a half and a quarter.
            var at = start * ((1 - gone) * (1 - gone)) + bend * (2 * gone * (1 - gone)) + end * (gone * gone);
            thing.Source = picture;
            thing.RenderTransform = new TranslateTransform(at.X - thing.Width / 2, at.Y - thing.Height / 2);
            if (part >= 1)
                _sky.Children.Remove(thing);
            if (_sky.Children.Count == 0)
                page.Hide(_sky);
        }
    }
}
