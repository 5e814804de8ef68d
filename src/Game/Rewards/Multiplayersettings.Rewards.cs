namespace Game;

// What the two snapshots say of free rewards.
public sealed partial class Multiplayersettings
{
    const int magicPickMargin = 60;

    public List<Dailyrewardsdata> dailyrewards = [];
    public List<Rewarditem> vipdailyrewards = [], levelupreward = [];
    public bool vipdailyrewardRecieved, videadDataRequested;
    public Countdown nextMagicPicOpeningTime;

    public List<Rewarditem> welcomebackRewardList = [], gameToLobbyRewardList = [], rewardedIntertitialReward = [];
    public List<Rewarditem> gameEndAdRewards = [], gameEndAdRewardsMultiple = [], LevelUpAdsReward = [];
    public List<Multiplevideorewardgameend> videorewardsgeneric = [];
    public List<RewardsInfo> levlReawardsListFromServer = [];
    public bool isABTestingEnabled;

    public readonly Adsconfig adsConfig = new();

    public void listenForRewards()
    {
        Signals.ownProfile.Listen(this, takeRewardsOfProfile);
        Signals.rules.Listen(this, takeRewardRules);
        Signals.identityForgotten.Listen(this, forgetRewards);
        Signals.everythingCleared.Listen(this, () =>
        {
            dailyrewards = [];
            vipdailyrewards = [];
            levelupreward = [];
        });
    }

    void takeRewardsOfProfile(Payload profile)
    {
        vipdailyrewards = Rewarditem.listOf(profile["dailyMembershipReward"]);
        vipdailyrewardRecieved |= vipdailyrewards.Count > 0;
        if (profile["dailyMembershipReward"].IsList)
            offerDailyReward(Popup.vipdailyrewardpanel);
        if (!vipdailyrewardRecieved)
        {
            dailyrewards = profile["dailyReward"].ListOf(Dailyrewardsdata.read) ?? [];
            if (profile["dailyReward"].IsList)
                offerDailyReward(Popup.dailyrewardpanel);
        }

        double? wait = profile["timeBasedRewards"]["magicPic"].Number;
        nextMagicPicOpeningTime = wait is null ? default : Countdown.Of(wait.Value + magicPickMargin);
        levelupreward = rewardItems(profile["levelUpReward"]) ?? levelupreward;
        if (!videadDataRequested)
            send("sendVideoReward", lasts: Lasts.signIn);
        videadDataRequested = true;
    }

    void takeRewardRules(Payload rules)
    {
        isABTestingEnabled = rules["isABTestingEnabled"].Flag ?? isABTestingEnabled;
        rewardedIntertitialReward = rewardItems(rules["rewardedInterstitialAdRewards"]["game"]) ?? rewardedIntertitialReward;
        gameToLobbyRewardList = rewardItems(rules["videoRewardGameToLobby"]) ?? gameToLobbyRewardList;
        welcomebackRewardList = rewardItems(rules["welcomeBackReward"]) ?? welcomebackRewardList;
        gameEndAdRewardsMultiple = rewardItems(rules["multipleVideoRewardAfterGameEnd"]) ?? gameEndAdRewardsMultiple;
        gameEndAdRewards = rewardItems(rules["videoRewardAfterGameEnd"]) ?? gameEndAdRewards;
        LevelUpAdsReward = rewardItems(rules["videoRewardAfterLevelUp"]) ?? LevelUpAdsReward;
        levlReawardsListFromServer = rules["levelsReward"].ListOf(RewardsInfo.read) ?? levlReawardsListFromServer;
        videorewardsgeneric =
            rules["multipleVideoRewardAfterGameEndNuzoPoint"].ListOf(Multiplevideorewardgameend.read) ?? videorewardsgeneric;
        adsConfig.fill(rules);
        if (rules["isABTestingEnabled"].Flag == true)
            send("sendABTestingReward", lasts: Lasts.signIn);
    }

    static List<Rewarditem>? rewardItems(Payload list) => list.ListOf(Rewarditem.read);

    void offerDailyReward(Popup popup)
    {
        if (gamestatus != Boardstate.running)
            addPanelToQueue(popup);
    }

    void forgetRewards()
    {
        (levelupreward, levlReawardsListFromServer) = ([], []);
        videadDataRequested = vipdailyrewardRecieved = false;
    }
}

/// <summary>One day of the daily reward.</summary>
public sealed record Dailyrewardsdata(Rewarditem reward, bool hasCollected)
{
    public static Dailyrewardsdata? read(Payload day) =>
        Rewarditem.read(day["reward"]) is { } item ? new(item, day["hasCollected"].Flag == true) : null;
}

/// <summary>What a video pays to one kind of player in one place.</summary>
public sealed record Multiplevideorewardgameend(Rewarditem reward, string userType, string placement, bool isActive)
{
    public static Multiplevideorewardgameend? read(Payload offer) => Rewarditem.read(offer) is { } item
        ? new(item, offer["userType"].Text ?? "", offer["placement"].Text ?? "", offer["isActive"].Flag == true)
        : null;
}

/// <summary>One stop on the road of level rewards. <c>Xps</c> is seconds of XP booster.</summary>
public sealed record RewardsInfo(int LevelNo, int coins, int Gems, int Xps, string? diceID)
{
    public static RewardsInfo? read(Payload stop)
    {
        var items = Rewarditem.listOf(stop["levelUpReward"]);
        int quantityOf(string name) => items.FindLast(item => item.name == name)?.quantity ?? 0;
        string? dice = items.FindLast(item => item.diceId is not null)?.diceId;
        return stop["level"]["number"].Int is { } level
            ? new(level, quantityOf("coins"), quantityOf("diamonds"), quantityOf("xpBoosters"), dice)
            : null;
    }
}
