/*
 * Starts the shop's parts at three moments. The run gets the catalogue, the connection gets the
 * managers and the listeners that feed state.storeRules, and a scene gets its panels. joinScene
 * relies on startForConnection, since Firstinapp must have been created before it can join the
 * lobby.
 */
namespace Game;

sealed class Storefeature : IFeature
{
    public void startForRun() => StoreManager.create();

    public void startForConnection()
    {
        ShopManager.create();
        Firstinapp.create();
        GameLoop.AddForRun(new Redirecttoshopclubs());
        Signals.rules.Listen(state, rules => ShopManager.shopManager.takeAddresses(rules["s3Urls"]));
        // The lambda looks up storeRules at each signal. A forgotten identity replaces that object
        // below, and a method bound to the old one would go on filling it.
        Signals.rules.Listen(state, rules => state.storeRules.take(rules));
        Signals.ownProfile.Listen(state, profile => state.storeRules.takeCounts(profile["shopVideos"]));
        Signals.identityForgotten.Listen(state, () => state.storeRules = new());
        Evenetspecialoffers.queueWhenThemeIsKnown(state);
    }

    public void joinScene(Scene scene)
    {
        if (scene == Scene.lobby)
        {
            GameLoop.Add(new StoreUiManager(GameLoop.Add(new Onetimeoffer())));
            GameLoop.Add(new Purchaseresultpanel());
            GameLoop.Add(new Evenetspecialoffers(GameLoop.Add(new Diceshop())));
            Firstinapp.instance.joinLobby(Main.main_!);
        }

        if (scene == Scene.board)
            GameLoop.Add(new Purchasepopup());
        if (scene is Scene.lobby or Scene.board)
            GameLoop.Add(new SpecialofferPromotionpanel());
    }
}
