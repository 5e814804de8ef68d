/*
 * Offers one product when a shortage is met during play. The signal places and opens the panel,
 * then picks the default product of the section concerned. The buy key passes that product to the
 * store. An accepted purchase, the end of the game or a dismissal all go through OnCloseRequest,
 * which forgets the product and closes the panel.
 */
using Avalonia;
using Avalonia.Layout;

namespace Game;

/// <summary>Sells what is missing for an undo, a gift or a call. It holds nobody: the game goes on round it.</summary>
public sealed class Purchasepopup : Component
{
    static readonly Thickness atTop = new(0, 130, 0, 0);
    static readonly Thickness atBottom = new(0, 0, 0, 280);

    readonly PanelAnimManager<PurchasepopupView> purchasePopUp;
    /// <summary>
    /// What the buy key sells; null while closed, or when the section has no default product.
    /// </summary>
    StoreProducts? currentProduct;

    public Purchasepopup() => purchasePopUp = new(this, Level.OnPage, build) { onDismiss = OnCloseRequest };

    static StoreManager store => StoreManager.storeManager;

    PurchasepopupView view => purchasePopUp.view;

    protected override void Created()
    {
        Shopdoor.shortageMet.Listen(this, shortage =>
        {
            PlacePopUp(shortage.point, shortage.section);
            OnSelectItem(shortage.section);
        });
        // Closes on any purchase that the store accepts, not just one begun here.
        store.accepted.Listen(this, _ => OnCloseRequest());
    }

    protected override void Update(float seconds)
    {
        if (!purchasePopUp.isOpen)
            return;
        // Follows the store's own flag, so the key is also busy during a purchase begun elsewhere.
        view.buyKey.IsBusy = store.inappPurchaseOpened;
        if (state.board.gameEndDispalyed)
            OnCloseRequest();
    }

    PurchasepopupView build()
    {
        var made = new PurchasepopupView { HorizontalAlignment = HorizontalAlignment.Center };
        made.buyKey.onTap(OnRequestPurchase);
        return made;
    }

    /// <summary>
    /// The place decides the margin and the event that is sent, while the section decides only the
    /// heading.
    /// </summary>
    void PlacePopUp(Popuppoint point, Shopsection item)
    {
        bool isAtTop = point == Popuppoint.top;
        view.VerticalAlignment = isAtTop ? VerticalAlignment.Top : VerticalAlignment.Bottom;
        view.Margin = isAtTop ? atTop : atBottom;
        view.header.say(Lettering.TextProperty, () => Words.of(item switch
        {
            Shopsection.gems => "Not enough gems",
            Shopsection.coins => "Not enough coins",
            _ => "Not enough video credits",
        }));
        connection.CallFireBase(isAtTop ? "buy_gems_button_clicked_gameplay" : "buy_coins_button_clicked_gameplay");

        // Of the panels on the page, the one that came last lies on top.
        purchasePopUp.hideAtOnce();
        purchasePopUp.open();
    }

    void OnSelectItem(Shopsection section)
    {
        // Without a default product the heading stays, but offer and picture are hidden, and
        // OnRequestPurchase has nothing to pass on.
        currentProduct = store.productsOf(section).FirstOrDefault(product => product.isDefault);
        view.offer.IsVisible = currentProduct is not null;
        view.picture.IsVisible = currentProduct is not null;
        if (currentProduct is not { } offered)
            return;
        view.picture.Source = Art.Picture(offered.picture);
        view.quantityText.say(Lettering.TextProperty, () => offered.rewardText);
        view.buyKey.Content = offered.priceTxt;
        view.buyKey.sayName("Buy for {0}", offered.priceTxt);
    }

    void OnRequestPurchase()
    {
        if (currentProduct is { } offered)
            store.OnRequestPurchase(offered);
    }

    void OnCloseRequest()
    {
        currentProduct = null;
        purchasePopUp.close();
    }
}
