/*
 * Runs the club store: a panel with tabs for themes and cards, and a tray that shows one item
 * large with its key. The tab decides which catalogue is drawn, and each change of a catalogue
 * leads to redraw, which also refreshes an open tray. The key leads through onPurchaseOrSelect to
 * ask, which sends one request and hands its end to takeAnswer. That sets the bought or chosen
 * marks in the catalogue's own entries and reports the change, so the screen follows from the
 * data.
 */
using System.Globalization;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The club store. What is bought and chosen here is for the player's own club, and the server decides on all of it.</summary>
public sealed class Clubshopui : Clubpart<Clubshopui>
{
    const int themesTab = 0;
    const int cardsTab = 3;
    const string refusal = "selectBackgroundThemeError";

    readonly PanelAnimManager<ClubshopView> clubShop;
    readonly PanelAnimManager<ClubitemView> storItemViewPanel;
    int tab;
    /// <summary>
    /// An id and not the item, because a catalogue that comes again replaces its entries. The item
    /// is looked up each time it is shown or bought.
    /// </summary>
    string selectedThemeIdForView = "";

    /// <summary>The answers name no item, so only one request is under way at a time.</summary>
    Clubrequest? request;

    public Clubshopui()
    {
        clubShop = new(this, Level.Room, buildShop) { onDismiss = closeClubShop };
        storItemViewPanel = new(this, Level.Tray, buildItemView) { onDismiss = hideStoreItemView };
    }

    static Clubshopmanager shop => Clubshopmanager.instance;

    bool showsCards => tab == cardsTab;

    /// <summary>
    /// It follows the tab, so whatever waits for an answer must hold on to the catalogue it began
    /// with.
    /// </summary>
    Clubcatalogue<IImage> catalogue => showsCards ? shop.cards : shop.themes;

    public void openClubShop()
    {
        // Opened first, since redraw does nothing while the panel is closed.
        clubShop.open();
        showTab(themesTab);
    }

    protected override void Created()
    {
        shop.themes.changed += redraw;
        shop.cards.changed += redraw;
        Clubchatmanager.instance.left.Listen(this, closeClubShop);
        // These only show the server's message. The marks on the items are changed in takeAnswer,
        // where the item is known.
        line.listen(this,
        [
            ("itemPurchased", answer => tellMessageOf(answer, "party")),
            ("themeSelected", answer => tellMessageOf(answer, "palette")),
            ("cardSelected", answer => tellMessageOf(answer, "painting")),
            (refusal, answer => tellMessageOf(answer, "warning")),
        ]);
    }

    void closeClubShop()
    {
        hideStoreItemView();
        clubShop.close();
    }

    void hideStoreItemView() => storItemViewPanel.close();

    void onShopItemChange(int itemIndex)
    {
        connection.CallFireBase("clubstore_clicked");
        if (itemIndex is themesTab or cardsTab)
        {
            showTab(itemIndex);
            return;
        }

        // The tabs between themes and cards have no goods. The field tab is left as it was, and
        // the selection goes back to it just after this handler.
        tell("Comming Soon!", "sparkles");
        After(0, () => clubShop.view.tabs.SelectedIndex = tab);
    }

    void showTab(int index)
    {
        // Set before anything else, for the catalogue below depends on it.
        tab = index;
        clubShop.view.tabs.SelectedIndex = index;
        clubShop.view.goods.Clear();
        // Wanted before the redraw, so that a request made just now already shows as busy.
        catalogue.want();
        redraw();
    }

    void redraw()
    {
        if (!clubShop.isOpen)
            return;

        // An empty list can mean two things: the catalogue came without items, or it has not come
        // at all.
        string whyEmpty = catalogue.isHeld ? "The store is empty" : "The club server did not answer. Please try again.";
        clubShop.view.goods.say(Rows.EmptyTextProperty, () => Words.of(whyEmpty));
        clubShop.view.goods.Show(catalogue.entries, cellOf);
        clubShop.view.goods.IsBusy = catalogue.isAwaited;
        if (storItemViewPanel.isOpen)
            showViewedItem();
    }

    Control cellOf(Catalogueentry<IImage> entry)
    {
        var item = entry.giftData;
        // It may be null while the picture is still loading. The catalogue reports a change when
        // it is there, and the cell is then built again.
        var picture = catalogue.getItemById(item._id);
        Control cell = showsCards ? new CardCell(item, picture) : new ThemeCell(item, picture);
        // Both kinds of cell must have a Key as their root, or this cast fails.
        var key = (Key)((UserControl)cell).Content!;
        string name = Words.of(item.itemName);
        AutomationProperties.SetName(key, item switch
        {
            { isPurchased: true, isSelected: true } => Words.of("{0}, selected", name),
            { isPurchased: true } => Words.of("{0}, yours", name),
            _ => Rewarditem.priced(name, item.priceOfOne, item.isPaidInCoins),
        });
        key.onTap(() => onViewTheme(item._id));
        return cell;
    }

    void onViewTheme(string id)
    {
        selectedThemeIdForView = id;
        showViewedItem();
        storItemViewPanel.open();
    }

    void showViewedItem()
    {
        // The item can be missing after the catalogue has come anew, and then there is nothing
        // left to show or buy.
        if (catalogue.entryOf(selectedThemeIdForView)?.giftData is not { } item)
        {
            hideStoreItemView();
            return;
        }

        var view = storItemViewPanel.view;
        view.tray.Header = Words.of(item.itemName);
        view.show(catalogue.getItemById(item._id), showsCards);
        // At most two decimals and no trailing zeros: 12.50 is shown as 12.5, and 12 as 12.
        view.price.Text = item.price.quantity.ToString("0.##", CultureInfo.InvariantCulture);
        view.priceContainer.IsVisible = !item.isPurchased && !item.isSelected;
        // Selected outranks bought, so the key reads "Selected" even if only that mark is set.
        view.purchaseKey.say(item.isSelected ? "Selected" : item.isPurchased ? "Select" : "Purchase");
        view.purchaseKey.Tone = item.isSelected ? Tone.Gold : Tone.Go;
        view.purchaseKey.Icon = item.isSelected ? Art.Icon("check") : null;
        view.purchaseKey.IsBusy = request is { isOpen: true };
    }

    void onPurchaseOrSelect()
    {
        // A chosen item needs nothing more, and a second tap during a request is ignored.
        if (request is { isOpen: true } || catalogue.entryOf(selectedThemeIdForView)?.giftData is not { isSelected: false } item)
            return;

        if (item.isPurchased)
        {
            ask(showsCards ? "selectCard" : "selectBackgroundTheme", item, showsCards ? "cardSelected" : "themeSelected");
        }
        else if (item.price.quantity <= purse.balance(Rewarditem.diamonds))
        {
            connection.CallFireBase(showsCards ? "card_purchase_success" : "theme_purchase_success");
            ask("purchaseClubItem", item, "itemPurchased");
        }
        else
        {
            connection.CallFireBase(showsCards ? "notgems_purchase_card" : "notgems_purchase_theme");
            tell("Not enough diamonds!", "gem");
            storItemViewPanel.view.priceContainer.Shake();
        }
    }

    void ask(string eventName, ServerThemesData item, string success)
    {
        // The player may change tabs before the answer, which must still reach the catalogue that
        // the item came from.
        var from = catalogue;
        string json = Json.write(new Purchaseclubitem(item._id), Clubrecords.Default.Purchaseclubitem);
        request = line.fireEvent(new Clubrequest(eventName, json, success, refusal)
        {
            isSentOnce = true,
            wasDone = () => hasChanged(from, item),
            onEnd = ended => takeAnswer(ended.answer, from, item._id),
        });
        // The request is open now, so the redraw shows the key as busy and takeAnswer's report
        // later frees it.
        redraw();
    }

    /// <summary>
    /// Tells whether the request took effect by comparing the item's marks in a fresh catalogue
    /// with those before. From (false, false) to (true, false) means that it was bought. If no
    /// catalogue comes, the entry is still the same object, and the result is false.
    /// </summary>
    async Task<bool> hasChanged(Clubcatalogue<IImage> from, ServerThemesData before)
    {
        from.ask(Urgency.background);
        await Until(() => !from.isAwaited);
        return from.entryOf(before._id) is { giftData: var now }
            && (now.isPurchased, now.isSelected) != (before.isPurchased, before.isSelected);
    }

    void takeAnswer(string? answer, Clubcatalogue<IImage> from, string id)
    {
        // Without an answer the diamonds may or may not have been spent, so the wallet is asked
        // for. A refusal changes no marks and only reaches the report below.
        if (answer is null)
            Userclubprofile.askForWallet();
        else if (answer == "itemPurchased")
            changeButtonTextAndBoolAfterPurchase(from, id);
        else if (answer is "themeSelected" or "cardSelected")
            onSelect(from, id);

        from.tellChange();
    }

    void changeButtonTextAndBoolAfterPurchase(Clubcatalogue<IImage> from, string id)
    {
        Userclubprofile.askForWallet();
        // The answer brings no new catalogue, so the mark is set here. The key then offers
        // "Select", for buying does not choose the item.
        from.entryOf(id)?.giftData.isPurchased = true;
        Sounds.sounds.playCoinsCollectionSound();
        storItemViewPanel.view.purchaseKey.Swell();
    }

    static void onSelect(Clubcatalogue<IImage> from, string id)
    {
        // Only one item of a catalogue is chosen at a time, so the others lose their mark in the
        // same pass.
        foreach (var entry in from.entries)
            entry.giftData.isSelected = entry.giftData._id == id;
        if (from == shop.themes)
        {
            // The background changes at once only if the player is in their own club's room.
            if (room is { isOwn: true })
                room.clubBackgroundImageId = id;
            return;
        }

        // The own club can stand in both lists, and each entry must get the new frame.
        foreach (var own in data.clubsDataListRecommended.Concat(data.recentClubsList).Where(club => club.isOwn))
            own.card = id;
    }

    ClubshopView buildShop()
    {
        var view = new ClubshopView();
        view.tabs.onChosen(onShopItemChange, () => tab);
        return view;
    }

    ClubitemView buildItemView()
    {
        var view = new ClubitemView();
        view.purchaseKey.onTap(onPurchaseOrSelect);
        return view;
    }
}
