/*
 * Puts an ad offer between the Start key and the game. showAdsVariants, hooked into the set-up,
 * picks one of three offers from the remote configuration and from what the player holds, and runs
 * it as the routine kept in offer. Each offer opens its view, takes taps through the shared tapped
 * field, and has watchAd pay the reward. When the offer returns, startGameWithNoAdsIntrest starts
 * the game; when the routine is stopped instead, the set-up remains and no game starts.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The offer between the Start key and the game. What an ad has paid stays the player's, even if this game never starts.</summary>
public sealed class GametypeAdsVarients(Gametypehandler setup) : Component
{
    const string watchEvent = "rewarded_ad_clicked_before_start";
    const double secondsUntilStart = 1;
    const double secondsBetweenCalls = 1;
    const double secondsBetweenAds = 2;

    Routine? offer;

    /// <summary>The key that was tapped last and is not answered yet.</summary>
    Key? tapped;

    static Remoteads remote => Adshandler.instance.remote;

    /// <summary>
    /// Holding only one of the two still counts as false, so a player with a free six is offered
    /// both props again.
    /// </summary>
    static bool hasBothProps => state.userHaveFreeSix && state.userHaveFreeUndo;

    protected override void Created()
    {
        setup.offerBeforeStart = showAdsVariants;
        setup.opened += _ => closeAllVariants();
    }

    protected override void Update(float seconds)
    {
        // Checked on each update, so an offer can't outlive the set-up or stay up once a lobby
        // stage has begun.
        if (!setup.isOpen || Lobby.lobby.stage != Joinstage.none)
            closeAllVariants();
    }

    void closeAllVariants() => offer?.Stop();

    /// <summary>False if the game can start at once: there is no offer, or the player has all that it would give.</summary>
    bool showAdsVariants()
    {
        // Reports players for whom ads are on but the variation is none of the three known ones,
        // such as "app_default".
        if (remote is { isisgamestartadsenabled: true, hasStartOffer: false })
            connection.CallFireBase("variantBase");
        // The guards run from the top: no offer configured, then the variant, provided it still
        // has something to give. A mystery reward that is still set blocks a second box. Null
        // tells the caller to start the game itself.
        Func<Task>? show = remote.gameTypeAdsVaritions switch
        {
            _ when !remote.hasStartOffer => null,
            Remoteads.bothProps when !hasBothProps => offerBothProps,
            Remoteads.eachProp when !hasBothProps => offerEachProp,
            Remoteads.mystery when state.mysteryReward is null => offerMystery,
            _ => null,
        };
        if (show is null)
            return false;

        closeAllVariants();
        offer = Run(() => startGameWithNoAdsIntrest(after: show));
        return true;
    }

    /// <summary>The game starts when the offer is over, whether it was taken or declined.</summary>
    async Task startGameWithNoAdsIntrest(Func<Task> after)
    {
        // Declining returns normally, so the game still starts. Escape stops the routine during
        // this wait, so the next line isn't reached.
        await after();
        setup.startGame();
    }

    async Task offerBothProps()
    {
        var view = openProps(bothAtOnce: true);
        do
        {
            // An ad that did not pay leads back here with the view still open, so the player can
            // try again or decline.
            if (await nextTap() == view.noThanksKey)
                return;
        }
        while (!await watchAd(AdName.GametypevariantA, "variantA_ad_cliked", earn, view.watchKey, view.noThanksKey));

        Genericbanner.banner.hideNotificationBanner("6 On first roll and free uno acquired!", picture: "die-hero");
        await onWatchAdsSuccessOnGametypeVariants(view);

        static void earn()
        {
            state.userHaveFreeSix = true;
            state.userHaveFreeUndo = true;
        }
    }

    async Task offerEachProp()
    {
        var view = openProps(bothAtOnce: false);
        // The animation loops without end, so it is tied to the end of this offer's routine.
        Routine.AtEnd(Run(() => startAdsVariantBButtonsAnimation(view)).Stop);
        while (!hasBothProps)
        {
            var key = await nextTap();
            if (key == view.noThanksKey)
                return;

            // The single watch key is hidden in this mode, so a tap that is neither No thanks nor
            // six means undo.
            bool isSix = key == view.sixKey;
            var prop = new Rewarditem(isSix ? Rewarditem.freeSix : Rewarditem.freeUndo, 1);
            string tapEvent = isSix ? "variantB_ad_cliked1" : "variantB_ad_cliked2";
            if (await watchAd(AdName.GametypevariantB, tapEvent, () => purse.credit(prop), key, view.eachKey, view.noThanksKey))
            {
                Genericbanner.banner.hideNotificationBanner(isSix ? "Free Six Acquired!" : "Free Undo Acquired!", picture: "die-hero");
                // The pause disables the keys' container, while showHeld disables the key of a
                // held prop. Lifting the pause after two seconds therefore does not re-enable that
                // key.
                view.eachKey.IsEnabled = false;
                After(secondsBetweenAds, () => view.eachKey.IsEnabled = true);
            }

            view.showHeld();
        }

        await onWatchAdsSuccessOnGametypeVariants(view);
    }

    async Task offerMystery()
    {
        var view = new MysteryboxView();
        open(view, view.noThanksKey, view.watchKey, view.collectKey);
        Run(() => this.popInTurn(view.chances.Children));
        do
        {
            if (await nextTap() == view.noThanksKey)
                return;
        }
        while (!await watchAd(AdName.GametypevariantC, "variantC_ad_cliked", Mysterybox.open, view.watchKey, view.noThanksKey));

        Genericbanner.banner.hideNotificationBanner("Mystery Box Acquired!", picture: "gift");
        // Mysterybox.open, handed to watchAd above, drew the reward and stored it here.
        await view.showMysteryBoxReward(this, state.ads.previousMysteryReward!);
        await Until(() => tapped == view.collectKey);
    }

    PropsofferView openProps(bool bothAtOnce)
    {
        var view = new PropsofferView();
        view.offer(bothAtOnce);
        open(view, view.noThanksKey, view.watchKey, view.sixKey, view.undoKey);
        Run(() => this.popInTurn(view.props.Children));
        return view;
    }

    /// <summary>Escape leads back to the set-up. The view leaves with the calling routine.</summary>
    void open(Control view, Key noThanks, params Key[] keys)
    {
        // Drops a tap left over from an earlier offer, which would otherwise answer this one at
        // once.
        tapped = null;
        foreach (var key in keys.Append(noThanks))
            key.onTap(() => tapped = key);
        var panel = new PanelAnimManager<Control>(this, Level.Tray, () => view) { onDismiss = closeAllVariants };
        Routine.AtEnd(panel.close);
        panel.open();
        Nothanks.showLater(this, noThanks);
    }

    async Task<Key> nextTap()
    {
        await Until(() => tapped is not null);
        var key = tapped!;
        // Cleared so that one tap gives one answer. Of two taps before the wait ends, the later
        // one counts.
        tapped = null;
        return key;
    }

    Task<bool> watchAd(AdName purpose, string tapEvent, Action earn, params Control[] keys)
    {
        // Both events are sent at the tap, before the outcome of the ad is known, so they count
        // attempts and not rewards.
        connection.CallFireBase(tapEvent);
        connection.CallFireBase(watchEvent);
        return Adstep.watch(this, purpose, earn, keys);
    }

    async Task onWatchAdsSuccessOnGametypeVariants(PropsofferView view)
    {
        view.IsHitTestVisible = false;
        Sounds.sounds.playStarSound();
        _ = view.props.Pop();
        await Seconds(secondsUntilStart);
        // The game is not started until the connection is authenticated, however long that takes.
        await Until(() => connection.isAuthenticated);
    }

    async Task startAdsVariantBButtonsAnimation(PropsofferView view)
    {
        for (bool isSix = true; ; isSix = !isSix)
        {
            await Seconds(secondsBetweenCalls);
            // A disabled key loses its turn but the turns go on: with the six already held, undo
            // swells every two seconds.
            if (!GameLoop.IsUnattended && (isSix ? view.sixKey : view.undoKey) is { IsEffectivelyEnabled: true } key)
                _ = key.Swell();
        }
    }
}
