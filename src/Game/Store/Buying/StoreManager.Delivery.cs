namespace Game;

// The road of a paid purchase: posted until the server has it, and only then confirmed to the device's store.
// Wherever the program ends on this road, the device's store delivers the purchase again, and the server knows the receipt.
public sealed partial class StoreManager
{
    /// <summary>After so long the player is let go, and the purchase travels on alone.</summary>
    const double longestWait = 8;

    const double requestTimeout = 30;
    const int unauthorized = 401;
    const int timedOut = 408;
    const int tooManyRequests = 429;
    const int firstClientFault = 400;
    const int firstServerFault = 500;

    readonly HashSet<Paidpurchase> underWay = [];
    Paidpurchase? awaited;

    /// <summary>The player is paying, or waits for what was just paid.</summary>
    public bool inappPurchaseOpened => purchaser.isProcessingPurchase || isWaitingForGoods;

    public bool isWaitingForGoods => awaited is not null;

    bool isBuying(string kind) => (awaited?.storeId ?? purchaser.purchasingProductId) is { } storeId
        && products.Concat(packages).Any(bundle => bundle.bundleID == storeId && bundle.items.Any(item => item.name == kind));

    static bool isOfThisPlayer(Paidpurchase purchase) => purchase.account == connection.getuserId();

    static bool isAccepted(WebAnswer? answer) => answer is { IsOk: true } or { Status: >= firstClientFault, Text: "Duplicate request" };

    /// <summary>A token that was refused is renewed by the connection meanwhile.</summary>
    static bool isWorthRetry(WebAnswer answer) =>
        !isAccepted(answer) && answer.Status is 0 or unauthorized or timedOut or tooManyRequests or >= firstServerFault;

    /// <param name="post">Says whether the server has the purchase.</param>
    /// <param name="arrived">Runs only for the player who has paid.</param>
    void deliver(Paidpurchase purchase, bool isAwaited, Func<Task<bool>> post, Action arrived) => Run(async () =>
    {
        if (!underWay.Add(purchase))
        {
            if (isAwaited)
                tellThatItIsSafe();
            return;
        }

        Routine.AtEnd(() => underWay.Remove(purchase));
        Routine.AtEnd(() => stopWaitingFor(purchase));
        var notice = isAwaited ? waitFor(purchase) : null;

        bool isBooked = await post();
        notice?.Stop();
        if (isBooked)
            purchaser.OnCompletePurchase(purchase);
        if (!isOfThisPlayer(purchase))
            return;
        if (!isBooked)
        {
            tell("The server has not accepted your purchase. It is kept, and tried again at the next start.");
            return;
        }

        arrived();
        await requestProfileAfterConnectionEstablishedDuringPurchaseComplete();
    });

    Routine waitFor(Paidpurchase purchase)
    {
        awaited = purchase;
        After(longestWait, () => stopWaitingFor(purchase));
        return After(longestWait, tellThatItIsSafe);
    }

    void stopWaitingFor(Paidpurchase purchase)
    {
        if (awaited == purchase)
            awaited = null;
    }

    static void tellThatItIsSafe() => tell("Your purchase is safe. It arrives as soon as the server answers.");

    static void tell(string news) => Genericbanner.banner.hideNotificationBanner(news, Genericbanner.longSeconds, "card");

    /// <summary>The server's last word. Null once another player has signed in: the token would be theirs.</summary>
    async Task<WebAnswer?> PostProductRequest(string path, Paidpurchase purchase, string asset, string assetType)
    {
        string form = $"asset={Uri.EscapeDataString(asset)}&assetType={assetType}&purchaseReceipt={Uri.EscapeDataString(purchase.receipt)}";
        for (int failures = 1; isOfThisPlayer(purchase); failures++)
        {
            var answer = await Device.Web.SendAsync(new(connection.defaultURL + path)
            {
                Body = form,
                ContentType = "application/x-www-form-urlencoded",
                Authorization = "Bearer " + connection.getToken(),
                Seconds = requestTimeout,
            });
            if (!isWorthRetry(answer))
                return answer;
            await Until(() => Checkinternetconnectivity.instance.isInternetActive);
            await Seconds(Retries.pauseAfter(failures));
        }

        return null;
    }

    async Task requestProfileAfterConnectionEstablishedDuringPurchaseComplete()
    {
        state.requestOwnProfile(fields: "");
        await Until(() => !state.awaitsOwnProfile);
    }
}
