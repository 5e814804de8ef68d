/*
 * Shows the lobby a cover while StoreManager waits for the server, and afterwards a card with the
 * goods. StoreManager queues the popups registered in Created, and each handler fills its card
 * through showGoods. Purchases are fetched with takeResult, while the membership card is built
 * here from fixed prizes.
 */
namespace Game;

/// <summary>In the lobby: the wait for what was paid, and then what it has brought.</summary>
public sealed class Purchaseresultpanel : Component
{
    readonly PanelAnimManager<Cover> loadingBar;

    public Purchaseresultpanel() => loadingBar = new(this, Level.Cover, () => Commonpanels.cover("Purchase In Progress"));

    static StoreManager store => StoreManager.storeManager;

    /// <summary>Shows goods on the stage until the player has seen them. It changes no balance.</summary>
    public static async Task<RewardcardView> showGoods(Component owner, Purchaseresult goods, string sentence)
    {
        var view = new RewardcardView();
        var panel = new PanelAnimManager<RewardcardView>(owner, Level.Tray, () => view) { closesOnDismiss = true };
        view.title.Text = goods.quantityTxt();
        view.picture.Source = Art.Picture(goods.picture);
        view.sentence.Text = sentence;
        view.show(goods.prizes);
        view.offerDouble(false);
        view.collectKey.say("OK");
        view.collectKey.onTap(panel.close);
        // Started without awaiting it, so the tiles pop in while the panel is open; the method
        // itself returns only once the panel has closed.
        owner.Run(() => owner.popInTurn(view.tiles.Children));
        await panel.showUntilClosed();
        return view;
    }

    protected override void Created()
    {
        Popups.offer(this, Popup.shopitems, executePurchaseProduct);
        Popups.offer(this, Popup.vipsubscription, showVipSubscriptionanel);
    }

    /// <summary>
    /// The cover goes after about 8 seconds even without an answer, because StoreManager then stops
    /// waiting for the purchase.
    /// </summary>
    protected override void Update(float seconds) => loadingBar.show(store.isWaitingForGoods);

    async Task executePurchaseProduct()
    {
        // takeResult empties its slot, so a purchase that arrives while a card is open is shown by
        // the next round. If the slot is empty from the start, no card appears.
        while (store.takeResult() is { } result)
        {
            Sounds.sounds.playStarSound();
            var view = await showGoods(this, result, Words.of("Thank you! It is all yours."));
            await new Heldback(result.items).flyFrom(view.tiles);
        }
    }

    async Task showVipSubscriptionanel()
    {
        Sounds.sounds.playStarSound();
        // The item list is empty, which would leave the card without prizes, so the three perks
        // are set directly.
        var crown = new Purchaseresult(() => Words.of("VIP Subscription"), Storecategory.membershipPicture, [])
        {
            prizes =
            [
                new(Art.Picture("credits-2"), Words.of("Unlimited"), Tone.Green),
                new(Art.Picture("stacks-2"), Words.of("2x on purchases"), Tone.Rose),
                new(Art.Picture("gems-2"), Words.of("Daily gifts"), Tone.Violet),
            ],
        };
        await showGoods(this, crown, Words.of("Welcome! The VIP rooms are open to you."));
    }
}
