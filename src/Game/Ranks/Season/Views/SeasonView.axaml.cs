/*
 * Draws the rankings panel from the season's rules and the lists, of which it keeps no copy. The
 * chosen tab decides which list, prizes and timer are shown. Ramadanranksui calls reset before
 * opening, show when data or tab change, and showCountdown in between for the timer alone. Until
 * the lists have arrived, show stops at the waiting state.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The daily and the monthly list with their prizes, and the player's way to the next star.</summary>
public sealed partial class SeasonView : UserControl
{
    readonly GoalsView goals = new();

    public SeasonView()
    {
        InitializeComponent();
        list.hasRowsForWinners = true;
        list.toneOf = _ => Tone.Teal;
        list.aboveOwnRow.Content = goals;
    }

    /// <summary>
    /// The tabs give -1 when none is selected, and that counts as daily too.
    /// </summary>
    public bool isDaily => tabs.SelectedIndex <= 0;

    /// <summary>What stands on a drum: the cash, if there is any, above the other prizes.</summary>
    public static Control prizeOf(Season season, string type, int place)
    {
        var prize = new StackPanel { Margin = new(12, 0), Spacing = 1 };
        // Place 1 is index 0 of the sorted cash list. A place beyond its end gives null and gets
        // only the other prizes.
        if (season.getCashPrizesList(type).ElementAtOrDefault(place - 1) is { } cash)
            prize.Children.Add(new Lettering { Classes = { "golden" }, FontSize = place == 1 ? 32 : 24, Text = cash });
        prize.Children.Add(season.prizesOf(type).linesOf(place, fontSize: 20));
        return prize;
    }

    public void reset()
    {
        tabs.SelectedIndex = 0;
        list.rows.Clear();
        goals.empty();
    }

    public void show(Season season, Rmadanranksmanager lists)
    {
        string type = isDaily ? Season.daily : Season.monthly;
        place.Source = Art.Picture(season.place);
        shade.IsVisible = season.asiaCupEnabled;
        head.say(Head.TitleProperty, () => Words.of(isDaily ? "Daily Reward" : "Monthly Reward"));
        // The miles and the team standings come with the same document as the lists, so neither
        // key appears before it has arrived.
        mapKey.IsVisible = season.enableFreedomRanks && lists.document.hasArrived;
        teamsKey.IsVisible = season.asiaCupEnabled && lists.document.hasArrived;
        showCountdown(season, lists);
        if (!lists.document.hasArrived)
        {
            list.showWaiting(lists.document.hasFailed);
            return;
        }

        var players = isDaily ? lists.daily : lists.monthly;
        // The function holds on to the type of the current tab, so it is set anew at each show,
        // before the rows are handed over.
        list.prizeOf = drum => prizeOf(season, type, drum);
        list.flagOf = player => season.asiaCupEnabled ? Flags.getCountryFlag(player.countryId) : null;
        list.show(players);
        // The player's row in the list takes precedence, so the number below agrees with it. If
        // the row says 12 and the separate count 10, 12 is shown; without a row, 10.
        double stars = Ranklists.ownIn(players)?.count ?? (isDaily ? lists.ramdanEarningCountDaily : lists.ramdanEarningCountMonthly);
        var flag = season.asiaCupEnabled ? Flags.getCountryFlag(lists.selectedCountryId) : null;
        list.showOwn(Ranklists.ownPlaceText(players), $"{stars:0}", flag);
        goals.show(season, lists);
    }

    public void showCountdown(Season season, Rmadanranksmanager lists)
    {
        var timer = isDaily ? lists.ramadanranksResetTimerDaily : lists.ramadanranksResetTimerMonthly;
        endsinTimer.showTime(season.enableRamdanRanksEnded ? Words.of("Ended") : Ranktimes.ConvertRemTime(timer.WholeSecondsLeft));
    }
}
