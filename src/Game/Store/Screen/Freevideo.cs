namespace Game;

/// <summary>
/// Coins or gems for a video, so many times in a window. Count and window lie on this device, for each player's name, and follow the server's.
/// </summary>
public sealed class Freevideo(string kind, string windowName, string countName)
{
    /// <summary>In seconds. So little isn't worth a write.</summary>
    const double longestDifference = 30;

    int limit;
    int windowSeconds;

    public Rewarditem reward { get; private set; } = new(kind, 0);

    public bool isOffered => reward.quantity > 0 && limit > 0;

    public int left => Math.Max(0, limit - watched);

    int watched => Device.Preferences.GetInt(countKey);

    string windowKey => Ownkeys.of(windowName);

    string countKey => Ownkeys.of(countName);

    /// <summary>More than a whole window is no time at all: it was written while the computer's clock was wrong.</summary>
    TimeSpan remaining =>
        Storedmoment.read(windowKey) - GameLoop.Now is { } time && time.TotalSeconds <= windowSeconds ? time : TimeSpan.Zero;

    public void take(Payload quantity, Payload videoCount, Payload refreshRate)
    {
        reward = new(kind, quantity.Int ?? reward.quantity);
        limit = videoCount.Int ?? limit;
        windowSeconds = refreshRate.Int ?? windowSeconds;
        if (isOffered && Storedmoment.read(windowKey) is null)
            getNewTime();
    }

    /// <summary>What the server has counted on all devices. Not every server tells.</summary>
    public void takeCount(Payload count)
    {
        if (count["watched"].Int is not { } videos || count["secondsLeft"].Int is not { } seconds)
            return;
        if (videos != watched)
            Device.Preferences.SetInt(countKey, videos);
        if (Math.Abs(remaining.TotalSeconds - seconds) > longestDifference)
            Storedmoment.write(windowKey, GameLoop.Now.AddSeconds(seconds));
    }

    /// <summary>The next window begins when this one is used up and less than a minute of it is left.</summary>
    public void renewIfOver()
    {
        if (left > 0 || remaining.TotalMinutes >= 1)
            return;
        Device.Preferences.SetInt(countKey, 0);
        getNewTime();
    }

    public string getRemaningTime() => (int)remaining.TotalHours is > 0 and var hours
        ? Words.of("Next ad in: {0} HRS {1} Min", hours, remaining.Minutes)
        : Words.of("Next ad in: {0} Min", remaining.Minutes);

    public void onWatchRV()
    {
        Device.Preferences.SetInt(countKey, watched + 1);
        purse.credit(reward);
        var claim = new ShopReward(kind, reward.quantity, sendProfile: true);
        state.claim("collectVideoRewardInShop", Json.write(claim, Storerecords.Default.ShopReward));
    }

    void getNewTime() => Storedmoment.write(windowKey, GameLoop.Now.AddSeconds(windowSeconds));
}
