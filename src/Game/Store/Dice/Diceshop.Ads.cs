namespace Game;

/// <summary>How far the player has come in unlocking one dice by ads.</summary>
public sealed record Diceadsdata(string diceId, int adsCount, int requiredAdsCount, bool showAdButton)
{
    /// <summary>Null for an entry that lacks something.</summary>
    public static Diceadsdata? read(Payload entry) =>
        entry["assetId"].Text is { } id && entry["adsCount"].Int is { } watched && entry["requiredAdsCount"].Int is { } required
            ? new(id, watched, required, entry["showAdButton"].Flag == true)
            : null;
}

// Unlocking a dice by ads. The server counts them.
public sealed partial class Diceshop
{
    const double secondsBeforeUnlock = 1;

    /// <summary>Replaced whole on each change.</summary>
    List<Diceadsdata> diceadsdetails = [];

    /// <summary>Null for a dice that no ads unlock.</summary>
    Diceadsdata? adsOf(Dices dice) => diceadsdetails.Find(entry => entry.diceId == dice.id && entry.showAdButton);

    void requestDiceDataForAds()
    {
        if (diceadsdetails.Count == 0)
            askForCounts();
    }

    /// <summary>The count of an ad may have been lost with the line.</summary>
    void askAgainForDiceData()
    {
        if (diceadsdetails.Count > 0 || Main.main_?.tab == Tab.dice)
            askForCounts();
    }

    static void askForCounts() =>
        new Linerequest("dicesAdsDetail", Json.empty, "dicesAdsDetailSent", "dicesAdsDetailErr") { isHarmlessTwice = true }.ask();

    void onDicesAdsDetailSent(Payload answer) => diceadsdetails = answer["userWatchAdHistory"].ListOf(Diceadsdata.read) ?? diceadsdetails;

    async Task watchingAdForDiceUnlock()
    {
        if (inPreview is not { } dice)
            return;
        connection.CallFireBase("Rv_" + dice.imageName);
        Key[] keys = [preview.watchKey, preview.PurchaseDiceButton];
        if (await Adstep.watch(this, AdName.Watchadfordiceunlock, () => sendServerAdWatchStatus(dice), keys))
            Genericbanner.banner.hideNotificationBanner("Ads Watched Successfully!", picture: "ticket");
    }

    /// <summary>If its answer is lost, the list has the count, and the profile a dice that it has unlocked.</summary>
    static void sendServerAdWatchStatus(Dices dice)
    {
        string json = Json.write(new WatchAdsForAsset(dice.id, "Dice"), Storerecords.Default.WatchAdsForAsset);
        new Linerequest("watchAdsForAsset", json, "watchAdsForAssetSent")
        {
            lasts = Lasts.delivery,
            onEnd = ended =>
            {
                if (ended.answer is not null)
                    return;
                askForCounts();
                state.requestOwnProfile();
            },
        }.ask();
    }

    void onWatchAdsForAssetSent(Payload answer)
    {
        if (Diceadsdata.read(answer) is not { } news || !diceadsdetails.Exists(entry => entry.diceId == news.diceId))
            return;
        diceadsdetails = diceadsdetails.ConvertAll(entry =>
            entry.diceId == news.diceId ? news with { showAdButton = entry.showAdButton } : entry);
        if (news.adsCount == news.requiredAdsCount)
            Run(() => unlockDiceAfterAds(news.diceId));
    }

    /// <summary>The answer may come while the ad is still on the screen.</summary>
    async Task unlockDiceAfterAds(string diceId)
    {
        await Until(() => !Adstep.isOnScreen);
        await Seconds(secondsBeforeUnlock);
        if (state.playerPurchasedDices.Contains(diceId))
            return;
        var won = new Rewarditem(Rewarditem.dice, 1, diceId);
        purse.credit(won);
        Sounds.sounds.playStarSound();
        Genericbanner.banner.hideNotificationBanner(Words.of("{0} unlocked", won.text), picture: "unlocked");
        if (inPreview?.id == diceId)
            roll();
    }
}
