using Avalonia.Controls;
using Avalonia.Media;
using Rules;

namespace Game;

/// <summary>What a seat has earned rises beside it: experience, and during the season's event scores and extras.</summary>
/// <param name="speechReach">How far a seat's speech reaches into the board.</param>
public sealed class Seatbanners(Zozigamecontroller board, Canvas layer, Func<int, double> speechReach) : Component
{
    const double lifetime = 3;
    const double speed = 5;
    const double rise = 56;
    const double fullSize = 1.3;
    const double inwards = 86;
    const double startBelowUpperSeat = 108;
    const double startAboveLowerSeat = 50;

    /// <summary>As high as the tallest banner at its full size.</summary>
    const double lineHeight = 80;

    public void displayXpBanner(int seat, int xps)
    {
        if (seat is < 0 or >= Seats.Count)
            return;
        var banner = show(seat, "star", Words.of("{0} xp earned", xps));
        banner.runsLine.IsVisible = state.season.enableFreedomRanks;
        banner.runsText.Text = Words.of("{0} RUNS EARNED", xps);
    }

    public void displayBannerForScores(int seat, int count)
    {
        if (state.season.enableFreedomRanks)
            show(seat, "die-6", Words.of("{0} Score Earned", count));
    }

    public void displayBannerForHorses(int seat, int count)
    {
        if (state.season.enableFreedomRanks)
            show(seat, "gem", Words.of("{0} EXTRAS earned", count));
    }

    protected override void Created()
    {
        EventListner.eventListner.listen(this, [("xpsUpdated", onXpsUpdated, Guards.usual)]);
        board.captureRewarded += displayXpBanner;
        board.sixRolled += seat => displayBannerForScores(seat, 1);
        board.gemsSpent += displayBannerForHorses;
    }

    void onXpsUpdated(Payload message)
    {
        int seat = message.needSeat("locationId");
        int xps = message["reward"].NeedInt("xps");
        if (seat == board.ownSeat)
            purse.add(Rewarditem.xps, xps);
        displayXpBanner(seat, xps);
    }

    /// <summary>
    /// A seat has one banner of each kind at a time: a new one takes the place of the old, and gets its full time. Each lies in the free
    /// line nearest to its seat, beyond what that says. Alone it hides no pawn, and two never cover each other.
    /// </summary>
    Xpbanner show(int seat, string picture, string text)
    {
        var others = layer.Children.OfType<Xpbanner>().Where(banner => banner.seat == seat).ToList();
        if (others.Find(banner => banner.kind == picture) is { } old)
        {
            others.Remove(old);
            layer.Children.Remove(old);
        }

        int line = Enumerable.Range(0, others.Count + 1).First(line => !others.Exists(banner => banner.line == line));
        var banner = new Xpbanner { FlowDirection = Client.window.layers.FlowDirection, seat = seat, kind = picture, line = line };
        banner.picture.Source = Art.Picture(picture);
        banner.earnedText.Text = text;
        place(banner, board.table.seat(seat));
        layer.Children.Add(banner);
        Run(() => startanimatingXpBanner(banner));
        return banner;
    }

    void place(Xpbanner banner, SeatPanel panel)
    {
        double further = speechReach(banner.seat) + banner.line * lineHeight;
        double start = panel.isAbove ? startBelowUpperSeat + further : -startAboveLowerSeat - further;
        Canvas.SetLeft(banner, panel.faceMiddle.X + (panel.isRight ? -inwards : inwards) - banner.Width / 2);
        Canvas.SetTop(banner, panel.faceMiddle.Y + start);
    }

    async Task startanimatingXpBanner(Xpbanner banner)
    {
        var pose = new MatrixTransform();
        banner.RenderTransform = pose;
        await Tween(1, part =>
        {
            double way = 1 - Math.Exp(-speed * part);
            double size = double.Lerp(1, fullSize, way);
            pose.Matrix = new(size, 0, 0, size, 0, -rise * way);
        });
        await Seconds(lifetime - 1);
        layer.Children.Remove(banner);
    }
}
