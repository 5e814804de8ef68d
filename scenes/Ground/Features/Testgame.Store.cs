namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>From home, with the store's own popups allowed.</summary>
    public Testgame OpenShop(Shopsection section)
    {
        AllowedPopups.UnionWith([Popup.shopitems, Popup.firstinappreward, Popup.vipsubscription]);
        PassUntil(() => StoreManager.storeManager.isDataFetched);
        Act(() => Shopdoor.open(section));
        Pass(.5);
        return this;
    }

    /// <summary>Taps a key that starts a purchase, and pays on the page that opens.</summary>
    public Testgame Buy(string key)
    {
        TapEach(key);
        Click(Find<PaymentView>().payKey);
        return this;
    }

    /// <summary>Taps a key of a popup as soon as it is there, and lets the popup go.</summary>
    public void TapWhenOffered(string key)
    {
        PassUntil(() => CanTap(key));
        Pass(.4);
        Tap(key);
        Pass(1.6);
    }
}
