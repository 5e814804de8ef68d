namespace Game;

/// <summary>
/// The bonus for a first purchase. The server pays it with the purchase; until the player has collected it, the purses show the
/// balance without it. That it is owed lies on the disk from the payment on, so a restart doesn't skip it.
/// </summary>
public sealed class Firstinapp : Component
{
    const string picture = "grand-chest-open";

    public static Firstinapp instance { get; private set; } = null!;

    Routine? openedByHand;
    bool isOwed;
    bool isShown;

    static IReadOnlyList<Rewarditem> bonus => StoreManager.storeManager.firstinappReward;

    static string owedKey => "firstinappowed" + connection.getuserId();

    static bool hasPurchased =>
        state.firstInAppPurchaseStatus || Device.Preferences.GetInt("firstinappstatus" + connection.getuserId()) != 0;

    /// <summary>The balance counts the bonus, and the player has not collected it.</summary>
    bool firstRechargeRewardAddition => isOwed && state.firstInAppPurchaseStatus && bonus.Count > 0;

    internal static void create() => instance = GameLoop.AddForRun(new Firstinapp());

    /// <summary>By the player's wish, so it waits for no popup that is more urgent.</summary>
    public void openByHand(Component lobby)
    {
        if (hasPurchased || openedByHand is { IsRunning: true })
            return;
        state.checkPanelExisInPanelQueueOrNot(Popup.firstinappreward);
        openedByHand = lobby.Run(() => openFirstinappReward(lobby));
    }

    public void notePayment()
    {
        if (!hasPurchased)
            setOwed(true);
    }

    public void joinLobby(Component lobby)
    {
        Popups.offer(lobby, Popup.firstinappreward, () => openFirstinappReward(lobby));
        Popups.holdWhile(lobby, () => openedByHand is { IsRunning: true });
    }

    protected override void Created()
    {
        Signals.ownProfile.Listen(this, _ => isOwed = Device.Preferences.Has(owedKey));
        Signals.identityForgotten.Listen(this, () => isOwed = false);
        Popups.promise(this, Popup.firstinappreward, () => firstRechargeRewardAddition && !isShown ? bonus : []);
    }

    /// <summary>The popup's turn may have been used up by the mere promise, so it is queued until the card itself is shown.</summary>
    protected override void Update(float seconds)
    {
        if (firstRechargeRewardAddition && !isShown && !state.checkPanelExisInPanelQueue(Popup.firstinappreward))
            state.queuePopup(Popup.firstinappreward);
    }

    void setOwed(bool owes)
    {
        isOwed = owes;
        if (owes)
            Device.Preferences.SetInt(owedKey, 1);
        else
            Device.Preferences.Delete(owedKey);
    }

    async Task openFirstinappReward(Component lobby)
    {
        if (!firstRechargeRewardAddition)
        {
            var promise = new Purchaseresult(() => Words.of("First purchase"), picture, bonus);
            await Purchaseresultpanel.showGoods(lobby, promise, Words.of("Buy anything, and all of this comes on top."));
            return;
        }

        isShown = true;
        Routine.AtEnd(() => isShown = false);
        var card = new Rewardcard(Words.of("First purchase"), picture, bonus) { isPaidAlready = true, claim = _ => setOwed(false) };
        card.view.sentence.say("A bonus, with our thanks!");
        await card.show(lobby);
    }
}
