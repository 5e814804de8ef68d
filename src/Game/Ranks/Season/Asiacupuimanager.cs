/*
 * Runs two panels: a picker in which the player chooses a cup team, and a table of the teams'
 * standings. showTeamSelectionPanel stores the caller's callback and opens the picker, a tap on a
 * shield sets selectedCountryId and redraws, and the confirm key sends the choice. Shortly
 * afterwards the callback runs and the picker closes. The standings come from the state's
 * seasonLists, independently of what is picked here.
 */
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>The cup's team picker, and the standings of its teams.</summary>
public sealed class Asiacupuimanager : Component
{
    const double secondsAfterConfirming = .5;

    readonly PanelAnimManager<TeampickerView> selectTeamPanel;
    readonly PanelAnimManager<TeamstandingsView> Asiacupstats;
    /// <summary>
    /// -1 means that no team is picked. The choice is kept when the picker closes, so it is still
    /// marked at the next opening.
    /// </summary>
    int selectedCountryId = -1;
    Action? onChosen;

    public Asiacupuimanager()
    {
        selectTeamPanel = new(this, Level.Room, buildPicker) { onDismiss = hideTeamSelectionPanel };
        Asiacupstats = new(this, Level.Room, () => new TeamstandingsView()) { closesOnDismiss = true };
    }

    public bool isPicking => selectTeamPanel.isOpen;

    /// <summary>
    /// The callback belongs to this opening and replaces an earlier one. Closing the picker without
    /// confirming doesn't call it.
    /// </summary>
    public void showTeamSelectionPanel(Action onChosen)
    {
        this.onChosen = onChosen;
        // Confirming leaves the key busy, so without this a reopened picker would ignore it.
        selectTeamPanel.view.confirmKey.IsBusy = false;
        showTeams();
        selectTeamPanel.open();
    }

    public void showAsiaCupStats()
    {
        var rows = Asiacupstats.view.asiaCupRatingContent;
        rows.Clear();
        // The place is the position in the list, index 0 being place 1, so the standings have to
        // be in order already; nothing is sorted here.
        rows.Show(state.ranks.seasonLists.asiacupstats.Index(), row => teamRow(place: row.Index + 1, row.Item));
        Asiacupstats.open();
    }

    /// <summary>
    /// The player's own team is recognised by the id in seasonLists, not by the pick in this
    /// component, so an unconfirmed choice marks no row.
    /// </summary>
    static Standing teamRow(int place, Asiacupteamstats team) => new()
    {
        Place = $"{place}",
        Picture = Rankedlist.medalOf(place),
        Lead = new Image { Width = 48, Source = Flags.getCountryFlag(team.id) },
        Text = Words.of(team.countryName),
        IsOwn = team.id == state.ranks.seasonLists.selectedCountryId,
        [Slab.ToneProperty] = Tone.Teal,
        Content = new StackPanel
        {
            Orientation = Orientation.Horizontal,
            Spacing = 8,
            Children =
            {
                new Amount { FontSize = 18, Picture = Art.Picture("head"), Text = $"{team.users}" },
                new Panel { MinWidth = 96, Children = { starsOf(team) } },
            },
        },
    };

    /// <summary>
    /// Aligned to the right within a panel at least 96 wide, so that the numbers of different rows
    /// end at the same edge.
    /// </summary>
    static Amount starsOf(Asiacupteamstats team) =>
        new() { Picture = Art.Picture("star"), Text = $"{team.stars}", HorizontalAlignment = HorizontalAlignment.Right };

    TeampickerView buildPicker()
    {
        var view = new TeampickerView();
        view.confirmKey.onTap(onConfirmTeamSelection);
        return view;
    }

    void hideTeamSelectionPanel() => selectTeamPanel.close();

    /// <summary>
    /// Draws all shields again after each tap, because a shield is told only when it is built
    /// whether it is the chosen one. The chosen one also swells, which nothing waits for.
    /// </summary>
    void showTeams() => selectTeamPanel.view.teams.Show(state.season.asiacupcountries, team =>
    {
        var shield = TeamShield.of(team, isChosen: team.id == selectedCountryId);
        shield.key.onTap(() => onCountrySelect(team));
        if (team.id == selectedCountryId)
            _ = shield.Swell();
        return shield;
    });

    void onCountrySelect(Asiacupcountries team)
    {
        selectedCountryId = team.id;
        showTeams();
    }

    /// <summary>
    /// The team is sent also by a player who has joined before without one. It counts once the server names it: until then it can be
    /// chosen again.
    /// </summary>
    void onConfirmTeamSelection()
    {
        var key = selectTeamPanel.view.confirmKey;
        if (selectedCountryId == -1)
            Genericbanner.banner.hideNotificationBanner("Please Select your Team first", picture: "shield");
        // Stops without a team, and also on a second tap while the first is still being handled,
        // so one opening sends the choice once.
        if (selectedCountryId == -1 || key.IsBusy)
            return;

        key.IsBusy = true;
        state.sendAnew("joinRamadanRank", Json.write(new JoinAsiacup(selectedCountryId), Rankrecords.Default.JoinAsiacup), Lasts.signIn);
        // Waits a fixed half second and not for the server's answer. The callback runs before the
        // picker closes, so whatever it opens is there first.
        After(secondsAfterConfirming, () =>
        {
            onChosen?.Invoke();
            hideTeamSelectionPanel();
        });
    }
}
