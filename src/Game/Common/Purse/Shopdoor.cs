namespace Game;

/// <summary>The tabs of the shop, in their order.</summary>
public enum Shopsection
{
    gems,
    coins,
    boosters,
    video,
    vip,
}

/// <summary>Where on the board the card for what is missing stands: near the gifts, or near the own seat.</summary>
public enum Popuppoint
{
    top,
    bottom,
}

public sealed record Shortage(Shopsection section, Popuppoint point);

/// <param name="comeBack">Opens again what was left for the shop. None if the player only came from another tab.</param>
public sealed record Shopwish(Shopsection section, Action? comeBack);

/// <summary>How everybody reaches the store without knowing it.</summary>
public static class Shopdoor
{
    internal static readonly Signal<Shopwish> sectionWanted = new();
    internal static readonly Signal<Shortage> shortageMet = new();
    internal static readonly Signal specialOfferWanted = new();
    internal static readonly Signal subscriptionWanted = new();

    static Func<bool>? runsPurchase;
    static Func<bool>? isCatalogueAwaited;
    static Func<string, bool>? buys;
    static Func<bool>? hasOffer;

    public static bool awaitsCatalogue => isCatalogueAwaited?.Invoke() ?? true;

    /// <summary>The payment page is open, or the player waits for what was just paid.</summary>
    public static bool isProcessingPurchase => runsPurchase?.Invoke() ?? false;

    /// <summary>A purchase that brings this kind is on its way.</summary>
    public static bool isBuying(string kind) => buys?.Invoke(kind) ?? false;

    public static bool hasSpecialOffer => hasOffer?.Invoke() ?? false;

    /// <summary>In the lobby the shop opens at once. From another scene it opens when the caller has led the player home.</summary>
    /// <inheritdoc cref="Shopwish"/>
    public static void open(Shopsection section, Action? comeBack = null) => sectionWanted.Raise(new(section, comeBack));

    /// <summary>On the board: offers the usual product of gems, coins or video credit.</summary>
    public static void offerMissing(Shopsection section, Popuppoint point) => shortageMet.Raise(new(section, point));

    /// <summary>On the board: shows what is in the special offer.</summary>
    public static void showSpecialOffer() => specialOfferWanted.Raise();

    /// <summary>The page of the device's store on which a subscription is cancelled.</summary>
    public static void showSubscription() => subscriptionWanted.Raise();

    /// <summary>For whatever changes the account. True: not now, and the player has been told why.</summary>
    public static bool refusesDuringPurchase()
    {
        if (isProcessingPurchase)
            Genericbanner.banner.hideNotificationBanner("Purchase In Progress", picture: "card");
        return isProcessingPurchase;
    }

    /// <summary>The store says what runs there and what it has, for as long as it lives.</summary>
    internal static void offer(
        Component owner, Func<bool> isRunning, Func<bool> isAwaited, Func<string, bool> isBuying, Func<bool> hasSpecialOffer)
    {
        hasOffer = hasSpecialOffer;
        buys = isBuying;
        runsPurchase = isRunning;
        isCatalogueAwaited = isAwaited;
        owner.WhenDestroyed(() =>
        {
            runsPurchase = null;
            isCatalogueAwaited = null;
            buys = null;
            hasOffer = null;
        });
    }
}
