/*
 * Offers the Rewards tab and keeps it current while it is the one shown. The view and its doors
 * are built on first use and kept in built; a routine started on entering the tab then refreshes
 * the video sign and each door until another tab is shown.
 */
namespace Game;

/// <summary>The lobby's Rewards tab.</summary>
public sealed class Rewardstab : Component
{
    const double secondsBetweenLooks = .25;

    readonly List<(Rewarddoor door, RewarddoorView view)> built = [];
    Routine? following;

    RewardstabView rewardsPanel => field ??= build();

    protected override void Created()
    {
        Main.main_!.offerTab(Tab.rewards, () => rewardsPanel);
        Signals.tabShown.Listen(this, tab =>
        {
            // Stopped at each change of tab, so showing this tab twice in a row doesn't leave two
            // routines running.
            following?.Stop();
            if (tab == Tab.rewards)
                following = Run(follow);
        });
    }

    RewardstabView build()
    {
        var view = new RewardstabView();
        view.videoadsmainButton.onTap(() => Dailyvideos.instance!.showRewadedAdsPanel());
        built.AddRange(Main.main_!.rewarddoors.Select(door => (door, RewarddoorView.of(door))));
        view.doors.Children.AddRange(built.Select(entry => entry.view));
        return view;
    }

    void checkForRewardedAds()
    {
        var videos = RewardedAdsManager.rewardedAdsManager;
        // A missing list also counts as all watched, so the button is then disabled and the
        // manager's text shown instead.
        bool hasVideos = !videos.checkforAllAdsWatched();
        rewardsPanel.videoadsmainButton.IsEnabled = hasVideos;
        rewardsPanel.watchMark.IsVisible = hasVideos;
        rewardsPanel.timeRemaning.IsVisible = !hasVideos;
        rewardsPanel.timeRemaning.Text = videos.timeRemaning;
    }

    async Task follow()
    {
        Countdown untilNextLook = default;
        await EachFrame(() =>
        {
            // With .25 seconds between looks, the work below runs about four times a second
            // instead of on each frame.
            if (untilNextLook.IsRunning)
                return;

            untilNextLook = Countdown.Of(secondsBetweenLooks);
            checkForRewardedAds();
            foreach (var (door, view) in built)
                view.refresh(door);
        });
    }
}
