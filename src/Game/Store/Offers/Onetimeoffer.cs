/*
 * Offers one package on two roads that share the base class's popup: offerOnceADay brings it by
 * itself, and displayOneTimeOfferOnDemand shows it when asked. The demand also switches off the
 * first road.
 */
namespace Game;

/// <summary>The package that comes by itself once a day, and on demand with the video credits.</summary>
public sealed class Onetimeoffer() : Offerpanel(StoreManager.oneTimeOfferId)
{
    const double openingDelay = .1;

    /// <summary>
    /// Nothing sets it back, so one demand holds for the life of this component. It also tells the
    /// two purchase events apart.
    /// </summary>
    bool onetimeofferpaneldisplayedonDemand;

    /// <summary>It does not come by itself afterwards.</summary>
    public void displayOneTimeOfferOnDemand() => Run(async () =>
    {
        // Set before the delay, so that the daily offer's condition already fails if its turn
        // comes meanwhile.
        onetimeofferpaneldisplayedonDemand = true;
        state.checkPanelExisInPanelQueueOrNot(Popup.onetimeoffer);
        await Seconds(openingDelay);
        await show(analyticsEvent: null);
    });

    protected override void Created() => Run(() => offerOnceADay(
        Popup.onetimeoffer,
        "utcforonetimeoffertime",
        "one_time_offer_panel_displayed_itself",
        () => state.storeRules.oneTimeOffers && !onetimeofferpaneldisplayedonDemand));

    protected override void fill(OfferView view, StoreProducts offered) =>
        view.show(offered, item => store.findBundle(item)?.priceTxt ?? "");

    protected override void onBuy(StoreProducts offered)
    {
        connection.CallFireBase(
            onetimeofferpaneldisplayedonDemand ? "one_time_offer_purchase_clicked_shop" : "one_time_offer_purchase_clicked_lobby");
        store.OnRequestPurchase(offered);
    }
}
