/*
 * Fills the offers of the result page with up to four keys, built when the page is first shown
 * from the rewards that state.ads lists. Every key goes through add, whose shared isBusy lets one
 * flow run at a time. A flow watches an ad through Adstep, pays in the callback given to it, and
 * afterwards updates the key and shows a claim card. Meanwhile playBoosters lights the keys in
 * turn.
 */
using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>The ad keys of a result page: a bonus of each currency, once a game and with a double, and the extra rewards.</summary>
public sealed class Resultbonuses(Resultpage resultpage) : Component
{
    const double secondsLit = .5;
    const double secondsBetweenLights = .5;

    readonly UniformGrid row = new() { Rows = 1, ColumnSpacing = 10 };
    readonly Queue<Rewarditem> extraRewards = [];
    bool isBusy;

    protected override void Created() => resultpage.firstShown += (_, page) =>
    {
        addBonus(Rewarditem.diamonds, "Bonus gems", Tone.Violet);
        addBonus(Rewarditem.coins, "Bonus coins", Tone.Rose);
        if (Nuzopointsgameend.checkNPFeatureEnable())
            addBonus(Rewarditem.nuzoPoints, "Bonus points", Tone.Blue);
        addExtraReward();
        // With no key there is no row to show, and playBoosters could not take its remainder by a
        // count of zero.
        if (row.Children.Count == 0)
            return;

        page.offers.Child = row;
        page.offers.IsVisible = true;
        Run(playBoosters);
    };

    void addBonus(string kind, string name, Tone tone)
    {
        if (state.ads.gameEndAdRewardsMultiple.FirstOrDefault(item => item.name == kind) is not { } item)
            return;

        var key = new AdkeyView(name, item.kind!.picture, "+" + item.text, tone);
        add(key, () => getBonus(key, item));
    }

    void addExtraReward()
    {
        // This list alone has another word for gems.
        var rows = state.ads.gameEndAdRewards.Where(item => item.kind is not null || item.name == "gems");
        foreach (var item in rows)
            extraRewards.Enqueue(item);
        if (extraRewards.Count == 0)
            return;

        var key = new AdkeyView("Extra reward", "gift", $"×{extraRewards.Count}", Tone.Teal);
        add(key, () => RequestExtraGameReward(key));
    }

    void add(AdkeyView key, Func<Task> steps)
    {
        row.Children.Add(key);
        key.key.onTap(() => Run(async () =>
        {
            if (isBusy)
                return;

            isBusy = true;
            // The reset is set up before the steps start, since they return early when the ad step
            // answers false.
            Routine.AtEnd(() => isBusy = false);
            await steps();
        }));
    }

    async Task getBonus(AdkeyView key, Rewarditem item)
    {
        var bonus = Bonus.of(item);
        connection.CallFireBase(bonus.tapEvent);
        if (!await Adstep.watch(this, bonus.purpose, () => informServerAboutBonusGemsAndCoins(item), key.key, row))
            return;

        key.showTaken();
        logIfAny(bonus.watchedEvent);
        await Gameendclaim.cardFor([item], bonus.purpose, bonus.doubleEvent, onTaken: () => logIfAny(bonus.claimEvent)).show(this);
    }

    async Task RequestExtraGameReward(AdkeyView key)
    {
        // The reward is only peeked at here and leaves the queue after a watch that succeeded, so
        // a skipped ad finds the same one next time.
        if (!extraRewards.TryPeek(out var next))
        {
            Uicontroller.cannotdisableAutoPanel("Ad Not Available");
            return;
        }

        // Only the purse and the card get the renamed copy; the claim sends next under the name
        // its list gave it.
        var item = next.name == "gems" ? next with { name = Rewarditem.diamonds } : next;
        connection.CallFireBase("extra_coins_ad_game_complete");
        if (!await Adstep.watch(this, AdName.DoubleGameReward, DoubleGameRewardSuccess, key.key, row))
            return;

        extraRewards.Dequeue();
        key.amount.Text = $"×{extraRewards.Count}";
        // Night marks an empty queue: playBoosters passes such a key by, and a further tap ends at
        // the message above.
        key.key.Tone = extraRewards.Count > 0 ? key.key.Tone : Tone.Night;
        await Gameendclaim.cardFor([item], doubling: null).show(this);

        void DoubleGameRewardSuccess()
        {
            Gameendclaim.claimRewardAndFireEvent([next]);
            purse.credit(item);
        }
    }

    static void informServerAboutBonusGemsAndCoins(Rewarditem item)
    {
        Gameendclaim.claimRewardAndFireEvent([item]);
        purse.credit(item);
    }

    static void logIfAny(string? name)
    {
        if (name is not null)
            connection.CallFireBase(name);
    }

    /// <summary>The keys call for attention one after the other, while they can be seen and have something to give.</summary>
    async Task playBoosters()
    {
        for (int turn = 1; ; turn++)
        {
            await Seconds(secondsBetweenLights);
            // The turn starts at 1, so three keys light in the order 1, 2, 0, 1; a single key is
            // always 0.
            var key = (AdkeyView)row.Children[turn % row.Children.Count];
            if (key.key is { IsEffectivelyEnabled: true, Tone: not Tone.Night } && resultpage.isOnTop)
                await key.light(this, secondsLit);
            else
                await Seconds(secondsLit);
        }
    }

    /// <summary>A currency's ad, and the analytics events on its way.</summary>
    sealed record Bonus(AdName purpose, string tapEvent, string doubleEvent, string? claimEvent = null, string? watchedEvent = null)
    {
        /// <summary>
        /// Any name but diamonds and coins is taken for points. A quantity of 50 gives
        /// NP_qty_50_gameend_RV once watched; with claimEvent left null, logIfAny then sends
        /// nothing at the claim.
        /// </summary>
        public static Bonus of(Rewarditem item) => item.name switch
        {
            Rewarditem.diamonds => new(AdName.BonusGems, "offer_2_gems_gamend", "offer_2_ad_gamend_double", "offer_2_ad_gamend_claim"),
            Rewarditem.coins => new(AdName.BonusCoins, "offer_3_coins_gamend", "offer_1_ad_gamend_double", "offer_1_ad_gamend_claim"),
            _ => new(
                AdName.BonusNP,
                "offer_1_np_gamend",
                $"NP_qty_{item.quantity}_gameend_RV_double",
                watchedEvent: $"NP_qty_{item.quantity}_gameend_RV"),
        };
    }
}
