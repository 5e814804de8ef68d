/*
 * Plays a withdrawal that is given up and then a second one that gets no answer of its own, so
 * that a late success of the first can't pass for the second's.
 */
namespace Game.Tests;

// In the cash programme.
static partial class Crossings
{
    /// <summary>The second withdrawal never reaches the server, so any success is that of the first.</summary>
    static Crossing Withdraw(Testgame game, string mode)
    {
        bool isFirst = mode == FirstMode;
        return new(
            Make: () =>
            {
                // The loss is arranged before the tap, or the request would already be on its way.
                if (!isFirst)
                    game.World.Wire.Drop("purchaseWithDrawPackage", Way.ToServer);
                game.TapEach("Buy");
            },
            GiveUp: () =>
            {
                game.PassUntil(() => game.Sees("On its way!"));
                game.Pass(.5);
                game.TapEach("OK");
            },
            ExpectEnd: () =>
            {
                Assert.False(game.Sees("On its way!"));
                // The second withdrawal has to end by its own timeout, in spite of the late
                // answers.
                game.PassUntil(() => game.Sees("The server has not answered."));
            })
        {
            Prepare = () =>
            {
                // The first withdrawal earns the points and opens the way; the second goes on from
                // there and only chooses an amount.
                if (isFirst)
                    game.Own(Server.Reward.Points(2_000)).PrepareWithdrawal();
                else
                    game.TapEach("500 NP");
            },
            Hears = ["nuzoPointDashboardSent"],
        };
    }
}
