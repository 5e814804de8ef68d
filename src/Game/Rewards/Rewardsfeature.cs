/*
 * Sets up the rewards: the parts that outlive scenes as the connection starts, and the lobby's
 * components whenever that scene is joined.
 */
namespace Game;

sealed class Rewardsfeature : IFeature
{
    public void startForConnection()
    {
        state.listenForFreeRewards();
        // Needed before the lobby is joined, because Dailyvideos listens to this manager as it is
        // created.
        RewardedAdsManager.create();
        GameLoop.AddForRun(new Newday());
    }

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;

        GameLoop.Add(new Rewardstab());
        GameLoop.Add(new Rewardsui());
        GameLoop.Add(new LevelRewards());
        GameLoop.Add(new Dailyrewards());
        GameLoop.Add(new Dailyvideos());
        GameLoop.Add(new Loginrewards());
        GameLoop.Add(new Welcomebackreward());
        GameLoop.Add(new HandleLevelUp());
        GameLoop.Add(new DailyTasksManager());
    }
}
