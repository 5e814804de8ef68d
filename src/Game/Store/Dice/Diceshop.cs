/*
 * Shows the catalogue's dice, previews one at a time and lets the player buy, select or roll it.
 * While the dice tab is shown, Update compares what the tab depends on with what it last drew and
 * redraws only on a difference, so buying and selecting just change state. A tap on a niche leads
 * to OnSelectItem, which sets inPreview, and the preview's keys for turning, rolling and buying
 * act on that dice. A purchase runs through OnPurchaseDice, the question, OnConfirmDicePurchase
 * and buy; tellOfLostPurchase later finds out whether the server kept it.
 */
namespace Game;

public enum Dicestatus
{
    forSale,
    owned,
    selected,
}

/// <summary>The Dice tab and its preview. Both follow what the player owns and has selected by themselves.</summary>
public sealed partial class Diceshop : Component
{
    /// <summary>The player has paid for a dice.</summary>
    public static readonly Signal<Dices> bought = new();

    const string notBought = "The dice was not bought: the server has not answered. Please try again.";

    readonly PanelAnimManager<DicepreviewView> itemDisplayPanel;
    readonly PanelAnimManager<Question> warrningPanel;
    (object dice, object owned, int ownedCount, string selected, object ads, Language language)? shown;
    /// <summary>
    /// Null until the factory given to offerTab has run. SetShopItems uses it unchecked, because
    /// Update calls it only while the dice tab is shown.
    /// </summary>
    DiceshopView? view;
    /// <summary>
    /// The dice that the preview and the question are about, null once the preview is closed.
    /// Handlers check it first, since a signal can close the preview at any moment.
    /// </summary>
    Dices? inPreview;
    Routine? rolling;

    public Diceshop()
    {
        itemDisplayPanel = new(this, Level.Tray, buildPreview) { onDismiss = OnCloseItemDisplay };
        warrningPanel = new(this, Level.Question, buildConfirmation) { onDismiss = OnCloseWarning };
    }

    /// <summary>The catalogue's dice that the game has pictures of, each id once.</summary>
    public static List<Dices> availableItemsList =>
        [.. state.dicesFromServer.Where(dice => ShopManager.IsDiceRenderAvailable(dice.imageName)).DistinctBy(dice => dice.id)];

    DicepreviewView preview => itemDisplayPanel.view;

    /// <summary>Opens the preview, or turns it to another dice.</summary>
    public void OnSelectItem(Dices dice)
    {
        // Set before showPreview and roll, which both read it.
        inPreview = dice;
        showPreview();
        itemDisplayPanel.open();
        roll();
    }

    protected override void Created()
    {
        Main.main_!.offerTab(Tab.dice, () => view = new());
        Signals.tabShown.Listen(this, onTabShown);
        Signals.challengeChosen.Listen(this, OnCloseItemDisplay);
        Signals.authenticated.Listen(this, _ => askAgainForDiceData());
        Signals.claimsInDoubt.Listen(this, () => Run(tellOfLostPurchase));
        Signals.identityForgotten.Listen(this, () =>
        {
            diceadsdetails = [];
            OnCloseItemDisplay();
        });
        connection.listen(this,
        [
            ("dicesAdsDetailSent", onDicesAdsDetailSent),
            ("dicesAdsDetailErr", _ => Log.Note("dicesAdsDetailErr")),
            ("watchAdsForAssetSent", onWatchAdsForAssetSent),
        ]);
    }

    protected override void Update(float seconds)
    {
        if (Main.main_?.tab != Tab.dice)
            return;
        var owned = state.playerPurchasedDices;
        // The casts to object make the comparison go by reference, so a replaced list counts as a
        // change. A dice added to the same list leaves the reference equal, which is why the count
        // is compared too. At first shown is null, so everything gets drawn.
        var now = ((object)state.dicesFromServer, (object)owned, owned.Count, connection.getgetSelectedice(), (object)diceadsdetails,
            Words.language);
        if (now == shown)
            return;
        shown = now;
        SetShopItems();
        showPreview();
    }

    public static Dicestatus statusOf(Dices dice)
    {
        // Ownership is asked first: an id that is selected but not owned still counts as forSale.
        if (!state.playerPurchasedDices.Contains(dice.id))
            return Dicestatus.forSale;
        return dice.id == connection.getgetSelectedice() ? Dicestatus.selected : Dicestatus.owned;
    }

    static bool CheckforCanPurchaseDice(Dices dice) =>
        dice.moneytype is (Rewarditem.coins or Rewarditem.diamonds) && purse.balance(dice.moneytype) >= dice.price;

    static string requestFor(Dices dice) => Json.write(new PurchaseDice(dice.id), Storerecords.Default.PurchaseDice);

    void onTabShown(Tab tab)
    {
        if (tab == Tab.dice)
            requestDiceDataForAds();
        else
            OnCloseItemDisplay();
    }

    void SetShopItems()
    {
        bool isMissing = ShopManager.shopManager.lacksDice;
        view!.dice.Show(isMissing ? [] : availableItemsList, dice =>
        {
            var niche = DicenicheView.of(dice, statusOf(dice), hasAds: adsOf(dice) is not null);
            niche.key.onTap(() => OnSelectItem(dice));
            return niche;
        });
        view.dice.EmptyText = Words.of(isMissing ? "The dice could not be loaded. Trying again ..."
            : state.dicePopulated ? "Items not available" : "loading dice data please wait.");
    }

    void showPreview()
    {
        if (inPreview is { } dice)
            preview.show(dice, statusOf(dice), adsOf(dice));
    }

    DicepreviewView buildPreview()
    {
        var made = new DicepreviewView();
        made.previousKey.onTap(() => ChangeSelectedItem(-1));
        made.nextKey.onTap(() => ChangeSelectedItem(1));
        made.animationplayButton.onTap(ReplayAnimation, clicks: false);
        made.PurchaseDiceButton.onTap(OnPurchaseDice);
        made.watchKey.onTap(() => Run(watchingAdForDiceUnlock));
        return made;
    }

    Question buildConfirmation()
    {
        var question = new Question { Classes = { "costly" } };
        question.sayNo("Cancel", OnCloseWarning);
        question.sayYes("Buy", OnConfirmDicePurchase);
        return question;
    }

    void ChangeSelectedItem(int step)
    {
        var all = availableItemsList;
        // Wraps round at both ends: with 5 dice, a step of -1 from index 0 gives (0 - 1 + 5) % 5 =
        // 4. A dice that has left the catalogue is found at -1 and treated as index 0.
        if (inPreview is { } dice && all.Count > 0)
            OnSelectItem(all[(Math.Max(0, all.FindIndex(other => other.id == dice.id)) + step + all.Count) % all.Count]);
    }

    void roll()
    {
        // Without this, the earlier roll would go on in the same view beside the new one.
        rolling?.Stop();
        rolling = Run(() => preview.roll(this, DieArt.Of(inPreview?.imageName)));
    }

    void ReplayAnimation()
    {
        connection.CallFireBase("replaying_dice_animation");
        roll();
    }

    void OnPurchaseDice()
    {
        if (inPreview is not { } dice || statusOf(dice) == Dicestatus.selected)
            return;
        if (statusOf(dice) == Dicestatus.owned)
        {
            // The choice is set here without waiting for an answer. Update then sees the other
            // selected id and redraws the niches and the preview.
            state.sendAnew("selectDice", requestFor(dice), Lasts.signIn);
            connection.setSelectedice(dice.id);
            return;
        }

        var question = warrningPanel.view;
        question.Picture = ShopManager.GetSpriteByName(dice.imageName);
        question.Text = Words.of(
            dice.costsCoins ? "Buy the {0} dice for {1} coins?" : "Buy the {0} dice for {1} gems?", Words.of(dice.name), dice.priceText);
        warrningPanel.open();
    }

    void OnConfirmDicePurchase()
    {
        // Read before OnCloseWarning closes the panel. A tap that comes when the question is no
        // longer open buys nothing, and the status is asked again because the dice may have become
        // owned meanwhile.
        bool isAsked = warrningPanel.isOpen;
        OnCloseWarning();
        if (!isAsked || inPreview is not { } dice || statusOf(dice) != Dicestatus.forSale)
            return;
        if (CheckforCanPurchaseDice(dice))
        {
            buy(dice);
            return;
        }

        // The way back uses the local dice, as inPreview is cleared when the player leaves the
        // dice tab.
        Shopdoor.open(dice.costsCoins ? Shopsection.coins : Shopsection.gems, comeBack: () => OnSelectItem(dice));
        Genericbanner.banner.hideNotificationBanner(dice.costsCoins ? "Not enough coins" : "Not Enought Gems", picture: dice.pricePicture);
    }

    /// <summary>Sent as a claim: a server sells nobody the same dice twice, and the purchase must not get lost.</summary>
    void buy(Dices dice)
    {
        state.claim("purchaseDice", requestFor(dice));
        // Price and dice are booked at once, without waiting for the server's answer to the claim.
        purse.pay(dice.moneytype, dice.price);
        purse.credit(new Rewarditem(Rewarditem.dice, 1, dice.id));
        bought.Raise(dice);
        Sounds.sounds.playStarSound();
        ReplayAnimation();
        // The part before the first underscore, so "gold_2" would count as "gold". A name without
        // one, or beginning with one, stays whole.
        string family = dice.imageName.IndexOf('_') is > 0 and var end ? dice.imageName[..end] : dice.imageName;
        connection.CallFireBase("dice_purchased_" + family, "Dices_button");
    }

    /// <summary>The profile that has been asked for has each dice whose purchase has arrived.</summary>
    async Task tellOfLostPurchase()
    {
        // Taken before the wait, to be compared with the profile that arrives. If it held 1, 4 and
        // 7 and the new one has 1 and 4, then 7 was lost and the banner appears.
        var owned = state.playerPurchasedDices;
        await Until(() => !state.awaitsOwnProfile);
        if (owned.Except(state.playerPurchasedDices).Any())
            Genericbanner.banner.hideNotificationBanner(notBought, Genericbanner.longSeconds, "offline");
    }

    void OnCloseWarning() => warrningPanel.close();

    void OnCloseItemDisplay()
    {
        // Cleared first, so that showPreview has nothing more to draw. The question closes too,
        // since it asks about the previewed dice.
        inPreview = null;
        rolling?.Stop();
        warrningPanel.close();
        itemDisplayPanel.close();
    }
}
