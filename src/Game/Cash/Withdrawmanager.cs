namespace Game;

/// <summary>The client's copy of the cash programme. It outlives the restart for a maintenance; a new identity gets a new one.</summary>
public sealed class Withdrawmanager
{
    public const int noCountry = -1;

    /// <summary>The rules only ever switch it on.</summary>
    public WithdrawState _withdrawstate;

    public LoyalityProgram _loyalityState;

    /// <summary>The player has been in the programme at some time.</summary>
    public bool nuzoProgramJoined;

    public long totalCostToJoinWithdrawPrograme;
    public int totalPlayTimeRequiredForNp;

    /// <summary>The points that a loyal player loses by leaving a public game, and a private one.</summary>
    public int losingNP, losingNPPrivate;

    public List<Nuzocashdailyreward> nuzocashdailyrewards = [];

    /// <summary>The rules have not said yet whether the player may be invited.</summary>
    public bool waitForPromotionPanel = true;

    public bool withdrawOffers;

    /// <summary>The server has accepted a purchase for which the player chose to leave, and has not answered the leaving yet.</summary>
    public bool isLoyalAndPurchasing;

    /// <summary>What was bought, and is out of the balance while the player is in the programme.</summary>
    public long freezCoins, freezDiamonds;

    /// <summary>The balances without what was bought.</summary>
    public long currentuserCoins, currentuserDiamonds;

    public long earningThisWeek;
    public string totalEarning = "";
    public int withdrawlCountryId = noCountry;

    /// <summary>Empty while no account is connected.</summary>
    public string userAccountTitleOrBank = "";

    public string userEmailForVerification = "";
    public bool isEmailVerified;
    public string s3urlforAboutNuzoCashProgram = "", aboutNuzoCashProgramChangeTime = "";
    public List<string> paymentMethods = [];
    public List<CountriesForWithDrawls> withdrawlsCountries = [];
    public List<WithdrawlPackages> withdrawlPackages = [];
    public List<Dynamicform> dynamicformList = [];

    /// <summary>None until the server has told.</summary>
    public List<Transactionhistory>? transactionhistoryList;

    public enum WithdrawState
    {
        WithdrawDisabled,
        WithdrawEnabled,
    }

    public enum LoyalityProgram
    {
        NotLoyal,
        Loyal,
    }

    public static Withdrawmanager instance { get; private set; } = new();

    public bool isWithdrawEnabled
    {
        get => _withdrawstate == WithdrawState.WithdrawEnabled;
        set => _withdrawstate = value ? WithdrawState.WithdrawEnabled : WithdrawState.WithdrawDisabled;
    }

    /// <summary>The player is in the programme.</summary>
    public bool isLoyal
    {
        get => _loyalityState == LoyalityProgram.Loyal;
        set => _loyalityState = value ? LoyalityProgram.Loyal : LoyalityProgram.NotLoyal;
    }

    public static string getNPInKM(float amount) => Matchmaking.getBetAmuntInKM(amount);

    internal static void renew() => instance = new();

    internal void takeRules(Payload rules)
    {
        waitForPromotionPanel &= !rules.Has("promotionPanel");
        withdrawOffers = rules["promotionPanel"]["cashWithDraw"].Flag ?? withdrawOffers;
        if (!rules.Has("cashWithDraw"))
            return;
        isWithdrawEnabled |= rules["cashWithDraw"].Flag == true;
        totalCostToJoinWithdrawPrograme = Math.Max(0, rules["cashWithDrawMembershipCost"].Long ?? totalCostToJoinWithdrawPrograme);
        losingNP = rules["gameLeaveNuzoPoints"].Int ?? losingNP;
        losingNPPrivate = rules["gameLeaveNuzoPointsPrivate"].Int ?? losingNPPrivate;
        totalPlayTimeRequiredForNp = rules["gameLeaveTimeNuzo"].Int ?? totalPlayTimeRequiredForNp;
    }

    internal void takeLoyalty(Payload stats)
    {
        isLoyal = stats["withDraw"].Flag ?? isLoyal;
        nuzoProgramJoined = stats["nuzoProgramJoined"].Flag ?? nuzoProgramJoined;
    }

    internal void takeProfile(Payload profile)
    {
        takeLoyalty(profile["stats"]);
        if (profile["stats"]["withDraw"].Flag == true)
            nuzocashdailyrewards = profile["dailyRewardNuzoCash"].ListOf(Nuzocashdailyreward.read) ?? nuzocashdailyrewards;
    }

    internal void takeFrozen(Payload answer)
    {
        freezCoins = answer["purchasedCoins"].Long ?? freezCoins;
        freezDiamonds = answer["purchasedDiamonds"].Long ?? freezDiamonds;
    }

    internal void takeBalances(Payload answer)
    {
        takeFrozen(answer);
        currentuserCoins = answer["coins"].Long ?? currentuserCoins;
        currentuserDiamonds = answer["diamonds"].Long ?? currentuserDiamonds;
    }

    internal void takeEarnings(Payload answer)
    {
        purse.takePointsFromServer(answer);
        earningThisWeek = answer["weeklyNuzoPoints"].Long ?? earningThisWeek;
        totalEarning = answer["totalWithDraw"].OnlyText ?? "";
    }

    internal void takeDashboard(Payload answer)
    {
        takeEarnings(answer);
        takeBalances(answer);
        withdrawlCountryId = answer["countryId"].Int ?? withdrawlCountryId;
        userAccountTitleOrBank = answer["bankName"].OnlyText ?? userAccountTitleOrBank;
        if (answer["email"].OnlyText is { } email)
        {
            userEmailForVerification = email;
            isEmailVerified = answer["isVerified"].Flag == true;
        }

        s3urlforAboutNuzoCashProgram = answer["aboutNuzoCashProgramS3Url"].OnlyText ?? s3urlforAboutNuzoCashProgram;
        aboutNuzoCashProgramChangeTime = answer["aboutNuzoCashProgramChangeTime"].Text ?? aboutNuzoCashProgramChangeTime;
        if (!answer["paymentMethods"].IsList)
            Log.Note("payment method is null");
        paymentMethods = answer["paymentMethods"].Texts ?? [];
        withdrawlsCountries = answer["countries"].ListOf(CountriesForWithDrawls.read) ?? withdrawlsCountries;
        dynamicformList = answer["dynamicFields"].ListOf(Dynamicform.read) ?? dynamicformList;
    }
}
