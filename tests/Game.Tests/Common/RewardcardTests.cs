/*
 * Shows a reward card of 300 coins that an ad can double, and checks what is paid and when the
 * purse shows it. The constructor replaces the ad with a callback, so each test decides itself
 * when and how the ad ends.
 */
namespace Game.Tests;

public sealed class RewardcardTests : IDisposable
{
    const long Start = 25_000;

    readonly Testgame _game = Testgame.AtHome();
    readonly List<bool> _claims = [];
    readonly Routine _showing;
    Action<Adoutcome>? _endAd;

    public RewardcardTests()
    {
        // Keeps the callback instead of playing an ad. It stays null until Double is tapped.
        Adstep.offer(State, (_, end) => _endAd = end);
        var card = new Rewardcard("Gift", "gift", [new(Rewarditem.coins, 300)]) { doubling = AdName.FirstLogin, claim = _claims.Add };
        _showing = Main.main_!.Run(() => card.show(Main.main_));
        _game.Pass(.5);
    }

    public void Dispose() => _game.Dispose();

    [AvaloniaTheory]
    [InlineData(Adoutcome.paid, 600)]
    [InlineData(Adoutcome.skipped, 300)]
    [InlineData(Adoutcome.failed, 300)]
    public void Only_a_watched_ad_doubles_and_the_purse_shows_the_coins_when_they_land(Adoutcome outcome, int coins)
    {
        _game.TapEach("Double");
        Assert.False(_game.CanTap("Collect"));
        _endAd!(outcome);
        _game.Pass(.1);
        if (outcome != Adoutcome.paid)
            _game.Tap("Collect");

        // The wallet has the coins at once, while the purse waits until the card has finished.
        Assert.Equal((Start + coins, Start), (Wallet.coins, Shared.purse.shown(Rewarditem.coins)));
        _game.PassUntil(() => !_showing.IsRunning);
        Assert.Equal(Start + coins, Shared.purse.shown(Rewarditem.coins));
        // One entry means that the card was claimed once; its value tells whether it was doubled.
        Assert.Equal([outcome == Adoutcome.paid], _claims);
    }

    [AvaloniaFact]
    public void A_watched_ad_pays_even_if_the_scene_has_changed_meanwhile()
    {
        _game.TapEach("Double");
        Scenemanager.load(Scene.tutorial);
        _game.Pass(.5);

        // Nothing passes between this call and the checks, so payment and purse must not wait for
        // a card whose scene is gone.
        _endAd!(Adoutcome.paid);

        Assert.Equal([true], _claims);
        Assert.Equal(Start + 600, Shared.purse.shown(Rewarditem.coins));
    }
}
