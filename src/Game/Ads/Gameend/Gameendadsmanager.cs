/*
 * Offers a game of chance over a result page when that is first shown. The key handlers only set
 * wantsAd and declines; the offer routine waits on them in win, which returns the prize or null.
 * The prize is decided, claimed and credited in the callback given to the ad, before the toy
 * plays, so the show only presents what is already paid. A final card then offers the doubling.
 */
namespace Game;

/// <summary>The offer that lies over the first result of a board: one ad to win, a second one to double.</summary>
public sealed class Gameendadsmanager(Resultpage resultpage) : Component
{
    const string watchEvent = "rv_at_gamend";
    const double secondsToSeeStop = .6;
    const double secondsToFindToy = .3;
    const double secondsToAdmire = 2;

    bool wantsAd;
    bool declines;

    public static string headerOf(Gameresult result, int ownSeat)
    {
        if (result.of(ownSeat) is not { place: { } place } own)
            return "Game Ended";
        if (result.winningTeam is not null)
            return own.isWinner ? "You Won" : "You Lose";
        // Comes before the test for the top two, so that second of two has lost. Without teams and
        // with four placings, 2 reads "You Won", 3 "Game Ended" and 4 "You Lose".
        if (place == result.placings.Count)
            return "You Lose";
        return place <= 2 ? "You Won" : "Game Ended";
    }

    protected override void Created() => resultpage.firstShown += displayAdsVriantsPanel;

    void displayAdsVriantsPanel(Gameresult result, ResultView page)
    {
        if (Chancegame.decideWhichAdsVariantToShowAndPapulateData(Adshandler.instance.remote.gameendAdsVariant) is not { } game)
            return;

        int ownSeat = Socketioplayer.instance!.playerId;
        var view = new GameendofferView();
        view.headerText.say(headerOf(result, ownSeat));
        view.playerImage.showPlayer(state.board.playerAt(ownSeat));
        view.place(game);
        view.watchKey.onTap(() => wantsAd = true);
        view.noThanksKey.onTap(() => declines = true);
        Run(() => offer(game, view));
    }

    async Task offer(Chancegame game, GameendofferView view)
    {
        var panel = new PanelAnimManager<GameendofferView>(this, Level.Room, () => view)
        {
            onDismiss = () => declines |= Nothanks.isUsable(view.noThanksKey),
        };
        // Panel and idle show are both tied to the end of this routine, so the early return on a
        // decline needs no clean-up of its own.
        Routine.AtEnd(panel.close);
        Routine.AtEnd(Run(() => game.idle(this)).Stop);
        panel.open();
        Nothanks.showLater(this, view.noThanksKey);
        if (game is VariantCslider meter)
            view.watchKey.Click += (_, _) => meter.stopSlider();
        if (await win(game, view) is not { } won)
            return;

        // The prize has been credited by earn already; it is held back here until the celebration
        // is over, and released before the card opens.
        var hidden = purse.holdBack(won);
        view.keys.IsVisible = false;
        await Seconds(secondsToFindToy);
        await game.play(this);
        view.celebrate(won);
        Sounds.sounds.playStarSound();
        await Seconds(secondsToAdmire);
        hidden.release();
        await Gameendclaim.cardFor(won, game.purpose, watchEvent, game.paysList, onTaken: panel.hideAtOnce).show(this);
    }

    /// <summary>Null if the player declines. An ad that pays nothing leaves both ways open.</summary>
    async Task<IReadOnlyList<Rewarditem>?> win(Chancegame game, GameendofferView view)
    {
        IReadOnlyList<Rewarditem>? won = null;
        while (won is null)
        {
            await Until(() => wantsAd || declines);
            // Declining wins if both flags are set.
            if (declines)
                return null;

            connection.CallFireBase(watchEvent);
            if (game is VariantCslider)
                await letStopBeSeen(view);
            await Adstep.watch(this, game.purpose, earn, view.watchKey, view.noThanksKey);
            view.watchKey.say(game.action);
            // Reset only after the ad, so that a tap made meanwhile does not start another one.
            wantsAd = false;
        }

        return won;

        void earn()
        {
            won = game.decide();
            Gameendclaim.claimRewardAndFireEvent(won, game.paysList);
            purse.credit(won);
        }
    }

    async Task letStopBeSeen(GameendofferView view)
    {
        // Neither key takes a tap while the stopped meter is in view.
        view.keys.IsEnabled = false;
        await Seconds(secondsToSeeStop);
        view.keys.IsEnabled = true;
    }
}
