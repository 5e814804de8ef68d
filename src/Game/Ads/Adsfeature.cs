/*
 * Wires the ad components into the game at three moments: for the run, when a connection starts,
 * and on joining a scene. Those for the run have to come first, because the lobby and board parts
 * reach them through static instances.
 */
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
        // Forgetting the player drops all reward tables. The other handlers look up state.ads when
        // they run, so they reach the new object.
        Signals.identityForgotten.Listen(state, () => state.ads = new());
        Signals.authenticated.Listen(state, _ => state.ads.requestAbTestingReward());
        connection.listen(state,
        [
            ("abTestingRewardSent", answer => state.ads.onAbTestingRewardSent(answer)),
            ("nuzoProgramJoined", _ => state.ads.requestAbTestingReward()),
            ("nuzoProgramLeft", _ => state.ads.requestAbTestingReward()),
        ]);
    }

    public void joinScene(Scene scene)
    {
        // Other scenes get no ad components.
        if (scene == Scene.lobby)
            joinLobby(Gametypehandler.handler!);
        else if (scene == Scene.board)
            joinBoard(Uicontroller.uicontroller!);
    }

    static void joinLobby(Gametypehandler setup)
    {
        GoogleAdMobController.adMobController.initializeIfAllowed();
        GameLoop.Add(new Freeprops(setup));
        GameLoop.Add(new GametypeAdsVarients(setup));
        GameLoop.Add(new Gametolobbyrewards());
    }

    static void joinBoard(Uicontroller screen)
    {
        GameLoop.Add(new Boardads(screen));
        GameLoop.Add(new Resultbonuses(screen.resultpage));
        GameLoop.Add(new Gameendadsmanager(screen.resultpage));
    }
}
