/*
 * Shows a League's rewards, last season and rules on three pages, one of which is visible at a
 * time. show fills all pages at once and returns to the first tab; after that the tab control's
 * selection event alone drives showTab, which only switches visibility.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;

namespace Game;

/// <summary>Three tabs: what each division pays, how the last season went, and the rules.</summary>
public sealed partial class LeagueinfoView : UserControl
{
    public LeagueinfoView()
    {
        InitializeComponent();
        // The handler can be attached only after InitializeComponent, which creates the tabs.
        tabs.SelectionChanged += (_, _) => showTab();
    }

    public void show(League league)
    {
        tabs.SelectedIndex = 0;
        // Setting SelectedIndex to the value it already has raises no SelectionChanged, so the
        // page is switched here by hand.
        showTab();
        DivisionsInfoContainer.Show(league.LeagueDivisionLists, division => divisionRow(division, isOwn: division == league.ownDivision));
        // The medal is that of last season's division; if its id is unknown the own division
        // stands in, and without that a trophy.
        lastMedal.Source = (league.divisionOf(league.LastLeagueID) ?? league.ownDivision)?.largeIcon ?? Art.Picture("trophy");
        // A position of 0 means that there was no rank, as an earning of 0 means no earning below.
        LastLeaguePosText.Text = league.LastLeaguePosition == 0 ? Words.of("No Rank") : $"{league.LastLeaguePosition}";
        LastLeagueEarningText.Text = league.LastLeagueEarning == 0 ? Words.of("No Earning") : $"{league.LastLeagueEarning}";
        info.show(
            Words.of("Every coin that you win at a board counts for your league."),
            Words.of("When a season ends, everybody starts again from zero."));
        rules.show(
            Words.of("The best {0} of a season rise to the next league.", League.lastPromotedPlace),
            Words.of("Everyone below rank {0} drops one league.", League.lastSafePlace),
            Words.of("The best ten win gems."),
            Words.of("End a season among the best 40 of the Legend league to earn a Legend Point."));
    }

    static Slab divisionRow(LeagueDivisionDetail division, bool isOwn)
    {
        // The grid has one column for each podium place, so rewards beyond that number wrap into
        // another row.
        var rewards = new UniformGrid { Width = 276, Columns = Rankedlist.podiumPlaces, [DockPanel.DockProperty] = Dock.Right };
        rewards.Children.AddRange(division.rewards.Select(reward => new Amount
        {
            Picture = Art.Picture(reward.kind?.picture ?? "gift"),
            Text = $"{reward.quantity}",
            HorizontalAlignment = HorizontalAlignment.Center,
        }));
        var icon = new Image { Width = 84, Source = division.icon };
        var name = new Lettering { FontSize = 23, Text = division.shownName, HorizontalAlignment = HorizontalAlignment.Left };
        // The order of the children matters: the icon docks left, the rewards right, and the name
        // comes last because a DockPanel gives its last child the space left over.
        return new()
        {
            Tone = isOwn ? Tone.Card : Tone.Night,
            Height = 108,
            Padding = new(10, 0),
            CornerRadius = new(26),
            Child = new DockPanel { HorizontalSpacing = 8, Children = { icon, rewards, name } },
        };
    }

    void showTab()
    {
        // The pages must stand in the order of the tabs, since they are matched by index. A
        // selection of -1 hides them all.
        Control[] pages = [LeagueDevesionsPnl, InfoDetails, RulesPnl];
        foreach (var (index, page) in pages.Index())
            page.IsVisible = index == tabs.SelectedIndex;
    }
}
