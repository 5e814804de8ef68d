namespace Game;

/// <summary>The greetings of Ramadan, once for each player, and of Eid, again and again. Both lead to the season's dice.</summary>
public sealed class Evenetspecialoffers(Diceshop diceshop) : Component
{
    const string eidMomentKey = "utcongoingbackgroundforevenets";

    /// <summary>The catalogues are asked for with the rules, and may come a moment after the popup's turn.</summary>
    const double longestWaitForCatalogue = 3;

    static StoreManager store => StoreManager.storeManager;

    static string ramadanKey => connection.getuserId() + "IsramadanofferOpeningFirstTime";

    /// <summary>Rules and theme come by two roads, in either order.</summary>
    public static void queueWhenThemeIsKnown(Component owner)
    {
        bool isDue = false;
        Signals.rules.Listen(owner, _ =>
        {
            isDue = true;
            queue();
        });
        Signals.deployment.Listen(owner, deployment =>
        {
            state.timeOfEventSpecialOfferPanelDisplay = deployment["themePanelInterval"].Int ?? state.timeOfEventSpecialOfferPanelDisplay;
            queue();
        });

        void queue()
        {
            if (!isDue || !(state.ramadanthemeEnable || state.eidthemeEnable))
                return;
            isDue = false;
            state.queuePopup(state.ramadanthemeEnable ? Popup.ramadanpanel : Popup.eidpanel);
        }
    }

    protected override void Created()
    {
        Popups.offer(this, Popup.ramadanpanel, showRamadanRelatedPanels);
        Popups.offer(this, Popup.eidpanel, showEidRelatedPanels);
    }

    static bool isForSale(Dices dice) => Diceshop.statusOf(dice) == Dicestatus.forSale;

    async Task<Dices?> find(string name)
    {
        await Until(() => store.isDataFetched, longestWaitForCatalogue);
        return Diceshop.availableItemsList.Find(dice => dice.name == name);
    }

    async Task showRamadanRelatedPanels()
    {
        if (!state.ramadanthemeEnable || Device.Preferences.GetInt(ramadanKey) != 0)
            return;
        if (await find("Ramadan") is not { } dice || !isForSale(dice))
            return;
        Device.Preferences.SetInt(ramadanKey, 1);
        await show(SeasonofferView.forRamadan(dice), dice);
    }

    /// <summary>It has a package too, so it also comes to who has the dice.</summary>
    async Task showEidRelatedPanels()
    {
        bool isDue = !tracker.isFirstSession && Storedmoment.secondsSince(eidMomentKey) >= state.timeOfEventSpecialOfferPanelDisplay;
        if (!state.eidthemeEnable || !isDue || await find("Eid") is not { } dice)
            return;
        var package = store.packages.FirstOrDefault();
        if (package is null && !isForSale(dice))
            return;
        Storedmoment.writeNow(eidMomentKey);
        await show(SeasonofferView.forEid(dice, isForSale(dice), package), dice);
    }

    /// <summary>No other popup comes while the player looks at the dice; a purchase holds them back by itself.</summary>
    async Task show(SeasonofferView view, Dices dice)
    {
        var panel = new PanelAnimManager<SeasonofferView>(this, Level.Tray, () => view) { closesOnDismiss = true };
        bool purchaseEvenetRelatedDiceClicked = false;
        view.buyDiceKey.onTap(() =>
        {
            purchaseEvenetRelatedDiceClicked = true;
            panel.close();
            Main.main_!.leadTo(Tab.dice);
            diceshop.OnSelectItem(dice);
        });
        view.buyPackageKey.onTap(() =>
        {
            connection.CallFireBase("eid_offer_purchase_click_on_lobby");
            panel.close();
            store.OnRequestPurchase(store.packages[0]);
        });
        await panel.showUntilClosed();
        await Until(() => !purchaseEvenetRelatedDiceClicked || Main.main_?.tab != Tab.dice);
    }
}
