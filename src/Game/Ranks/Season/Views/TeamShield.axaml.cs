/*
 * Builds the shield of one cup team. The chosen look is set once in of, so a change of choice
 * needs a newly built shield.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>A team to choose.</summary>
public sealed partial class TeamShield : UserControl
{
    public TeamShield() => InitializeComponent();

    public static TeamShield of(Asiacupcountries team, bool isChosen)
    {
        var view = new TeamShield();
        view.flag.Source = Flags.getCountryFlag(team.id);
        view.teamName.Text = Words.of(team.name);
        // Tells a screen reader in words what light, tick and gold show only to the eye.
        AutomationProperties.SetName(view.key, isChosen ? Words.of("{0}, selected", view.teamName.Text) : view.teamName.Text);
        view.light.IsVisible = isChosen;
        view.tick.IsVisible = isChosen;
        view.shield.Source = Art.Picture(isChosen ? "shield-gold" : "shield");
        view.teamName.Classes.Set("golden", isChosen);
        return view;
    }
}
