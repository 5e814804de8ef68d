using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>What the first three places of a ranking win.</summary>
public sealed record Podiumrewards(List<Rewarditem> first, List<Rewarditem> second, List<Rewarditem> third)
{
    public static Podiumrewards none { get; } = new([], [], []);

    public static Podiumrewards? read(Payload places)
    {
        List<Rewarditem> of(string place) => Rewarditem.listOf(places[place]);
        return places.IsObject ? new(of("first"), of("second"), of("third")) : null;
    }

    /// <summary>One item for each kind that the place wins, coins first.</summary>
    public List<Rewarditem> sumsOf(int place) => Rewarditem.summed(place == 1 ? first : place == 2 ? second : third);

    /// <summary>The sums with their pictures, joined by plus signs. The lines shrink to fit.</summary>
    public Control linesOf(int place, double fontSize, int mostInALine = 2)
    {
        var lines = new StackPanel();
        lines.Children.AddRange(sumsOf(place).Chunk(mostInALine).Select(items => lineOf(items, fontSize)));
        return new Viewbox { Child = lines, StretchDirection = StretchDirection.DownOnly };
    }

    static StackPanel lineOf(Rewarditem[] items, double fontSize)
    {
        var line = new StackPanel { Orientation = Orientation.Horizontal, Spacing = fontSize / 4 };
        line.HorizontalAlignment = HorizontalAlignment.Center;
        foreach (var item in items)
        {
            if (line.Children.Count > 0)
                line.Children.Add(new Lettering { Text = "+", FontSize = fontSize, VerticalAlignment = VerticalAlignment.Center });
            line.Children.Add(item.asAmount(fontSize)!);
        }

        return line;
    }
}
