namespace Game;

sealed class Ranksfeature : IFeature
{
    public void startForConnection()
    {
        Signals.rules.Listen(state, state.takeRankRules);
        Signals.ownProfile.Listen(state, state.takeRanksOfProfile);
        Signals.identityForgotten.Listen(state, () =>
        {
            state.rankRewardList = [];
            state.ramdanranksRewardtobeClaim = [];
        });
    }
}
