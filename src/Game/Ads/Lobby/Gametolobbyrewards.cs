/*
 * Queues a popup when the component starts and runs it when its turn comes. The taps only set
 * chosen or wantsClose; the loop in showRewardsPanel waits for either, and climb and
 * onAdWatchSuccess do the work for one rung. A ladder's climbed says which rung is next and moves
 * up only after a watched ad. The popup ends when the player closes it or both ladders are full.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The popup after a game, once for each login: two ladders on which each ad pays the next rung.</summary>
public sealed class Gametolobbyrewards : Component
{
    const double secondsToAdmireTop = .6;

    LadderView view = null!;
    Ladder? chosen;
    bool wantsClose;

    protected override void Created() => Popups.offer(this, Popup.gametolobbyreward, showRewardsPanel);

    protected override void Started() => adBacktoLobbyRewardtoQueue();

    static void adBacktoLobbyRewardtoQueue()
    {
        if (state.ads.backtoLobbyAdsPanel || state.ads.gameToLobbyRewardList.Count == 0 || !state.lastGame.BackFromLobby)
            return;

        // Raised on queueing, not on showing, so a later start does not queue it again while the
        // flag holds.
        state.ads.backtoLobbyAdsPanel = true;
        state.queuePopup(Popup.gametolobbyreward);
    }

    async Task showRewardsPanel()
    {
        view = new();
        Ladder[] ladders =
        [
            papulateData(Rewarditem.coins, view.coins, "Coins", "stacks-3"),
            papulateData(Rewarditem.diamonds, view.gems, "Gems", "gems-3"),
        ];
        view.closeButton.onTap(hideRewardsPanel);
        if (!Adshandler.isVipOrPayingUser())
            Nothanks.showLater(this, view.closeButton);
        var panel = new PanelAnimManager<LadderView>(this, Level.Tray, () => view) { onDismiss = hideRewardsPanel };
        Routine.AtEnd(panel.close);
        panel.open();
        connection.CallFireBase("game_to_lobby_rv_panel_displayed");

        do
        {
            // A close wins over a choice made at the same time. After an unpaid ad climbed is
            // unchanged, so the same rung is offered again.
            await Until(() => wantsClose || chosen is not null);
            if (wantsClose)
            {
                connection.CallFireBase("game_to_lobby_rv_panel_closed");
                return;
            }

            await climb(chosen!);
            chosen = null;
        }
        while (ladders.Any(ladder => ladder.climbed < ladder.rungs.Count));
        await Seconds(secondsToAdmireTop);
    }

    /// <summary>
    /// A close tapped before the key is usable is forgotten; once granted, the wish stays.
    /// </summary>
    void hideRewardsPanel() => wantsClose |= Nothanks.isUsable(view.closeButton);

    Ladder papulateData(string kind, RungsView rungsView, string name, string treasure)
    {
        var ladder = new Ladder(kind, [.. state.ads.gameToLobbyRewardList.Where(rung => rung.name == kind)], rungsView);
        rungsView.treasure.Source = Art.Picture(treasure);
        rungsView.adButton.say(name);
        // A tap during a climb is dropped, as chosen stays set until the climb is over.
        rungsView.adButton.onTap(() => chosen ??= ladder);
        rungsView.show(ladder.rungs, climbed: 0);
        return ladder;
    }

    /// <summary>The wallet is the server's to change: the claim asks for the profile.</summary>
    async Task climb(Ladder ladder)
    {
        var rung = ladder.rungs[ladder.climbed];
        long before = purse.balance(ladder.kind);
        connection.CallFireBase($"watch_ads_for_{ladder.kind}_back_to_lobby");
        Control[] keys = [ladder.view.adButton, view.coins, view.gems, view.closeButton];
        if (await Adstep.watch(this, AdName.Gametolobbyrewards, claimRewardOfAd, keys))
            await onAdWatchSuccess(ladder, rung, before);

        void claimRewardOfAd() => state.claim(
            "collectVideoRewardGameToLobby",
            Json.write(new(rung.name, rung.quantity, sendProfile: true), Adrecords.Default.Gameplaytolobbyrewards),
            isCounted: false);
    }

    /// <param name="before">The balance before the ad. The profile that pays the rung may be here already, or not yet.</param>
    async Task onAdWatchSuccess(Ladder ladder, Rewarditem rung, long before)
    {
        ladder.climbed++;
        ladder.view.show(ladder.rungs, ladder.climbed);
        // Climbed has already moved on, so the rung just won is one below it.
        var source = ladder.view.rung(ladder.climbed - 1);
        _ = source.Pop();
        // With 1000 before and a rung of 200, a balance of 1200 or more means the profile has
        // come, and the purse is told to hold the rung back; below that a Heldback is made without
        // asking the purse.
        bool hasArrived = purse.balance(ladder.kind) >= before + rung.quantity;
        var underWay = hasArrived ? purse.holdBack([rung]) : new Heldback([rung]);
        await NextFrame();
        await underWay.flyFrom(source);
    }

    sealed record Ladder(string kind, List<Rewarditem> rungs, RungsView view)
    {
        public int climbed { get; set; }
    }
}
