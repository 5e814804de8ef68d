/*
 * Sets out a player's honours in one row of equal columns, rebuilt by each show from the Users and
 * from the ranks in state. As the grid counts just the children it has, a league that is left out
 * leaves no gap.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>A player's leagues, places in the two rankings and legend points, side by side.</summary>
public sealed class Honours : UniformGrid
{
    const string unranked = "--";

    public Honours() => Rows = 1;

    /// <summary>Each stands on a slab of its own.</summary>
    public bool isRaised { get; set; }

    /// <param name="highestLeague">Empty leaves its place out, as no current league does.</param>
    public void show(Users users, string highestLeague)
    {
        var ranks = state.ranks;
        // Until the ranking lists have come, both places read "--", so that a missing list isn't
        // taken for a missing rank.
        bool hasLists = ranks.document.hasArrived;
        Children.Clear();
        addLeague(users.currentLeagueID, "League");
        addLeague(highestLeague, "Highest");
        add(Art.Picture("cup"), hasLists ? ranks.GetUserGlobalRank(users.serverspecificId) : unranked, "Global");
        add(Art.Picture("coins-2"), hasLists ? ranks.GetUserBillionaireRank(users.serverspecificId) : unranked, "Billionaire");
        add(Art.Picture("medal"), $"{users.legendPoints}", "Legend Points");
    }

    /// <summary>
    /// With both ids empty the result is empty too, and show then leaves the place out.
    /// </summary>
    public static string highestOrCurrent(Users users) => users.heighestLeagueID == "" ? users.currentLeagueID : users.heighestLeagueID;

    void addLeague(string divisionId, string english)
    {
        // An id that isn't among the known divisions adds nothing, which is also the case before
        // the divisions have arrived.
        if (state.ranks.league.divisionOf(divisionId) is { } division)
            add(division.icon, division.shownName, english);
    }

    void add(IImage? picture, string value, string english)
    {
        var honour = new StackPanel { Margin = new Thickness(3, 0), VerticalAlignment = VerticalAlignment.Center, Spacing = 2 };
        honour.Children.Add(new Image { Height = isRaised ? 58 : 50, Source = picture });
        honour.Children.Add(new Lettering { Classes = { "amount" }, Text = value });
        honour.Children.Add(new Lettering { FontSize = 13, Foreground = Inks.Lilac, Text = Words.of(english) });
        // isRaised is read as each honour is built, so it has to be set before show to have an
        // effect.
        Children.Add(isRaised ? new Slab { CornerRadius = new CornerRadius(24), Lip = 6, Tone = Tone.Night, Child = honour } : honour);
    }
}
