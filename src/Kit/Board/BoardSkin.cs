using Avalonia.Media;

namespace Kit;

/// <summary>What a skin may change. Seats and stars keep their colours, so that every board reads alike.</summary>
public sealed record BoardSkin(IBrush Rim, IBrush RimLip, IBrush Floor, IBrush Tile, IBrush TileLip, IBrush LampStar)
{
    public static BoardSkin Classic { get; } = new(
        Rim: Fill.Down(("#FFF0BE", 0), ("#FFD272", .12), ("#F4A93A", .55), ("#D97F1C", 1)),
        RimLip: Fill.Down(("#B4600F", 0), ("#7A3A08", 1)),
        Floor: Fill.Down(("#CDBBF3", 0), ("#B49EE6", 1)),
        Tile: Fill.Down(("#FFFFFF", 0), ("#F8F1FF", 1)),
        TileLip: Fill.Solid("#A890DC"),
        LampStar: Fill.Down(("#FFE48A", 0), ("#FFC02E", .5), ("#F08A10", 1)));

    /// <summary>A lawn in a silver cup.</summary>
    public static BoardSkin WorldCup { get; } = new(
        Rim: Fill.Down(("#FFFFFF", 0), ("#EEF1FF", .12), ("#C3C9E6", .55), ("#979FC9", 1)),
        RimLip: Fill.Down(("#6A719E", 0), ("#424872", 1)),
        Floor: Fill.Down(("#12806A", 0), ("#0A5C52", 1)),
        Tile: Fill.Down(("#FFFFFF", 0), ("#E6FBEA", 1)),
        TileLip: Fill.Solid("#7CC9A0"),
        LampStar: Fill.Down(("#7DF8DE", 0), ("#19C5C0", .5), ("#0B94A8", 1)));
}
