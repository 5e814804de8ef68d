/*
 * Keeps what the server says of free rewards. The player's profile brings daily rewards, the level
 * gift and the magic pick's wait; the rules bring the welcome-back list, the video ladder and the
 * level road. listenForRewards ties both to their signals and must be called before either
 * arrives. Two flags outlast a single profile and are reset only when the identity is forgotten.
 */
namespace Game;

// What the two snapshots say of free rewards.
public sealed partial class Multiplayersettings
{
    /// <summary>
    /// Seconds added to the wait a profile names: 300 becomes a countdown of 360.
    /// </summary>
    const int magicPickMargin = 60;

    public List<Dailyrewardsdata> dailyrewards = [];
    public List<Rewarditem> vipdailyrewards = [], levelupreward = [];
    public bool vipdailyrewardRecieved, videadDataRequested;
    public Countdown nextMagicPicOpeningTime;

    public List<Rewarditem> welcomebackRewardList = [];
    public List<Rewarditem> LevelUpAdsReward = [];
    public List<RewardsInfo> levlReawardsListFromServer = [];

    public void listenForRewards()
    {
        Signals.ownProfile.Listen(this, takeRewardsOfProfile);
        Signals.rules.Listen(this, takeRewardRules);
        Signals.identityForgotten.Listen(this, forgetRewards);
        // Clears only lists that a profile fills; the flags and the rules' lists stay.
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
        // Once a membership reward has been seen, later profiles without one do not undo it, and
        // the ordinary daily reward is no longer read.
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
        // A profile without this list keeps the gift known so far.
        levelupreward = rewardItems(profile["levelUpReward"]) ?? levelupreward;
        // Sent with the first profile only, until forgetRewards clears the flag.
        if (!videadDataRequested)
            send("sendVideoReward", lasts: Lasts.signIn);
        videadDataRequested = true;
    }

    void takeRewardRules(Payload rules)
    {
        // Each list is replaced only if these rules contain it, so partial rules leave the others
        // as they were.
        welcomebackRewardList = rewardItems(rules["welcomeBackReward"]) ?? welcomebackRewardList;
        LevelUpAdsReward = rewardItems(rules["videoRewardAfterLevelUp"]) ?? LevelUpAdsReward;
        levlReawardsListFromServer = rules["levelsReward"].ListOf(RewardsInfo.read) ?? levlReawardsListFromServer;
    }

    static List<Rewarditem>? rewardItems(Payload list) => list.ListOf(Rewarditem.read);

    void offerDailyReward(Popup popup)
    {
        // A profile that arrives while a board is running queues no popup.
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
    /// <summary>
    /// A day without a readable reward gives null; a missing hasCollected counts as not collected.
    /// </summary>
    public static Dailyrewardsdata? read(Payload day) =>
        Rewarditem.read(day["reward"]) is { } item ? new(item, day["hasCollected"].Flag == true) : null;
}

/// <summary>One stop on the road of level rewards. <c>Xps</c> is seconds of XP booster.</summary>
public sealed record RewardsInfo(int LevelNo, int coins, int Gems, int Xps, string? diceID)
{
    public static RewardsInfo? read(Payload stop)
    {
        var items = Rewarditem.listOf(stop["levelUpReward"]);
        // The last entry of a name wins and nothing is summed: coins of 50 and then 80 give 80. A
        // missing kind gives 0.
        int quantityOf(string name) => items.FindLast(item => item.name == name)?.quantity ?? 0;
        string? dice = items.FindLast(item => item.diceId is not null)?.diceId;
        // A stop without a level number has no place on the road and gives null.
        return stop["level"]["number"].Int is { } level
            ? new(level, quantityOf("coins"), quantityOf("diamonds"), quantityOf("xpBoosters"), dice)
            : null;
    }
}
