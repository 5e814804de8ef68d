namespace Game;

public sealed partial class Multiplayersettings
{
    public Freerewards freeRewards { get; private set; } = new();

    public void listenForFreeRewards()
    {
        Signals.ownProfile.Listen(this, profile => freeRewards.takeProfile(profile));
        Signals.rules.Listen(this, rules => freeRewards.takeRules(rules));
        Signals.claimsInDoubt.Listen(this, () => Run(offerGiftsAgain));
        Signals.everythingCleared.Listen(this, () => freeRewards.emptyPopupLists());
        Signals.identityForgotten.Listen(this, () => freeRewards = new());
        Popups.promise(this, Popup.leveluppanel, () => freeRewards.levelGift);
    }

    /// <summary>What was collected today may not have arrived. Once its popup is over, the next profile says whether it is still due.</summary>
    async Task offerGiftsAgain()
    {
        await Until(() => !anyQueuePanelActive);
        freeRewards.forgetPopupsOfDay();
        requestOwnProfile();
    }
}

/// <summary>What the two snapshots say of the lobby's gifts, and which of their popups the player has seen.</summary>
public sealed partial class Freerewards
{
    /// <summary>The key opens a little late rather than too early.</summary>
    public const int magicPickMargin = 60;

    /// <summary>The day of the gifts below.</summary>
    string day = "";

    bool vipdailyrewardRecieved;

    public List<Dailyrewardsdata> dailyrewards { get; set; } = [];

    public List<Rewarditem> vipdailyrewards { get; set; } = [];

    /// <summary>As the server calls the day of its gifts. It also says when the next one begins. Null where it does neither.</summary>
    public string? giftDay { get; private set; }

    public bool dailyrewardDisplayed { get; set; }

    public bool vipdailyrewardDisplayed { get; set; }

    public Countdown nextMagicPicOpeningTime { get; set; }

    public bool rewardedAddsPanelOpened { get; set; }

    public List<Rewarditem> welcomebackRewardList { get; private set; } = [];

    public void showdailyRewardsIfExist() => queueOnce(Popup.dailyrewardpanel, dailyrewardDisplayed);

    internal void takeProfile(Payload profile)
    {
        giftDay = profile["giftDay"].Text;
        beginDay(giftDay ?? Multiplayersettings.today);
        vipdailyrewards = Rewarditem.listOf(profile["dailyMembershipReward"]);
        vipdailyrewardRecieved |= vipdailyrewards.Count > 0;
        if (profile["dailyMembershipReward"].IsList)
            showVipRewardsIfExist();
        if (!vipdailyrewardRecieved)
        {
            dailyrewards = profile["dailyReward"].ListOf(Dailyrewardsdata.read) ?? [];
            if (profile["dailyReward"].IsList)
                showdailyRewardsIfExist();
        }

        if (profile["stats"]["withDraw"].Flag == true && profile["dailyRewardNuzoCash"].IsList)
            showdailyRewardsIfExist();

        double? wait = profile["timeBasedRewards"]["magicPic"].Number;
        nextMagicPicOpeningTime = wait is null ? default : Countdown.Of(wait.Value + magicPickMargin);
        levelupreward = Rewarditem.listIn(profile["levelUpReward"]) ?? levelupreward;
    }

    internal void takeRules(Payload rules)
    {
        welcomebackRewardList = Rewarditem.listIn(rules["welcomeBackReward"]) ?? welcomebackRewardList;
        LevelUpAdsReward = Rewarditem.listIn(rules["videoRewardAfterLevelUp"]) ?? LevelUpAdsReward;
        levlReawardsListFromServer = rules["levelsReward"].ListOf(RewardsInfo.read) ?? levlReawardsListFromServer;
    }

    internal void forgetPopupsOfDay()
    {
        dailyrewardDisplayed = false;
        vipdailyrewardDisplayed = false;
    }

    /// <summary>The next profile fills them again.</summary>
    internal void emptyPopupLists()
    {
        dailyrewards = [];
        vipdailyrewards = [];
        levelupreward = [];
    }

    /// <summary>
    /// Each popup comes once a day, and the members' gift displaces the day's only on its own day. Offers and videos are new as well, but a
    /// start asks for those by itself.
    /// </summary>
    void beginDay(string next)
    {
        if (next == day)
            return;

        if (day != "")
        {
            connection.requestRules();
            RewardedAdsManager.rewardedAdsManager.askForNextList();
        }

        day = next;
        vipdailyrewardRecieved = false;
        forgetPopupsOfDay();
    }

    static void queueOnce(Popup popup, bool wasDisplayed)
    {
        if (!wasDisplayed && state.board.gamestatus == Ownboard.noBoard)
            state.addPanelToQueue(popup);
    }

    void showVipRewardsIfExist() => queueOnce(Popup.vipdailyrewardpanel, vipdailyrewardDisplayed);
}

/// <summary>One day of the daily reward.</summary>
public sealed record Dailyrewardsdata(Rewarditem reward, bool hasCollected)
{
    public static Dailyrewardsdata? read(Payload day) =>
        Rewarditem.read(day["reward"]) is { } item ? new(item, day["hasCollected"].Flag == true) : null;
}
