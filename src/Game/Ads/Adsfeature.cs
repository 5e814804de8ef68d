namespace Game;

sealed class Adsfeature : IFeature
{
    public void startForRun()
    {
        var network = GameLoop.AddForRun(new Sponsornetwork());
        GameLoop.AddForRun(new Adshandler());
        GameLoop.AddForRun(new GoogleAdMobController(network));
    }

    public void startForConnection()
    {
        Signals.rules.Listen(state, rules => state.ads.takeRules(rules));
        Signals.identityForgotten.Listen(state, () => state.ads = new());
        connection.listen(state, [("abTestingRewardSent", answer => state.ads.onAbTestingRewardSent(answer))]);
    }

    public void joinScene(Scene scene)
    {
        if (scene == Scene.lobby)
            GoogleAdMobController.adMobController.initializeIfAllowed();
    }
}
