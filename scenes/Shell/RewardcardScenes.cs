/*
 * Shows a card with three prizes and a doubling ad, built by hand and started through State.Run,
 * so nothing has to be earned first.
 */
namespace Scenes;

static class RewardcardScenes
{
    [Scene("reward-card")]
    static void ThreePrizes(Testgame game)
    {
        game.GoHome();
        Rewarditem[] items = [new(Rewarditem.coins, 2500), new(Rewarditem.diamonds, 20), new(Rewarditem.xpBoosters, 3600)];
        var card = new Rewardcard(Words.of("Daily gift"), "grand-chest-open", items) { doubling = AdName.FirstLogin };
        State.Run(() => card.show(State));
        game.Pass(1.2);
    }
}
