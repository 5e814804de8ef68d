namespace Game;

sealed class Rewardsfeature : IFeature
{
    public void startForConnection() => state.listenForRewards();

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;

        GameLoop.Add(new Rewardstab());
        GameLoop.Add(new Loginrewards());
    }
}
