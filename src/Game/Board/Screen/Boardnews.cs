namespace Game;

/// <summary>What the server tells a player at a board about the own account.</summary>
public sealed class Boardnews(Uicontroller screen) : Component
{
    bool knowsWallet = connection.isLobbyLoaded;
    int xpsAtStart = state.users.xps;
    Routine? askingAgain;

    /// <summary>A profile has put the server's figures in place of those that the board had added up.</summary>
    public event Action? walletTaken;

    /// <summary>Since this board was opened.</summary>
    public int xpsEarned => state.users.xps - xpsAtStart;

    /// <summary>
    /// Without its acknowledgement nobody knows whether a gift was charged, and so thrown: the server's wallet decides, also if the player has
    /// left the table by then.
    /// </summary>
    public void confirmPayment(EventEmiter sent, Giftkind gift) => state.Run(async () =>
    {
        string currency = gift.costsGems ? Rewarditem.diamonds : Rewarditem.coins;
        long unpaid = purse.balance(currency) + gift.price;
        await state.Until(() => !state.eventqueue.Contains(sent));
        await state.Until(
            () => sent.isAcknowledged || sent.sending is not { } sending || !connection.isOnLine(sending), state.ackTimeFromServer);
        if (sent.isAcknowledged)
            return;
        knowsWallet = false;
        state.requestOwnProfile();
        await state.Until(() => !state.awaitsOwnProfile);
        if (purse.balance(currency) == unpaid)
            Uicontroller.cannotdisableAutoPanel(Words.of("Your gift was not delivered"));
    });

    protected override void Created() => EventListner.eventListner.listen(this,
    [
        ("profileSent", onProfileSent, Guards.join | Guards.heard | Guards.anyBoard),
        ("ramadanRankStarsUpdated", onRamadanRankStarsUpdated, Guards.anyBoard),
    ]);

    /// <summary>
    /// A rejoin waits only so long for the profile. Without it the player would have no coins and no gems. And one that came after a
    /// lost line, before the board, may have counted a box that was paid at the start.
    /// </summary>
    protected override void Started()
    {
        if (!knowsWallet || (state.board.rejoinedBoard is not null && state.mysteryReward is not null))
            state.requestOwnProfile();
    }

    void askAgainWhen(Func<bool> isTime) => askingAgain = Run(async () =>
    {
        await Until(isTime);
        state.requestOwnProfile();
    });

    void onProfileSent(Payload profile)
    {
        if (!Fetchprofile.isOwn(profile) || !state.isNewProfile())
            return;
        askingAgain?.Stop();

        // A profile that a pause drops may hold a purchase, which no board state makes up for.
        if (state.board.isPaused)
        {
            askAgainWhen(() => !state.board.isPaused);
            return;
        }

        takeProfile(profile);
    }

    void takeProfile(Payload profile)
    {
        state.users.fillRecord(profile);
        Reward.takePurchaseStatus(profile);
        if (profile.Has("timeBasedAssets"))
            Reward.takeTimes(profile["timeBasedAssets"], profile["timeBasedRewards"]);
        if (profile.Has("assets"))
            takeWallet(profile["assets"]);
        state.users.hasMembership |= profile["timeBasedAssets"].Has("Membership");
        state.takeFriendsOfProfile(profile);
    }

    void takeWallet(Payload assets)
    {
        int earned = xpsEarned;
        purse.takeFromServer(assets);
        if (!knowsWallet)
            xpsAtStart = state.users.xps - earned;
        knowsWallet = true;
        walletTaken?.Invoke();
    }

    void onRamadanRankStarsUpdated(Payload news)
    {
        int stars = news.NeedInt("quantity");
        if (state.season.enableFreedomRanks)
            screen.enableFreeMilesPanel(Words.of("{0} Ratings earned", stars));
        else
            Uicontroller.cannotdisableAutoPanel(stars > 1 ? Words.of("{0} stars earned", stars) : Words.of("{0} star earned", stars));
    }
}
