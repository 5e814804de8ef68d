/*
 * Builds a wrapping row of badge images and locked places inside a Viewbox, which scales the row
 * as a whole. show makes a new row unless it gets the same ids in the same order as last time.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>A player's badges, and a few empty places behind them. Where there is no room for all, they shrink.</summary>
public sealed class Badgestrip : Viewbox
{
    const double side = 72;
    const int mostShown = 46;

    List<string>? shown;

    public Badgestrip() => StretchDirection = StretchDirection.DownOnly;

    public int mostInARow { get; set; } = 12;

    public void show(List<string> badges)
    {
        // shown is null before the first call, so even an empty list is drawn then. The list is
        // kept and not copied, so changed badges must come in a new list.
        if (shown?.SequenceEqual(badges) == true)
            return;

        shown = badges;
        var row = new WrapPanel { MaxWidth = mostInARow * side, ItemsAlignment = WrapPanelItemsAlignment.Center };
        // At most 46 badges and 2 empty places make 48, four times the usual 12 in a row.
        row.Children.AddRange(badges.Take(mostShown).Select(badgeOf));
        row.Children.AddRange(createDummyBadges(count: badges.Count == 0 ? 3 : 2));
        if (badges.Count == 0)
            row.Children.Add(noBadges());
        Child = row;
    }

    static Image badgeOf(string id)
    {
        var badge = new Image { Width = side, Height = side };
        ImageSavetopath.instance.LoadOrderDisplayImgs(id, badge);
        return badge;
    }

    static IEnumerable<Control> createDummyBadges(int count) => Enumerable.Range(0, count).Select(_ => new StarSlab
    {
        Classes = { "honour" },
        Margin = new(2),
        Opacity = .55,
        Tone = Tone.Off,
        Child = new Image { Source = Art.Picture("lock") },
    });

    static TextBlock noBadges()
    {
        var words = new TextBlock { Classes = { "large" }, Margin = new(14, 0), VerticalAlignment = VerticalAlignment.Center };
        words.say("No Badges");
        return words;
    }
}
