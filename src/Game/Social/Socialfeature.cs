namespace Game;

sealed class Socialfeature : IFeature
{
    public void startForConnection()
    {
        Signals.ownProfile.Listen(state, state.takeFriendsOfProfile);
        Signals.ownProfile.Listen(state, _ => state.requestReferralsOnce());
        Signals.identityForgotten.Listen(state, state.forgetFriends);
    }

    public void joinScene(Scene scene)
    {
        if (scene == Scene.lobby)
            GameLoop.Add(new Friendsmanager());
    }
}
