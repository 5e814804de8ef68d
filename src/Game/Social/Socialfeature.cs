/*
 * Creates the social components for the run, the connection and the lobby. Referralrewards has to
 * be created before the lobby is joined, because Refferalui and Referralpopups read its static
 * instance without a null check.
 */
namespace Game;

sealed class Socialfeature : IFeature
{
    public void startForRun() => Deeplinks.create();

    public void startForConnection()
    {
        GameLoop.AddForRun(new Friendsnews());
        Referralrewards.create();
        Signals.rules.Listen(state, rules =>
            state.addressForOthers = Gamelink.uriOf(rules["addressForOthers"].Text)?.AbsoluteUri.TrimEnd('/') ?? "");
    }

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;
        GameLoop.Add(new Friendsmanager());
        GameLoop.Add(new Gamebuddymanager());
        GameLoop.Add(new Friendfinder());
        GameLoop.Add(new Refferalui());
        GameLoop.Add(new Referralpopups());
    }
}
