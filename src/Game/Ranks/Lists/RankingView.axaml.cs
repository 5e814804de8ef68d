using Avalonia.Controls;

namespace Game;

/// <summary>One whole ranking.</summary>
public sealed partial class RankingView : UserControl
{
    const double winnerFace = 34;
    const double widestName = 76;

    public RankingView() => InitializeComponent();

    /// <summary>Those of the period before, as they stand on the podium of the ranking's section.</summary>
    public void showLastWinners(IEnumerable<Ranked> players)
    {
        winners.Children.Clear();
        winners.Children.AddRange(players.Take(Rankedlist.podiumPlaces).Select(rowOf));
        lastWinners.IsVisible = winners.Children.Count > 0;
    }

    static StackPanel rowOf(Ranked winner) => new()
    {
        Classes = { "row" },
        Spacing = 4,
        Children = { winner.face(winnerFace), new Lettering { Classes = { "caption" }, MaxWidth = widestName, Text = winner.shownName } },
    };
}
