namespace Game;

/// <summary>One row of the day's videos.</summary>
public sealed record DailyAdsdata(Rewarditem reward, bool hasWatched)
{
    /// <summary>A row without a name keeps its place: the server pays by counting.</summary>
    public static DailyAdsdata read(Payload row) => new(Rewarditem.read(row["reward"]) ?? new("", 0), row["hasWatched"].Flag == true);
}

/// <summary>The day's videos: their list, the collect of a watched one, and the wait for the next list. It outlives scenes.</summary>
public sealed class RewardedAdsManager : Component
{
    const double secondsBetweenCollects = 3;
    const int waitMargin = 60;

    bool wasLoyal;
    bool startAdsCounter;

    Countdown updateAdsTimer;
    Linerequest? request;
    Routine? collecting;

    public static RewardedAdsManager rewardedAdsManager { get; private set; } = null!;

    /// <summary>The server has paid for a video, and the balance counts it.</summary>
    public Signal<Rewarditem> paid { get; } = new();

    /// <summary>Replaced whole at each change.</summary>
    public IReadOnlyList<DailyAdsdata> dailyadsdata { get; private set; } = [];

    public bool userhaveVideoADsData { get; private set; }

    /// <summary>The row whose video was watched and is not paid yet.</summary>
    public int? clickedAdIndex { get; private set; }

    public int videosLeft { get; private set; }

    public string timeRemaning =>
        startAdsCounter ? Durations.inShort(updateAdsTimer.WholeSecondsLeft)
        : request is { isOpen: true } ? "…"
        : Words.of("No Free Reward Available");

    internal static void create() => rewardedAdsManager = GameLoop.AddForRun(new RewardedAdsManager());

    /// <summary>A new day may have brought the next list before the wait for it is over.</summary>
    public void askForNextList()
    {
        if (startAdsCounter)
            askForList();
    }

    /// <summary>Also true while there is no list.</summary>
    public bool checkforAllAdsWatched() => videosLeft == 0;

    /// <summary>
    /// The collect names no row, so a blind repeat could be paid as the next one.
    /// While no answer comes the list is asked for, and the collect is repeated only if the list doesn't know of it.
    /// </summary>
    public void collectVideoReward(int row)
    {
        clickedAdIndex = row;
        state.claim("collectVideoReward", isOfToday: true);
        collecting?.Stop();
        collecting = Run(() => this.every(secondsBetweenCollects, sendDailyAdsData));
    }

    protected override void Created()
    {
        Signals.ownProfile.Listen(this, _ => askForListIfNeeded());
        Signals.identityForgotten.Listen(this, forget);
        Signals.claimsInDoubt.Listen(this, sendDailyAdsData);
        connection.listen(this,
        [
            ("videoRewardSent", onVideoRewardSent),
            ("sendVideoRewardError", onSendVideoRewardError),
            ("videoRewardCollected", onVideoRewardCollected),
        ]);
    }

    protected override void Update(float seconds)
    {
        if (startAdsCounter && !updateAdsTimer.IsRunning)
            requestRewardedAdsAgain();
    }

    static void sendDailyAdsData() => state.sendAnew("sendVideoReward", lasts: Lasts.signIn);

    void askForList() => request = new Linerequest("sendVideoReward", Json.empty, "videoRewardSent", "sendVideoRewardError")
    {
        lasts = Lasts.signIn,
        isHarmlessTwice = true,
    }.ask();

    void announce(Rewarditem reward) => Run(async () =>
    {
        await Until(() => !Adstep.isOnScreen);
        string? news = reward.name switch
        {
            Rewarditem.diamonds => Words.of("{0} Gems Rewareded", reward.quantity),
            Rewarditem.nuzoPoints => Words.of("{0} Nuzo Points Rewareded", reward.quantity),
            Rewarditem.coins => Words.of("{0} Conis Rewareded", reward.text),
            Rewarditem.videoCredits => Words.of("{0} Video Credit Rewareded", reward.text),
            Rewarditem.xpBoosters => Words.of("{0} XP Boosters  Rewareded", reward.text),
            _ => reward.kind is null ? null : reward.text,
        };
        if (news is not null)
            Genericbanner.banner.hideNotificationBanner(news, picture: reward.kind!.picture);
    });

    static void count(Rewarditem reward)
    {
        if (reward.name == Rewarditem.nuzoPoints)
            connection.CallFireBase($"NP_qty_{reward.quantity}_NuzoTv");
        if (reward.name == Rewarditem.videoCredits)
            connection.CallFireBase("videocredits_earned_via_rewarded_ads");
        string ending = reward.name == Rewarditem.videoCredits ? "_earned_in_daily_reward" : "_earned_via_rewarded_ads";
        Earnings.count(reward, ending, booster: "xobooster");
        connection.CallFireBase("rewarded_given_to_user_by_the_server");
    }

    /// <summary>Until there is one, and again after joining or leaving the cash programme.</summary>
    void askForListIfNeeded()
    {
        bool isKnown = userhaveVideoADsData || startAdsCounter || request is { isOpen: true };
        if (!isKnown || wasLoyal != Withdrawmanager.instance.isLoyal)
            askForList();
        wasLoyal = Withdrawmanager.instance.isLoyal;
    }

    void requestRewardedAdsAgain()
    {
        startAdsCounter = false;
        userhaveVideoADsData = false;
        askForList();
    }

    void onVideoRewardSent(Payload answer)
    {
        if (answer["videoReward"].ListOf(DailyAdsdata.read) is not { } rows)
            return;

        takeRows(rows);
        userhaveVideoADsData = true;
        startAdsCounter &= checkforAllAdsWatched();
        if (clickedAdIndex is not { } row)
            return;
        if (rows.ElementAtOrDefault(row) is not { hasWatched: false })
            finishCollect(row);
        else if (!state.isQueued("collectVideoReward"))
            state.send("collectVideoReward", lasts: Lasts.signIn);
    }

    void onSendVideoRewardError(Payload answer)
    {
        if (answer["remainingTime"].Int is not { } seconds)
            return;

        takeRows([.. dailyadsdata.Select(row => row with { hasWatched = true })]);
        updateAdsTimer = Countdown.Of((double)seconds + waitMargin);
        startAdsCounter = true;
        if (clickedAdIndex is { } row)
            finishCollect(row);
    }

    /// <summary>The answer to a collect of an earlier start is left to the profile, which follows it.</summary>
    void onVideoRewardCollected(Payload answer)
    {
        if (clickedAdIndex is not { } row || Rewarditem.read(answer["reward"]) is not { } reward)
            return;

        resetRewardadsEvenetFireTimer();
        takeRows([.. dailyadsdata.Select((entry, index) => index == row ? entry with { hasWatched = true } : entry)]);
        updateAdsTimer = Countdown.Of(answer["remainingTime"].Int ?? updateAdsTimer.SecondsLeft);
        startAdsCounter = checkforAllAdsWatched();
        purse.credit(reward);
        announce(reward);
        count(reward);
        paid.Raise(reward);
    }

    /// <summary>The server has paid, and its answer was lost. Only a profile can tell whether the balance counts it.</summary>
    void finishCollect(int row)
    {
        resetRewardadsEvenetFireTimer();
        state.requestOwnProfile();
        if (dailyadsdata.ElementAtOrDefault(row) is { } entry)
            announce(entry.reward);
    }

    void resetRewardadsEvenetFireTimer()
    {
        collecting?.Stop();
        clickedAdIndex = null;
    }

    void takeRows(List<DailyAdsdata> rows)
    {
        dailyadsdata = rows;
        videosLeft = rows.Count(row => !row.hasWatched);
    }

    void forget()
    {
        resetRewardadsEvenetFireTimer();
        takeRows([]);
        userhaveVideoADsData = false;
        startAdsCounter = false;
    }
}
