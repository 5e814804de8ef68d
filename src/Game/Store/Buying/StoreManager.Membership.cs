namespace Game;

// Subscribing. The membership itself comes with the profile, and the shared state counts it down.
public sealed partial class StoreManager
{
    const string subscribeTapKey = "subscriptionclickedTim";
    const double secondsToCelebrate = 10 * 60;

    /// <summary>A server that hears of memberships from the device's store needs this long.</summary>
    const double secondsForServerToLearn = 3;

    const int notFound = 404;

    bool wasMembershipDenied;

    /// <summary>Paid, but the server had no address at which to hear of it.</summary>
    Paidpurchase? untoldMembership;

    /// <summary>A membership runs, and the lobby's last profile, if there was one, did not leave it out.</summary>
    public bool isMember => state.users.hasMembership && !wasMembershipDenied;

    /// <summary>A renewal comes unasked, and is not celebrated.</summary>
    static bool canSeeVipSubscriptionPanel => Storedmoment.secondsSince(subscribeTapKey) <= secondsToCelebrate;

    public void OnRequestSubscription(SubscriptionProducts offered)
    {
        if (inappPurchaseOpened)
            return;
        if (!state.storeRules.sellsMemberships)
        {
            tell("No membership can be bought on this server.");
            return;
        }

        Storedmoment.writeNow(subscribeTapKey);
        purchaser.BuyProductID(offered.bundleID);
        connection.CallFireBase("iAP_Subscription_Pressed", "iAP_Subscription");
    }

    public void OnRequestRestore()
    {
        if (inappPurchaseOpened)
            return;
        Storedmoment.writeNow(subscribeTapKey);
        purchaser.RestorePurchases();
    }

    public void OnSubscriptionSuccess(Paidpurchase purchase, bool isAwaited)
    {
        if (subscriptionProducts.FirstOrDefault(offered => offered.bundleID == purchase.storeId) is not { } paid)
            return;
        connection.CallFireBase("iAP_Subscription_Purchased", "iAP_Subscription_Success");
        deliver(purchase, isAwaited, () => tellServerOfMembership(purchase, paid), () =>
        {
            if (canSeeVipSubscriptionPanel)
                state.addPanelToQueue(Popup.vipsubscription);
        });
    }

    /// <summary>Only a server that knows the local store has this address. With any other the next profile decides.</summary>
    async Task<bool> tellServerOfMembership(Paidpurchase purchase, SubscriptionProducts paid)
    {
        var learning = Countdown.Of(secondsForServerToLearn);
        var answer = await PostProductRequest("/localStore/memberships", purchase, paid.serverID, "Membership");
        if (answer is not { Status: notFound })
            return isAccepted(answer);
        await Until(() => !learning.IsRunning);
        untoldMembership = purchase;
        return true;
    }

    void OnUpdateMemberShip(bool hasMemberShip)
    {
        wasMembershipDenied = !hasMemberShip;
        bool isAnnounced = state.panelsQueue.Exists(entry => entry is { name: Popup.vipsubscription, isDisplayed: false });
        if (isAnnounced && !hasMemberShip)
            failToSubscribe();
        if (isAnnounced && (!hasMemberShip || !canSeeVipSubscriptionPanel))
            state.checkPanelExisInPanelQueueOrNot(Popup.vipsubscription);

        // A profile that comes while the player is still paying says nothing about that payment.
        if (!hasMemberShip && (isAnnounced || !inappPurchaseOpened))
            Device.Preferences.Delete(subscribeTapKey);
    }

    /// <summary>What a server has accepted stays: the profile without it may have been on its way before.</summary>
    void failToSubscribe()
    {
        Genericbanner.banner.hideNotificationBanner("Failed to subscribe", picture: "warning");
        if (untoldMembership is { } payment)
            purchaser.takeBack(payment);
        untoldMembership = null;
    }
}
