namespace Game;

sealed class Storefeature : IFeature
{
    public void startForRun() => StoreManager.create();

    public void startForConnection()
    {
        ShopManager.create();
        Signals.rules.Listen(state, rules => ShopManager.shopManager.takeAddresses(rules["s3Urls"]));
        Signals.rules.Listen(state, state.takeStoreRules);
    }
}
