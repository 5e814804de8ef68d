/*
 * Builds the popup's content from the season's rules: pictures, either goals or invitation, and a
 * podium with the monthly prizes. The rules are read once in of, so a later change needs a new
 * view. Afterwards Seasonpopup switches between map and showcase through showMap.
 */
using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>What the month's winners get, and how stars are earned.</summary>
public sealed partial class SeasonpopupView : UserControl
{
    /// <summary>
    /// The order is that of the places, and the length decides how many winners stand on the
    /// podium.
    /// </summary>
    static readonly string[] heaps = ["grand-chest-open", "chest-open", "stacks-3"];
    static readonly Thickness belowRim = new(0, 12, 0, 0);

    public SeasonpopupView() => InitializeComponent();

    public static SeasonpopupView of(Season season)
    {
        var view = new SeasonpopupView();
        view.place.Source = Art.Picture(season.place);
        view.picture.Source = Art.Picture(season.prizePicture);
        view.perks.IsVisible = season.hasGoals;
        view.invitation.IsVisible = !season.hasGoals;
        view.earnExps.say("EARN {0} RUNS", season.totalXpToEarnInRamadanRanks);
        view.spendDiamonds.say("EARN {0} EXTRAS", season.totalDiamondToEarnInRamadanRanks);
        // Indexes start at 0 and places at 1, so "chest-open" at index 1 stands for place 2, with
        // the prizes of place 2.
        foreach (var (index, heap) in heaps.Index())
        {
            view.podium.Items.Add(new Winner
            {
                Place = $"{index + 1}",
                Lead = new Image { Width = 100, Height = 100, Source = Art.Picture(heap) },
                Content = new Decorator { Margin = belowRim, Child = SeasonView.prizeOf(season, Season.monthly, place: index + 1) },
            });
        }

        return view;
    }

    public void showMap(bool isShown)
    {
        mapWindow.IsVisible = isShown;
        showcase.IsVisible = !isShown;
    }
}
