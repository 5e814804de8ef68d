/*
 * Runs the shop tab by comparing state instead of listening for changes. While the tab is open,
 * Update calls follow, which gathers all that the screen depends on into one tuple and has
 * SetIAPStore redraw only when that differs from the last one shown. Choosing a section therefore
 * just sets selectedShopCategoryIndex, and the next follow draws it. The view comes from build
 * when the lobby asks for the tab, and the membership part is added on first use.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The Shop tab. It is built when it is first opened, and follows catalogue, membership and first purchase by itself.</summary>
public sealed partial class StoreUiManager(Onetimeoffer onetimeoffer) : Component
{
    /// <summary>
    /// The values double as positions in view.tabs: SetIAPStore casts a section to an index and
    /// onTabChosen casts back. A section added to the enum needs a tab at the same position.
    /// </summary>
    static readonly Shopsection[] sections = Enum.GetValues<Shopsection>();

    /// <summary>
    /// Null until Started and again after Destroyed. Redirecttoshopclubs keeps its wish for as long
    /// as this is null.
    /// </summary>
    public static StoreUiManager? storeui { get; private set; }

    (bool isFetched, bool isAwaited, bool isMember, bool hasPurchased, bool hasRules, int newItems, Shopsection section, Language language)? shown;
    /// <summary>
    /// Set by build, so nothing that touches it may run before the tab has been built.
    /// </summary>
    StoreView view = null!;
    Membershiptab? membershiptab;

    public Shopsection selectedShopCategoryIndex { get; private set; }

    static StoreManager store => StoreManager.storeManager;

    static bool isOpen => Main.main_?.tab == Tab.shop;

    /// <summary>Null where the tile shows the bonus for a first purchase, or nothing.</summary>
    StoreProducts? packageOnTile => selectedShopCategoryIndex switch
    {
        _ when promisesBonus => null,
        Shopsection.video when store.packages is [var only] => only,
        Shopsection.video => store.packageOf(StoreManager.oneTimeOfferId),
        _ => store.packageOf(StoreManager.specialOfferId),
    };

    /// <summary>
    /// The comparison relies on the order of Shopsection: sections up to and including coins can
    /// show the bonus, later ones cannot. The bonus also ends with the first purchase, and an empty
    /// reward list counts as no bonus.
    /// </summary>
    bool promisesBonus =>
        selectedShopCategoryIndex <= Shopsection.coins && !state.firstInAppPurchaseStatus && store.firstinappReward.Count > 0;

    /// <summary>
    /// The section is chosen before the tab is shown, so the first drawing already has the right
    /// goods. If that section is out of stock, the tab still opens, on the section chosen before.
    /// </summary>
    public void open(Shopwish wish)
    {
        OnSelectCategory(wish.section);
        Main.main_!.leadTo(Tab.shop, wish.comeBack);
    }

    protected override void Created()
    {
        Main.main_!.offerTab(Tab.shop, build);
        Signals.tabShown.Listen(this, _ => membershiptab?.closeAQMembership());
    }

    /// <summary>Not before the lobby has opened the tab that the player had left: whoever waits for the shop opens it over that.</summary>
    protected override void Started() => storeui = this;

    /// <summary>
    /// Changes made while another tab is in front are not lost: the first follow after the return
    /// finds the tuple different and redraws once.
    /// </summary>
    protected override void Update(float seconds)
    {
        if (!isOpen)
            return;
        follow();
        if (!videoRowIsFresh.IsRunning)
            enableOrDisableAdsButton();
    }

    protected override void Destroyed() => storeui = null;

    /// <summary>
    /// follow runs before SelectionChanged is attached, so the first setting of SelectedIndex is
    /// not taken for a tap, with its sound and events.
    /// </summary>
    StoreView build()
    {
        view = new();
        follow();
        view.tabs.SelectionChanged += (_, _) => Log.Guard(onTabChosen);
        view.pacakgesContainer.key.onTap(onPurchasePackageClick);
        view.vipKey.onTap(() => OnSelectCategory(Shopsection.vip));
        Adstep.explain(view.rewardedAdsButton);
        view.rewardedAdsButton.onTap(() => Run(watchAdsForFreeReward));
        return view;
    }

    void onTabChosen()
    {
        // An index of -1 means that no tab is selected. The second test stops the echo:
        // SetIAPStore sets SelectedIndex itself, which raises SelectionChanged for a section that
        // is already the chosen one.
        if ((Shopsection)view.tabs.SelectedIndex is not (>= 0 and var chosen) || chosen == selectedShopCategoryIndex)
            return;
        Sounds.sounds.playButtonClickSound();
        if (chosen == Shopsection.vip)
            connection.CallFireBase("Subscription_tab_via_Shop");
        if (chosen == Shopsection.video)
            connection.CallFireBase("one_time_offer_panel_displayed_by_shop_video_button_click");
        OnSelectCategory(chosen);
    }

    void OnSelectCategory(Shopsection section)
    {
        // Before the catalogue has arrived any section may be chosen, as stock is not known yet;
        // SetIAPStore corrects the choice later if it turns out empty.
        if (store.isDataFetched && !store.hasItems(section))
        {
            Genericbanner.banner.hideNotificationBanner("Items not available", picture: "shop");
            return;
        }

        selectedShopCategoryIndex = section;
        // The membership part outlives a change of section, so it is closed and its list reset
        // here. It is null until the vip section has first been shown.
        membershiptab?.closeAQMembership();
        membershiptab?.resetList();
        if (section == Shopsection.video)
            onetimeoffer.displayOneTimeOfferOnDemand();
    }

    void follow()
    {
        // Whatever the drawing depends on must be in this tuple, or the screen goes stale when it
        // changes. The sum of item counts stands for the contents of the packages: two packages
        // that go from 3 and 2 new items to 3 and 1 change it from 5 to 4.
        var now = (store.isDataFetched, store.awaitsCatalogue, store.isMember, state.firstInAppPurchaseStatus, state.userhaveGameRules,
            store.packages.Sum(package => package.newItems.Count()), selectedShopCategoryIndex, Words.language);
        if (now == shown)
            return;
        // Only a change of section scrolls to the top; a redraw for another reason, such as the
        // language, keeps the player's place. At first shown is null, which also counts as a
        // change.
        if (shown?.section != selectedShopCategoryIndex)
            view.productsPanel.ScrollToHome();
        // Taken before SetIAPStore, which may move an empty section to a stocked one. Then shown
        // still holds the old section, and the next follow draws once more, scrolls to the top and
        // comes to rest.
        shown = now;
        SetIAPStore();
    }

    void SetIAPStore()
    {
        var stocked = sections.Where(store.hasItems).ToList();
        // With nothing in stock the choice is kept, so a section wished for early is still there
        // when the catalogue comes.
        if (stocked.Count > 0 && !stocked.Contains(selectedShopCategoryIndex))
            selectedShopCategoryIndex = stocked[0];
        foreach (var section in sections)
            ((Control)view.tabs.Items[(int)section]!).IsVisible = stocked.Contains(section);

        bool showsMembership = stocked.Count > 0 && selectedShopCategoryIndex == Shopsection.vip;
        view.tabs.IsVisible = stocked.Count > 0;
        view.tabs.SelectedIndex = (int)selectedShopCategoryIndex;
        view.waiting.IsVisible = store.awaitsCatalogue;
        view.nothing.IsVisible = !store.awaitsCatalogue && stocked.Count == 0;
        view.nothing.Text = Words.of(store.isDataFetched ? "Items not available" : "The shop could not be loaded. Trying again ...");
        view.membershipPlace.IsVisible = showsMembership;
        view.productsPanel.IsVisible = stocked.Count > 0 && !showsMembership;
        if (showsMembership)
            showMembership();
        else
            showGoods();
    }

    void showMembership()
    {
        // Built once and kept: later visits reuse the same part and only set its list again.
        membershiptab ??= GameLoop.Add(new Membershiptab(store.membership!));
        view.membershipPlace.Content = membershiptab.view;
        membershiptab.SetSubscriptionList();
    }

    void showGoods()
    {
        SetPackageContent();
        // Also needed here, not just in Update, so that the video row changes together with the
        // section instead of when its countdown ends.
        enableOrDisableAdsButton();
        view.grid.Children.Clear();
        foreach (var product in store.productsOf(selectedShopCategoryIndex))
            view.grid.Children.Add(StoreView.cardOf(product, store.isMember, () => store.OnRequestPurchase(product)));
        view.inviteStrip.IsVisible = selectedShopCategoryIndex == Shopsection.gems;
        view.vipStrip.IsVisible = store.membership is not null;
        view.explain(selectedShopCategoryIndex, store.isMember);
    }

    void SetPackageContent()
    {
        var tile = view.pacakgesContainer;
        tile.IsVisible = promisesBonus || packageOnTile is not null;
        if (promisesBonus)
            tile.showBonus(store.firstinappReward);
        else if (packageOnTile is { } package)
            tile.showPackage(package);
    }

    void onPurchasePackageClick()
    {
        // Asked anew at the tap. Without a package the tile shows the bonus, so the key opens that
        // popup and buys nothing.
        if (packageOnTile is not { } package)
        {
            Firstinapp.instance.openByHand(this);
            return;
        }

        store.OnRequestPurchase(package);
        connection.CallFireBase(package == store.packages[0]
            ? "eid_offer_purchase_click_on_package_tab_in_shop"
            : "one_time_offer_purchase_click_on_package_tab_in_shop");
    }
}
