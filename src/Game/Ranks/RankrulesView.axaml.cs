/*
 * Fills a rules page for whichever ranking the caller passes to show: title, picture, rule
 * sentences and one row for each podium place that wins something. The rows come from placeRow,
 * which sets the picture of the place, an optional cash prize and the summed items side by side.
 * Rulelines draws the sentences. Both clear their old children first, so one view can be shown
 * again for another ranking.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>How one ranking works, and what its places win.</summary>
public sealed partial class RankrulesView : UserControl
{
    public RankrulesView() => InitializeComponent();

    /// <param name="cashOf">The cash prize of a place, if it has one.</param>
    public void show(string english, string pictureName, Podiumrewards prizes, string[] rules, Func<int, string?>? cashOf = null)
    {
        title.say(english);
        picture.Source = Art.Picture(pictureName);
        lines.show(rules);
        places.Children.Clear();
        for (int place = 1; place <= Rankedlist.podiumPlaces; place++)
        {
            string? cash = cashOf?.Invoke(place);
            // A place without cash and without items gets no row, so Podiumrewards.none with no
            // cashOf leaves the list empty.
            if (cash is not null || prizes.sumsOf(place).Count > 0)
                places.Children.Add(placeRow(place, prizes, cash));
        }
    }

    static Slab placeRow(int place, Podiumrewards prizes, string? cash)
    {
        // Five kinds of item make two lines, of four and one; the Viewbox around them shrinks them
        // to the fixed height of the row.
        var line = prizes.linesOf(place, fontSize: 24, mostInALine: 4);
        line.HorizontalAlignment = HorizontalAlignment.Right;
        var row = new DockPanel { HorizontalSpacing = 12, Children = { new Image { Width = 54, Source = Art.Picture($"place-{place}") } } };
        if (cash is not null)
            row.Children.Add(new Lettering { Classes = { "golden" }, FontSize = 28, Text = cash });
        // Has to be added last: a DockPanel gives its last child the remaining width, and the
        // right alignment works within that.
        row.Children.Add(line);
        return new() { Tone = Tone.Night, Height = 70, Padding = new(10, 0, 18, 0), CornerRadius = new(24), Child = row };
    }
}

/// <summary>Sentences, each behind a star.</summary>
public sealed class Rulelines : StackPanel
{
    public Rulelines() => Spacing = 12;

    /// <param name="sentences">In the player's language.</param>
    public void show(params string[] sentences)
    {
        Children.Clear();
        // The text follows the star as the last child, so it gets the width that is left and can
        // wrap in it.
        Children.AddRange(sentences.Select(sentence => new DockPanel
        {
            HorizontalSpacing = 12,
            Children =
            {
                new Image { Width = 24, VerticalAlignment = VerticalAlignment.Top, Source = Art.Picture("star") },
                new TextBlock { Classes = { "large" }, FontSize = 20, Text = sentence, TextWrapping = TextWrapping.Wrap },
            },
        }));
    }
}
