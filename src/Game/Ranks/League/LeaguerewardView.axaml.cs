/*
 * Copies a finished Leagueoutcome into a new view, once and without listening for changes. The
 * decisions about texts and gems were made in the outcome; here they only select which parts are
 * visible.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The medal of the player's new division, and how they came by it.</summary>
public sealed partial class LeaguerewardView : UserControl
{
    public LeaguerewardView() => InitializeComponent();

    public static LeaguerewardView of(Leagueoutcome outcome)
    {
        var view = new LeaguerewardView();
        view.CongratulationsText.Text = outcome.headline;
        view.CongratulationsText.FontSize = outcome.isDemoted ? 36 : 72;
        view.Detailstext.Text = outcome.detail;
        view.rankLine.Text = outcome.rankLine;
        view.collectKey.Content = outcome.collectText;
        view.medal.Source = outcome.current.largeIcon;
        view.currentLeagueNametxt.Text = outcome.current.shownName;
        // The former division shows only after a real move, so a first league and a retained one
        // leave it out.
        view.PreviousIconContainer.IsVisible = outcome.previous is not null && outcome.previous != outcome.current;
        view.LeagueIconPrevious.Source = outcome.previous?.icon;
        view.PreviousLeaguenametxt.Text = outcome.previous?.shownName;
        // Null hides the reward box, whereas 0 gems still shows it.
        view.RewardContainer.IsVisible = outcome.gems is not null;
        view.RewardObj.Text = $"{outcome.gems}";
        // OfType drops the items for which asAmount gives no control, so the box below is hidden
        // when nothing can be drawn.
        view.others.Children.AddRange(outcome.others.Select(item => item.asAmount(fontSize: 26)).OfType<Control>());
        view.otherRewards.IsVisible = view.others.Children.Count > 0;
        view.pendingLabel.IsVisible = outcome.isDemoted;
        view.ArrowForDemotion.IsVisible = outcome.isDemoted;
        view.ArrowForPromotion.IsVisible = !outcome.isDemoted;
        view.wings.IsVisible = !outcome.isDemoted;
        // A retained player has an empty headline and therefore gets no confetti.
        view.confetti.IsVisible = !outcome.isDemoted && outcome.headline != "";
        return view;
    }
}
