using System.Globalization;
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>The one form of a ranking: a podium, rows with medals, and the player's own row. Set its look, then show a list.</summary>
public sealed partial class Rankedlist : UserControl
{
    public const int podiumPlaces = 3;

    const double rowFace = 48;
    const double podiumFace = 96;

    int? pinnedRow;

    public Rankedlist()
    {
        InitializeComponent();
        rows.Scrolled += placePinnedRow;
    }

    /// <summary>The picture beside each amount.</summary>
    public string currency { get; set; } = "star";

    /// <summary>What the amounts are, for who can't see that picture.</summary>
    public string? unit { get; set; }

    /// <summary>Without a podium, or if it only shows the prizes, the first three have rows with medals.</summary>
    public bool hasRowsForWinners { get; set; }

    public Func<Ranked, string> amountOf { get; set; } = player => Matchmaking.getBetAmuntInKM((float)player.count);

    /// <summary>The colour behind the number of a place.</summary>
    public Func<int, Tone> toneOf { get; set; } = _ => Tone.Violet;

    /// <summary>The small picture behind a name.</summary>
    public Func<Ranked, IImage?> flagOf { get; set; } = _ => null;

    /// <summary>What stands on the drum of a place instead of the amount. With it, a drum without a winner is shown too.</summary>
    public Func<int, Control>? prizeOf { get; set; }

    /// <summary>What stands below the row of a place: the border of a zone.</summary>
    public Func<int, Control?> lineBelow { get; set; } = _ => null;

    public Action<Ranked>? onTap { get; set; }

    public IEnumerable<Control> winnersBestLast => podium.Items.OfType<Control>().Reverse();

    public static IImage? medalOf(int place) => place is > 0 and <= podiumPlaces ? Art.Picture($"place-{place}") : null;

    /// <summary>Empties the list and shows that it is being waited for.</summary>
    /// <param name="hasFailed">The last try brought no list.</param>
    public void showWaiting(bool hasFailed = false)
    {
        podium.Items.Clear();
        podium.Opacity = 0;
        rows.Clear();
        rows.IsBusy = true;
        rows.IsVisible = !hasFailed;
        failure.IsVisible = hasFailed;
        ownStrip.IsVisible = false;
    }

    /// <summary>Best first. The rows stay scrolled as they are; <c>rows.Clear</c> goes back to the top.</summary>
    public void show(IReadOnlyList<Ranked> players)
    {
        rows.IsVisible = true;
        failure.IsVisible = false;
        if (podium.IsVisible)
            showPodium(players);
        rows.Show(players.Skip(hasRowsForWinners ? 0 : podiumPlaces), buildRow);
        if (players.Count is > 0 and <= podiumPlaces && !hasRowsForWinners)
            rows.IsVisible = false;
    }

    /// <summary>The row at the foot.</summary>
    /// <param name="place">A number, or a text such as "100+" or "+2", which earns no medal.</param>
    public void showOwn(string place, string amount, IImage? flag = null, bool inCapitals = false)
    {
        var own = state.users;
        int number = int.TryParse(place, NumberStyles.None, CultureInfo.InvariantCulture, out int read) ? read : 0;
        var row = standing(new(connection.getuserId(), own.username, null, own.hasMembership, number, 0), amount);
        row.Place = place;
        row.Flag = flag;
        row.Text = inCapitals ? own.username.ToUpperInvariant() : own.username;
        row.sayName("My place: {0}, {1}", place, amount);
        ownRow.Content = row;
        ownStrip.IsVisible = true;
    }

    /// <summary>The own row lies over the list, on the side where its twin in the list is out of sight.</summary>
    /// <param name="index">Of the twin; -1 if there is none.</param>
    public void pinOwnRowTo(int index)
    {
        pinnedRow = index;
        Grid.SetRow(ownStrip, 1);
        placePinnedRow();
    }

    void placePinnedRow()
    {
        if (pinnedRow is not { } index || ownRow.Content is null || rows.IsBusy)
            return;

        int side = index < 0 ? 1 : rows.SideOf(index);
        bool isAbove = side < 0;
        ownStrip.IsVisible = side != 0;
        ownStrip.VerticalAlignment = isAbove ? VerticalAlignment.Top : VerticalAlignment.Bottom;
        ownStrip.Margin = isAbove ? default : new Thickness(0, 0, 0, -30);
        ownStrip.Padding = isAbove ? new Thickness(12, 8) : new Thickness(12, 12, 12, 42);
    }

    void showPodium(IReadOnlyList<Ranked> players)
    {
        podium.Items.Clear();
        podium.Opacity = 1;
        for (int place = 1; place <= podiumPlaces; place++)
        {
            var player = players.ElementAtOrDefault(place - 1);
            podium.Items.Add(new Winner
            {
                Place = $"{place}",
                Text = player?.shownName,
                Lead = player is null ? new Face { Width = podiumFace, Opacity = .45 } : tappable(player.face(podiumFace), player),
                Content = prizeOf?.Invoke(place) ?? (player is null ? null : amountControl(amountOf(player))),
                [Sharp.IsCachedProperty] = true,
            });
        }
    }

    Control buildRow(Ranked player)
    {
        var row = standing(player, amountOf(player));
        row.Flag = flagOf(player);
        var key = tappable(row, player);
        return lineBelow(player.place) is { } line ? new StackPanel { Spacing = rows.Spacing, Children = { key, line } } : key;
    }

    Standing standing(Ranked player, string amount) => new()
    {
        Place = $"{player.place}",
        Picture = medalOf(player.place),
        Lead = player.face(rowFace),
        Text = player.shownName,
        IsOwn = player.isOwn,
        Content = amountControl(amount),
        [Slab.ToneProperty] = toneOf(player.place),
        [Sharp.IsCachedProperty] = true,
    };

    Amount amountControl(string text) => new() { Picture = Art.Picture(currency), Text = text };

    Key tappable(Control content, Ranked player)
    {
        var key = new Key { Classes = { "bare" }, Content = content };
        AutomationProperties.SetName(key, $"{player.place}. {player.shownName} {amountOf(player)}");
        key.Explain(() => unit is { } english ? Words.of(english) : null);
        key.onTap(() => onTap?.Invoke(player));
        return key;
    }
}
