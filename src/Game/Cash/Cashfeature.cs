namespace Game;

sealed class Cashfeature : IFeature
{
    public void startForConnection()
    {
        Signals.rules.Listen(state, rules => state.cashProgramme.takeRules(rules));
        Signals.ownProfile.Listen(state, state.takeCashProgrammeOfProfile);
        Signals.identityForgotten.Listen(state, () => state.cashProgramme = new());
    }
}
