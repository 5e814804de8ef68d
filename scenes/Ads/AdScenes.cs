/*
 * Brings a Testgame to the moments where an advertisement is offered, watched or rewarded, and
 * stops there. A method with a Scene name starts from home, goes on to the set-up, the board or
 * the end of a game, and lets some seconds pass. BeforeGame and AfterGame share the way to the
 * offers around a game, and Won carries an end offer on to its prize. The last Pass decides which
 * instant of an animation is left standing.
 */
using Avalonia.Input;
using Rules;

namespace Scenes;

static class AdScenes
{
    [Scene("ads-sponsor")]
    static void Sponsor(Testgame game)
    {
        game.GoHome().SetUp().Tap("Free six");
        game.Pass(1.6);
    }

    [Scene("ads-sponsor-paid")]
    static void SponsorPaid(Testgame game)
    {
        game.GoHome().SetUp().TapForAd("Free six");
        game.Tap("Free undo");
        game.Pass(5.6);
    }

    [Scene("ads-setup")]
    static void FreeProps(Testgame game)
    {
        game.GoHome().SetUp("Private").TapForAd("Free six");
        game.Pass(4);
    }

    [Scene("ads-props-both")]
    static void BothProps(Testgame game) => BeforeGame(game, Remoteads.bothProps);

    [Scene("ads-props-each")]
    static void EachProp(Testgame game)
    {
        BeforeGame(game, Remoteads.eachProp).TapForAd("Free Six");
        game.Pass(4);
    }

    [Scene("ads-mystery")]
    static void Mystery(Testgame game) => BeforeGame(game, Remoteads.mystery);

    [Scene("ads-mystery-open")]
    static void MysteryOpen(Testgame game)
    {
        BeforeGame(game, Remoteads.mystery).TapForAd("Open");
        game.Pass(3.6);
    }

    [Scene("ads-board")]
    static void Board(Testgame game)
    {
        // The banner's form follows the size of the window, which has none until it is shown.
        game.GoHomeWithAds(gamesPlayed: 3).Window.Show();
        game.SitDown(players: 4).Pass(1);
    }

    [Scene("ads-board-auto")]
    static void BoardOnAutoPlay(Testgame game)
    {
        game.GoHomeWithAds();
        // The message is in place before the player sits down, so the board has it from the start.
        State.circularMessageFromServer = "Double prizes all weekend long!";
        // The hint comes in its own time, so the scene waits for it to be visible and counts the
        // last second from there.
        game.SitDown().PassUntil(() => game.Table.bar.autoHint.IsVisible, 30);
        game.Pass(1);
    }

    [Scene("ads-board-paid")]
    static void BoardPaid(Testgame game)
    {
        game.GoHomeWithAds().SitDown().Tap("Watch an ad for a reward");
        game.WatchAd();
        game.Pass(1.5);
    }

    [Scene("ads-leave")]
    static void Leave(Testgame game)
    {
        game.GoHomeWithAds().Press(PhysicalKey.Escape);
        game.Pass(.6);
    }

    [Scene("ads-end-list")]
    static void List(Testgame game) => AfterGame(game, "variantA");

    [Scene("ads-end-wheel")]
    static void Wheel(Testgame game) => AfterGame(game, "variantB");

    [Scene("ads-end-wheel-won")]
    static void WheelWon(Testgame game) => Won(AfterGame(game, "variantB"), "Spin");

    [Scene("ads-end-meter")]
    static void Meter(Testgame game) => AfterGame(game, "variantC");

    [Scene("ads-end-reel-won")]
    static void Reel(Testgame game) => Won(AfterGame(game, "variantD"), "Spin");

    [Scene("ads-end-double")]
    static void Double(Testgame game)
    {
        AfterGame(game, "variantA").TapForAd("Claim");
        game.Pass(3.4);
    }

    [Scene("ads-result")]
    static void Result(Testgame game)
    {
        game.GoHomeWithAds().SitDown(Mode.Classic, players: 4, isTeam: true).Finish().Pass(2);
        game.TapEach("No thanks");
        game.TapForAd("Bonus gems");
        game.TapEach("Claim");
        game.Pass(2);
    }

    [Scene("ads-ladder")]
    static void Ladder(Testgame game)
    {
        game.GoHomeWithAds().ReachLadder().TapForAd("Coins");
        game.Pass(2.5);
    }

    /// <summary>
    /// The variant has to be chosen on the way home, before Start is tapped. The game is returned
    /// so that a scene can go on from the offer, as MysteryOpen does with Open.
    /// </summary>
    static Testgame BeforeGame(Testgame game, string variant)
    {
        game.GoHomeWithAds(start: variant).SetUp().Tap("Start");
        game.Pass(2.4);
        return game;
    }

    /// <summary>
    /// Counterpart of BeforeGame: the variant goes in as the end offer, and a game is finished to
    /// reach it.
    /// </summary>
    static Testgame AfterGame(Testgame game, string variant)
    {
        game.GoHomeWithAds(end: variant).SitDown().Finish().Pass(2);
        return game;
    }

    static void Won(Testgame game, string key)
    {
        game.TapForAd(key);
        var view = game.Find<GameendofferView>();
        // The wait ends with the confetti and not after a fixed time, so the .9 seconds count from
        // the win however long the spin takes.
        game.PassUntil(() => view.confetti.IsVisible);
        game.Pass(.9);
    }
}
