namespace Game;

// The signed-in player's profile, possessions and running times.
public sealed partial class Multiplayersettings
{
    /// <summary>The flag of a player whose profile names none.</summary>
    public const int usualFlagIndex = 3;

    public readonly Users users = new();

    /// <summary>Other players' profiles that the server has sent, by user id.</summary>
    public readonly Dictionary<string, Users> genericRanksUserInstance = [];

    /// <summary>The own picture's address.</summary>
    public string userImageURLTxt = "";

    /// <summary>The own account at the social network, if the player has signed in with one.</summary>
    public Socialaccount? socialAccount;

    public int myFlagIndex = usualFlagIndex;
    public int currentUploadProfilePictureCost;
    public bool firstInAppPurchaseStatus;
    public List<string> playerPurchasedDices = [], boardsSkins = [];
    public Countdown subscribtionTime, totalvidoCreditsTime, xpBoosterTimeRemaning, imageUpdatePendingTime;

    public Ownpurse ownPurse => field ??= new(users);

    /// <summary>The address of the picture by which the player is shown; null without one.</summary>
    public string? myAvatar => Faces.textPicture(userImageURLTxt) ?? (socialAccount is { dpUrl: not "" } account ? account.dpUrl : null);

    public bool userHaveXpBooster => xpBoosterTimeRemaning.IsRunning;

    /// <summary>No snapshot takes the VIP mark away; the end of its time does.</summary>
    void endExpiredMembership()
    {
        if (subscribtionTime != default && !subscribtionTime.IsRunning)
        {
            subscribtionTime = default;
            users.hasMembership = false;
        }
    }

    void forgetProfile()
    {
        withdrawProfileRequests(_ => true);
        genericRanksUserInstance.Clear();
        socialAccount = null;
        users.hasMembership = false;
        users.nuzoPoints = 0;
        subscribtionTime = default;
        totalvidoCreditsTime = default;
        xpBoosterTimeRemaning = default;
        imageUpdatePendingTime = default;
        userImageURLTxt = "";
        firstInAppPurchaseStatus = false;
    }
}

/// <summary>The player at the service with which they signed in.</summary>
public sealed record Socialaccount(string id, string name, string dpUrl)
{
    public static Socialaccount? read(Payload account, Socialaccount? known) => account.IsObject
        ? new(account["id"].Text ?? known?.id ?? "", account["name"].Name ?? known?.name ?? "", account["dpUrl"].Text ?? known?.dpUrl ?? "")
        : null;
}
