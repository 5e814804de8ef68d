/*
 * Keeps the switches for the shop's offers and the numbers for its free videos, as last told by
 * the rules. takeStoreRules reads them from the payload and then queues the panel of the season
 * whose theme is on.
 */
namespace Game;

// What the rules say of offers and of the shop's free videos.
public sealed partial class Multiplayersettings
{
    public bool oneTimeOffers, withdrawOffers, specialOffers;

    public int videoRewardInShopRefreshRate;
    public int videoRewardInShopCoinsCount, videoRewardInShopCoinsVideoCount;
    public int videoRewardInShopDiamondsCount, videoRewardInShopDiamondsVideoCount;

    public void takeStoreRules(Payload rules)
    {
        // Each value that the rules leave out keeps what it had before, while a false or 0 that is
        // sent does replace it.
        oneTimeOffers = rules["promotionPanel"]["oneTimeOffer"].Flag ?? oneTimeOffers;
        withdrawOffers = rules["promotionPanel"]["cashWithDraw"].Flag ?? withdrawOffers;
        specialOffers = rules["promotionPanel"]["specialOffer"].Flag ?? specialOffers;
        videoRewardInShopRefreshRate = rules["videoRewardInShopRefreshRate"].Int ?? videoRewardInShopRefreshRate;
        videoRewardInShopCoinsCount = rules["videoRewardInShopCoinsCount"].Int ?? videoRewardInShopCoinsCount;
        videoRewardInShopCoinsVideoCount = rules["videoRewardInShopCoinsVideoCount"].Int ?? videoRewardInShopCoinsVideoCount;
        videoRewardInShopDiamondsCount = rules["videoRewardInShopDiamondsCount"].Int ?? videoRewardInShopDiamondsCount;
        videoRewardInShopDiamondsVideoCount = rules["videoRewardInShopDiamondsVideoCount"].Int ?? videoRewardInShopDiamondsVideoCount;
        // Ramadan goes first: with both themes on, only its panel is queued.
        if (ramadanthemeEnable || eidthemeEnable)
            addPanelToQueue(ramadanthemeEnable ? Popup.ramadanpanel : Popup.eidpanel);
    }
}
