namespace Game;

public sealed partial class Multiplayersettings
{
    public Storerules storeRules = new();

    /// <summary>Seconds between two greetings of Eid. It comes with the theme, before anybody has signed in.</summary>
    public int timeOfEventSpecialOfferPanelDisplay;
}

/// <summary>What the rules say of offers and of the shop's free videos.</summary>
public sealed class Storerules
{
    public bool oneTimeOffers { get; private set; }

    public bool specialOffers { get; private set; }

    /// <summary>The server hears of a membership that this machine's own store has sold. Others would never give it.</summary>
    public bool sellsMemberships { get; private set; }

    public Freevideo coinsVideo { get; } = new(Rewarditem.coins, Ownkeys.coinsWindow, Ownkeys.coinsCount);

    public Freevideo gemsVideo { get; } = new(Rewarditem.diamonds, Ownkeys.gemsWindow, Ownkeys.gemsCount);

    public void takeCounts(Payload videos)
    {
        coinsVideo.takeCount(videos[Rewarditem.coins]);
        gemsVideo.takeCount(videos[Rewarditem.diamonds]);
    }

    public void take(Payload rules)
    {
        oneTimeOffers = rules["promotionPanel"]["oneTimeOffer"].Flag ?? oneTimeOffers;
        specialOffers = rules["promotionPanel"]["specialOffer"].Flag ?? specialOffers;
        sellsMemberships = rules["sellsMemberships"].Flag == true;
        var window = rules["videoRewardInShopRefreshRate"];
        coinsVideo.take(rules["videoRewardInShopCoinsCount"], rules["videoRewardInShopCoinsVideoCount"], window);
        gemsVideo.take(rules["videoRewardInShopDiamondsCount"], rules["videoRewardInShopDiamondsVideoCount"], window);
    }
}
