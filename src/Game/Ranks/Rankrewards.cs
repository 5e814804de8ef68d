/*
 * Registers two popups with Popups when it is created and runs the same loop for both. showEach
 * takes the first waiting reward, has ShowRankReward or showRamdanRanksRewardedAded build its
 * card, waits for the card to finish and pauses before looking again. The cards differ in their
 * wording and in the type they pass to Wonranks.claim.
 */
namespace Game;

/// <summary>The two popups in which rewards for places are claimed, one after the other.</summary>
public sealed class Rankrewards : Component
{
    const double secondsBetweenRewards = .5;

    /// <summary>
    /// Indexed by place minus one, so the order of the sentences matters.
    /// </summary>
    static readonly string[] seasonPlaces =
    [
        "Reward For 1st Position Have Been Added",
        "Reward For 2nd Position Have Been Added",
        "Reward For 3rd Position Have Been Added",
        "Reward For 4th Position Have Been Added",
        "Reward For 5th Position Have Been Added",
    ];

    protected override void Created()
    {
        // The list is looked up when the popup runs, not when it is offered, so a RankingManager
        // replaced in between is not shown by mistake.
        Popups.offer(this, Popup.ranksreward, () => showEach(state.ranks.rankRewardList, ShowRankReward));
        Popups.offer(this, Popup.ramadanranksrewarddisplayed, () =>
            showEach(state.ranks.ramdanranksRewardtobeClaim, showRamdanRanksRewardedAded));
    }

    static Rewardcard ShowRankReward(Wonranks waiting, Wonrank won)
    {
        // Only "xp" means the experts; any other type gets the billionaire's title and picture,
        // the same split that onUserGlobalRanksSent makes for the player's own amounts.
        bool isExpert = won.type == "xp";
        var card = new Rewardcard(Words.of(isExpert ? "Global Expert" : "Billionaire"), isExpert ? "cup" : "pot", won.reward)
        {
            claim = _ => waiting.claim(won, won.type),
            prizeOf = item => worded(item, item.name switch
            {
                Rewarditem.coins => Words.of("{0} Coins", Matchmaking.getRankAmountInKM(item.quantity)),
                Rewarditem.diamonds => Words.of("{0} Gems", Matchmaking.getRankAmountInKM(item.quantity)),
                _ => item.text,
            }),
        };
        card.view.shareKey.IsVisible = true;
        card.view.shareKey.onTap(() => SocialSharing.shareGameScreenShootRanks(card.view.shareKey, card.view.collectKey));
        card.view.sentence.FontSize = 32;
        card.view.sentence.LineHeight = 44;
        card.view.sentence.say("Rank {0}", won.position);
        return card;
    }

    static Rewardcard showRamdanRanksRewardedAded(Wonranks waiting, Wonrank won)
    {
        // Every type but the daily one is treated as monthly, in the header here and again in the
        // claim below, so the two have to change together.
        bool isDaily = won.type == Season.daily;
        string header = isDaily ? "Ramadan Ranks Daily Reward" : "Ramadan Ranks Monthly Reward";
        var card = new Rewardcard(Words.of(header), "crescent", won.reward)
        {
            claim = _ => waiting.claim(won, isDaily ? Season.daily : Season.monthly),
            prizeOf = item =>
                worded(item, item.name == Rewarditem.nuzoPoints ? state.season.pointsWithCash(item.quantity, won) : item.text),
        };
        // Place 1 reads index 0. Place 6 reads index 5, past the end, and place 0 reads -1; both
        // give null, and the card keeps the sentence it was built with.
        if (seasonPlaces.ElementAtOrDefault(won.position - 1) is { } sentence)
            card.view.sentence.say(sentence);
        return card;
    }

    /// <summary>
    /// An item that has no prize form stays null; otherwise only the text of its prize is replaced.
    /// </summary>
    static Prize? worded(Rewarditem item, string text) => item.asPrize() is { } prize ? prize with { Text = text } : null;

    async Task showEach(Wonranks waiting, Func<Wonranks, Wonrank, Rewardcard> cardOf)
    {
        // The first entry is read afresh on each round: a reward that arrives while a card is open
        // gets its turn, and one that is still first after its card is shown again. The loop ends
        // when nothing is waiting.
        while (waiting.first is { } won)
        {
            await cardOf(waiting, won).show(this);
            await Seconds(secondsBetweenRewards);
        }
    }
}
