using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.LogicalTree;
using Avalonia.Media;

namespace Game;

// The five tabs, and the keys of the home page that belong to no other component.
public sealed partial class Main
{
    public const double slideSeconds = .3;

    readonly Dictionary<Tab, Lazy<Control>> allpanelsonbottomBar = [];
    readonly Dictionary<Button, Action> keyActions = [];
    readonly List<Rewarddoor> doors = [];

    /// <summary>From a tab to which a page has led the player. None where they chose the tab themselves.</summary>
    Action? wayBack;

    public Tab tab { get; private set; }

    public IReadOnlyList<Rewarddoor> rewarddoors => doors;

    Button[] keysOfFeatures =>
    [
        view.profileKey, view.freeGiftsKey, view.magicPickKey, view.pointsKey,
        view.openChestKey, view.leagueKey, view.RankMainButton, view.clubsKey,
    ];

    /// <summary>A feature gives a tab its page, which is built when the tab is first opened.</summary>
    public void offerTab(Tab index, Func<Control> build) => allpanelsonbottomBar[index] = new(build);

    /// <summary>A feature says what one of the home page's keys does. A tap on a key or tab that nobody offers is a fault.</summary>
    public void offerKey(Button key, Action action) => keyActions[key] = action;

    /// <summary>A feature adds a way to one of its pages to the Rewards tab, before the player can open it.</summary>
    public void offerDoor(Rewarddoor door) => doors.Add(door);

    public void openBottomNavBarButtonSelect(Tab index)
    {
        Sounds.sounds.playButtonClickSound();
        selectTab(index);
    }

    public void selectTab(Tab index)
    {
        string? analyticsEvent = index switch
        {
            Tab.dice => "Dices_button",
            Tab.rewards => "Rewards_button_lobby",
            Tab.shop => "shop_button",
            Tab.social => "Social_clicked",
            _ => null,
        };
        if (analyticsEvent is not null)
            connection.CallFireBase(analyticsEvent);
        showTab(index);
    }

    /// <summary>A page leads the player to a tab. Its back key then leads to where they were.</summary>
    /// <param name="comeBack">Opens again what the page has closed.</param>
    public void leadTo(Tab index, Action? comeBack = null)
    {
        if (tab == index && comeBack is null)
            return;
        var (before, fromThere) = (tab, wayBack);
        selectTab(index);
        setWayBack(() =>
        {
            showTab(before);
            setWayBack(fromThere);
            comeBack?.Invoke();
        });
    }

    public void showTab(Tab index)
    {
        setWayBack(null);
        bool leavesShop = tab == Tab.shop && index != Tab.shop;
        if (index != tab)
            slideIn(index == Tab.home ? view.homeContent : contentOf(pageOf(index)), side: Math.Sign(index - tab));
        tab = index;
        view.bottomBar.SelectedIndex = (int)index;
        view.homePage.IsVisible = index == Tab.home;
        view.tabPage.Content = index == Tab.home ? null : pageOf(index);
        view.SettingsButton.IsVisible = index != Tab.shop;
        Signals.tabShown.Raise(index);
        if (index == Tab.home || leavesShop)
            state.startPanelExecutionAsync();
    }

    /// <summary>The wall changes at once; what stands on it comes, as one kept picture, from the side on which its tab lies.</summary>
    void slideIn(Control content, int side) => Run(async () =>
    {
        var shift = new TranslateTransform();
        content.RenderTransform = shift;
        Sharp.SetIsCached(content, true);
        await Tween(slideSeconds, part => shift.X = Math.Round(side * (1 - part) * Layers.PageWidth), new CubicEaseOut());
        Sharp.SetIsCached(content, false);
    });

    static Control contentOf(Control page) => page.FindLogicalDescendantOfType<TabPage>(includeSelf: true)?.Content as Control ?? page;

    Control pageOf(Tab index) => allpanelsonbottomBar[index].Value;

    void setWayBack(Action? way)
    {
        wayBack = way;
        view.backKey.IsVisible = way is not null;
        view.profileKey.IsVisible = way is null;
    }

    void goBack() => (wayBack ?? askToLeave)();

    void connectHomeKeys()
    {
        view.backKey.onTap(goBack);
        view.bottomBar.SelectedIndex = (int)Tab.home;
        view.bottomBar.SelectionChanged += (_, _) => Log.Guard(onTabChosen);
        view.SettingsButton.onTap(openSettings, clicks: false);
        view.totalCoins.Click += (_, _) => openShop(Shopsection.coins, "coins_icon_lobby");
        view.totalDiamonds.Click += (_, _) => openShop(Shopsection.gems, "Gems_icon_lobby");
        view.subscriptionBtn.onTap(() => openShop(Shopsection.vip, "Vip_button_home"));
        view.boosterIAPBtn.onTap(() => openShop(Shopsection.boosters, "Booster_buy_button_lobby_screen"));
        view.boosterBtn.onTap(OnEnaleBoosterInfo);
        view.videoCreditBtn.onTap(onVideoCredits);
        foreach (var key in keysOfFeatures)
            key.onTap(() => keyActions[key]());
    }

    void onTabChosen()
    {
        if ((Tab)view.bottomBar.SelectedIndex is >= Tab.home and var chosen && chosen != tab)
            openBottomNavBarButtonSelect(chosen);
    }

    static void openSettings()
    {
        connection.CallFireBase("Settings_button_lobby");
        Settings.settings.openSettings();
    }

    static void openShop(Shopsection section, string analyticsEvent)
    {
        connection.CallFireBase(analyticsEvent);
        Shopdoor.open(section);
    }

    static void onVideoCredits()
    {
        connection.CallFireBase("Video_credits_button_lobby");
        openShop(Shopsection.video, "one_time_offer_panel_displayed_by_lobby_video_button_click");
    }
}
