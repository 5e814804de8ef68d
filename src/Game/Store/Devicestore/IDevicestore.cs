namespace Game;

/// <summary>Something that the game wants to sell through the device's store.</summary>
public sealed record Storeentry(string storeId, decimal dollars, Func<string> title, string picture)
{
    public bool isSubscription { get; init; }

    public int trialSeconds { get; init; }
}

public sealed record Localprice(decimal amount, string text);

/// <summary>A payment that the store keeps, and delivers again at each start, until the game confirms it.</summary>
public sealed record Paidpurchase(string storeId, string account, string receipt, bool isSubscription);

public enum Purchasefailure
{
    UserCancelled,
    PaymentDeclined,
}

/// <summary>The service that takes the player's money.</summary>
public interface IDevicestore
{
    /// <summary>The id of the player who pays; empty while nobody is signed in. Only that player's purchases are delivered.</summary>
    string account { get; set; }

    void start(IReadOnlyList<Storeentry> entries, IStorelistener listener);

    /// <summary>Null for what is not available.</summary>
    Localprice? priceOf(string storeId);

    /// <summary>Each player has one free trial.</summary>
    bool offersTrial(string storeId);

    /// <summary>Ends with a purchase or a failure.</summary>
    void purchase(string storeId);

    void confirm(Paidpurchase purchase);

    /// <summary>Delivers again what is unconfirmed, and the subscription that runs. False if there is nothing.</summary>
    bool restore();

    /// <summary>Undoes a subscription that has brought the player nothing: it doesn't renew, and its trial isn't used up.</summary>
    void takeBack(Paidpurchase payment);

    /// <summary>The store's own page, on which a subscription is cancelled.</summary>
    void showSubscription();
}

public interface IStorelistener
{
    void OnInitialized();

    void OnInitializeFailed(string reason);

    void ProcessPurchase(Paidpurchase purchase);

    void OnPurchaseFailed(string storeId, Purchasefailure reason);
}
