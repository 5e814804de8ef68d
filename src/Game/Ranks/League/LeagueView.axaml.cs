/*
 * Fills the league page from the League handed to show. The own division is looked up in the
 * ordered division list, and its neighbours there give the side medals. Whether a lower or a
 * higher division exists then settles the zones, the row tones and the dividing lines. The row
 * delegates are set before the standings are shown, while showCountdown can run alone to renew the
 * time without touching the list.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The player's division between its neighbours, and its standings in their three zones.</summary>
public sealed partial class LeagueView : UserControl
{
    public LeagueView()
    {
        InitializeComponent();
        list.podium.IsVisible = false;
        list.hasRowsForWinners = true;
        list.currency = "coin";
        list.unit = "Coins";
        list.amountOf = player => Matchmaking.getRankAmountInKM((float)player.count);
    }

    public void show(League league)
    {
        var divisions = league.LeagueDivisionLists;
        var own = league.ownDivision;
        // The own division must be in the list, or First throws. With none, the index is -1, and
        // -1 + 1 would pick the first entry as the lower neighbour, hence the null tests below.
        int index = own is null ? -1 : divisions.Index().First(division => division.Item == own).Index;
        var higher = own is null ? null : divisions.ElementAtOrDefault(index - 1);
        var lower = own is null ? null : divisions.ElementAtOrDefault(index + 1);
        medal.Source = own?.largeIcon ?? Art.Picture("trophy");
        GameDivisiontext.Text = own?.shownName ?? Words.of("League");
        higherMedal.Source = higher?.icon;
        higherName.Text = higher?.shownName;
        lowerMedal.Source = lower?.icon;
        lowerName.Text = lower?.shownName;
        showCountdown(league);

        LockedObject.IsVisible = league.LeagueLocked;
        LeagueListContainer.IsVisible = !league.LeagueLocked;
        bool canFall = lower is not null;
        fallZone.IsVisible = canFall;
        Grid.SetColumnSpan(stayZone, canFall ? 1 : 2);
        stayPlaces.Text = canFall ? "41 – 160" : "41+";
        // With no lower division, a place beyond lastSafePlace takes the tone of lastSafePlace
        // itself.
        list.toneOf = place => League.zoneOf(canFall ? place : Math.Min(place, League.lastSafePlace));
        list.lineBelow = place => place < league.standings.Count ? zoneLine(place, higher is not null, canFall) : null;
        list.show(league.standings);
        string earnings = Matchmaking.getBetAmuntInKM((float)league.playerEarningInLeague);
        list.showOwn($"{league.playerPositionInLeague}", earnings, inCapitals: true);
        // FindIndex gives -1 when no row is the player's own.
        list.pinOwnRowTo(league.standings.ToList().FindIndex(player => player.isOwn));
    }

    public void showCountdown(League league) => countdown.showTime(Ranktimes.inWholeUnits(league.rankTimer.WholeSecondsLeft));

    static ZoneLine? zoneLine(int place, bool canRise, bool canFall)
    {
        // The demotion line needs a division to fall to; without one, only the line under
        // lastPromotedPlace remains.
        bool isDown = place == League.lastSafePlace && canFall;
        if (!isDown && place != League.lastPromotedPlace)
            return null;

        var line = new ZoneLine();
        line.Classes.Set("down", isDown);
        line.say(isDown ? "Demotion zone" : canRise ? "Promotion zone" : "Legend Points");
        return line;
    }
}
