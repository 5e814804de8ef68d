namespace Game;

public sealed partial class Multiplayersettings
{
    public Adrewards ads = new();
}

/// <summary>What the server pays this player for ads round a game.</summary>
public sealed class Adrewards
{
    public bool isABTestingEnabled { get; private set; }

    /// <summary>The card on a running board.</summary>
    public IReadOnlyList<Rewarditem> rewardedIntertitialReward { get; private set; } = [];

    /// <summary>The seconds between two ads of that card.</summary>
    public double adDealyTimeRewardedIntServer { get; private set; }

    /// <summary>The extra rewards of a result, one for each ad.</summary>
    public IReadOnlyList<Rewarditem> gameEndAdRewards { get; private set; } = [];

    /// <summary>The bonuses of a result, one for each currency.</summary>
    public IReadOnlyList<Rewarditem> gameEndAdRewardsMultiple { get; private set; } = [];

    /// <summary>The rungs of the lobby's two ladders.</summary>
    public IReadOnlyList<Rewarditem> gameToLobbyRewardList { get; private set; } = [];

    public IReadOnlyList<Multiplevideorewardgameend> videorewardsgeneric { get; private set; } = [];

    public AbTestingAfterGameEnd abtestrewardsgameend { get; private set; } = new([], [], []);

    /// <summary>The ladder has been offered since the last login.</summary>
    public bool backtoLobbyAdsPanel { get; set; }

    public Rewarditem? previousMysteryReward { get; set; }

    /// <summary>The rows for this kind of player.</summary>
    /// <param name="placement">"gameEnded" or "lobby".</param>
    public List<Rewarditem> getReward(string placement)
    {
        string userType = Withdrawmanager.instance.isLoyal ? "loyal" : "nonLoyal";
        return [.. videorewardsgeneric.Where(row => row.userType == userType && row.placement == placement).Select(row => row.reward)];
    }

    /// <summary>The tables of the games of chance differ for loyal players, so joining or leaving the programme asks again.</summary>
    public void requestAbTestingReward()
    {
        if (isABTestingEnabled)
            new Linerequest("sendABTestingReward", Json.empty, "abTestingRewardSent") { isHarmlessTwice = true }.ask();
    }

    public void takeRules(Payload rules)
    {
        var card = rules["rewardedInterstitialAdRewards"]["game"];
        rewardedIntertitialReward = Rewarditem.listIn(card) ?? rewardedIntertitialReward;
        if (card.Items is [.., var last])
            adDealyTimeRewardedIntServer = last["time"].Number ?? adDealyTimeRewardedIntServer;
        gameToLobbyRewardList = Rewarditem.listIn(rules["videoRewardGameToLobby"]) ?? gameToLobbyRewardList;
        gameEndAdRewardsMultiple = Rewarditem.listIn(rules["multipleVideoRewardAfterGameEnd"]) ?? gameEndAdRewardsMultiple;
        gameEndAdRewards = Rewarditem.listIn(rules["videoRewardAfterGameEnd"]) ?? gameEndAdRewards;
        videorewardsgeneric =
            rules["multipleVideoRewardAfterGameEndNuzoPoint"].ListOf(Multiplevideorewardgameend.read) ?? videorewardsgeneric;
        if (rules["isABTestingEnabled"].Flag is not { } isEnabled)
            return;

        isABTestingEnabled = isEnabled;
        requestAbTestingReward();
    }

    public void onAbTestingRewardSent(Payload answer)
    {
        if (answer.Has("abTestingAfterGameEnd"))
            abtestrewardsgameend = AbTestingAfterGameEnd.read(answer["abTestingAfterGameEnd"]);
    }
}

/// <summary>What a video pays to one kind of player in one place.</summary>
public sealed record Multiplevideorewardgameend(Rewarditem reward, string userType, string placement)
{
    public static Multiplevideorewardgameend? read(Payload offer) => Rewarditem.read(offer) is { } item
        ? new(item, offer["userType"].Text ?? "", offer["placement"].Text ?? "")
        : null;
}

/// <summary>The prizes of the wheel, the meter and the reel.</summary>
public sealed record AbTestingAfterGameEnd(List<Rewarditem> variantA, List<Rewarditem> variantB, List<Rewarditem> variantC)
{
    /// <summary>Three lists, or one for all three.</summary>
    public static AbTestingAfterGameEnd read(Payload tables)
    {
        List<Rewarditem> table(string key) => Rewarditem.listOf(tables.IsObject ? tables[key] : tables);
        return new(table("varientA"), table("varientB"), table("varientC"));
    }
}
