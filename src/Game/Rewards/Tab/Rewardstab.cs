namespace Game;

/// <summary>A way from the Rewards tab to a page of some feature. What may change is asked for while the tab is shown.</summary>
/// <param name="title">In English.</param>
public sealed record Rewarddoor(string title, string picture, Tone tone, Action open)
{
    /// <summary>In the player's language.</summary>
    public Func<string> detail { get; init; } = () => "";

    public Func<int> badge { get; init; } = () => 0;

    public Func<bool> isShown { get; init; } = () => true;

    /// <summary>A shut door is dark and takes no taps.</summary>
    public Func<bool> isOpen { get; init; } = () => true;
}

/// <summary>The lobby's Rewards tab. Features give it their doors when they join the lobby.</summary>
public sealed class Rewardstab : Component
{
    const double secondsBetweenLooks = .25;

    static Rewardstab? instance;

    readonly List<Rewarddoor> doors = [];
    readonly List<(Rewarddoor door, RewarddoorView view)> built = [];
    Routine? following;

    RewardstabView rewardsPanel => field ??= build();

    public static void offer(Rewarddoor door) => instance?.doors.Add(door);

    protected override void Created()
    {
        instance = this;
        Main.main_!.offerTab(Tab.rewards, () => rewardsPanel);
        Signals.tabShown.Listen(this, tab =>
        {
            following?.Stop();
            if (tab == Tab.rewards)
                following = Run(follow);
        });
    }

    protected override void Destroyed() => instance = null;

    RewardstabView build()
    {
        var view = new RewardstabView();
        view.videoadsmainButton.onTap(() => Dailyvideos.instance!.showRewadedAdsPanel());
        built.AddRange(doors.Select(door => (door, RewarddoorView.of(door))));
        view.doors.Children.AddRange(built.Select(entry => entry.view));
        return view;
    }

    void checkForRewardedAds()
    {
        var videos = RewardedAdsManager.rewardedAdsManager;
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
            if (untilNextLook.IsRunning)
                return;

            untilNextLook = Countdown.Of(secondsBetweenLooks);
            checkForRewardedAds();
            foreach (var (door, view) in built)
                view.refresh(door);
        });
    }
}
