namespace Game;

/// <summary>The special package: once a day in the lobby, and without prices on the board when the profile card asks for it.</summary>
public sealed class SpecialofferPromotionpanel() : Offerpanel(StoreManager.specialOfferId)
{
    protected override void Created()
    {
        if (Scenemanager.inLobby)
        {
            Run(() => offerOnceADay(
                Popup.specialofferpromotion, "utcforspecialoffertime", "WCP_opened_lobby", () => state.storeRules.specialOffers));
        }
        else
        {
            Shopdoor.specialOfferWanted.Listen(this, () => Run(() => show("WCP_opened")));
        }
    }

    protected override void Update(float seconds)
    {
        if (Scenemanager.onBoard && state.board.gameEndDispalyed)
            close();
    }

    protected override void fill(OfferView view, StoreProducts offered)
    {
        view.show(offered);
        if (!Scenemanager.inLobby)
            view.hidePrices();
    }

    protected override void onBuy(StoreProducts offered)
    {
        if (!Scenemanager.inLobby)
            return;
        store.OnRequestPurchase(offered);
        Shopdoor.open(Shopsection.boosters);
    }
}
