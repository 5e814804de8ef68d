/*
 * Checks the two moments that Adstep.outcomeOf keeps apart: the reward callback runs when the ad's
 * time is up, and the awaited outcome arrives when the ad has left the screen. Ask records them in
 * _earned and _outcome, which the tests read while they let time pass.
 */
namespace Game.Tests;

public sealed class SponsorbreakTests : IDisposable
{
    readonly Testgame _game = Testgame.AtHome();
    int _earned;
    Adoutcome? _outcome;

    public void Dispose() => _game.Dispose();

    [AvaloniaFact]
    public void The_reward_comes_when_the_time_is_up_and_the_asker_goes_on_when_the_ad_is_gone()
    {
        Ask();
        _game.Pass(4.8);
        Assert.Equal(0, _earned);

        // After 7.8 seconds the reward is there, but the outcome is still null because the ad has
        // not been closed.
        _game.Pass(3);
        Assert.Equal((1, null), (_earned, _outcome));

        _game.Tap("Get reward");
        _game.Pass(3);
        Assert.Equal((1, Adoutcome.paid), (_earned, _outcome));
        Assert.False(_game.Sees("Ad Skipped"));
    }

    [AvaloniaTheory]
    [InlineData(Adtrouble.none, Adoutcome.skipped, "Ad Skipped")]
    [InlineData(Adtrouble.notReady, Adoutcome.failed, "Loading Failed, Try Again...!")]
    [InlineData(Adtrouble.failsToOpen, Adoutcome.failed, "Loading Failed, Try Again...!")]
    public void An_ad_that_pays_nothing_says_why_and_the_next_one_works(Adtrouble trouble, Adoutcome outcome, string text)
    {
        Sponsornetwork.instance.trouble = trouble;
        Ask();
        // Without trouble the ad opens and Escape skips it. In the other rows no ad appears, so
        // there is nothing to close.
        if (trouble == Adtrouble.none)
            _game.Press(Avalonia.Input.PhysicalKey.Escape);
        _game.Pass(2);
        Assert.Equal((0, outcome), (_earned, _outcome));
        Assert.True(_game.Sees(text));

        Sponsornetwork.instance.trouble = Adtrouble.none;
        Ask();
        _game.WatchAd();
        Assert.Equal(1, _earned);
    }

    /// <summary>
    /// _earned adds up over several calls, and _outcome keeps its old value until the next ad has
    /// ended.
    /// </summary>
    void Ask() => State.Run(async () => _outcome = await Adstep.outcomeOf(State, AdName.ShopReward, () => _earned++));
}
