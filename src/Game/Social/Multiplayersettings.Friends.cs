namespace Game;

// What the sign-in and the profile say of friends, game buddies and referrals.
public sealed partial class Multiplayersettings
{
    /// <summary>By user id.</summary>
    public readonly Dictionary<string, Friends> facebookfriends = [], gamebuddys = [];

    /// <summary>Somebody has joined or left one of the two lists, or is somewhere else now.</summary>
    public static readonly Signal friendsChanged = new();

    const string friendsField = "friends";

    /// <summary>By the server's count, for the time before the lists have come.</summary>
    int totalFriendsOnline;

    /// <summary>The gift for joining through a friend's link.</summary>
    public Referralgift? referralGift;

    /// <summary>The profile that brings the lists has been asked for and has not come yet.</summary>
    public bool fetchingFriends => awaitsProfileWith(friendsField);

    /// <summary>When the lists came last. Null before that, and when they are known to be out of date.</summary>
    public DateTimeOffset? lastVistedTimeForSocial { get; private set; }

    public bool friendsAreKnown => lastVistedTimeForSocial is not null;

    /// <summary>A conversation lies over the lobby.</summary>
    public bool userOpendConversation => Chatthreadsmanager.instance.openedThreadId is not null;

    /// <summary>Where friends on other machines reach this server. Empty: it doesn't tell.</summary>
    public string addressForOthers { get; set; } = "";

    /// <summary>The player whose link was opened. It is kept on the disk until a sign-in has named it.</summary>
    public string referralId
    {
        get => Device.Preferences.GetText("referralId");
        set => Device.Preferences.SetText("referralId", value);
    }

    public Friends? friendOf(string id) => gamebuddys.GetValueOrDefault(id) ?? facebookfriends.GetValueOrDefault(id);

    public bool isGameBuddy(string serverId) => gamebuddys.ContainsKey(serverId);

    public int calculatetotalFriendsAndBuddiesOnline() => friendsAreKnown
        ? facebookfriends.Values.Concat(gamebuddys.Values).Where(one => one.isOnline).DistinctBy(one => one.serverId).Count()
        : totalFriendsOnline;

    public void requestFriends()
    {
        requestOwnProfile($"{Fetchprofile.ownFields} {friendsField}");
    }

    /// <summary>The lists are fetched anew: now if they are on the screen, else when they are next needed.</summary>
    public void doubtFriends()
    {
        lastVistedTimeForSocial = null;
        if (Main.main_?.tab == Tab.social)
            requestFriends();
    }

    /// <summary>A snapshot adds friends and renews the known ones, but removes none. Its buddies are all that there are.</summary>
    public void takeFriendsOfProfile(Payload profile)
    {
        if (profile.Has("friends"))
            lastVistedTimeForSocial = GameLoop.Now;
        mergeFriends(facebookfriends, profile["friends"]["FB"]);
        if (profile["friends"]["gameBuddies"].IsList)
            gamebuddys.Clear();
        mergeFriends(gamebuddys, profile["friends"]["gameBuddies"]);
        if (socialAccount is not null)
            totalFriendsOnline = profile["totalfriends"].Int ?? totalFriendsOnline;
        friendsChanged.Raise();
    }

    public void takePresence(List<string>? online, List<string>? playing)
    {
        if (online is not null && playing is not null)
            changeEach(one => one with { isOnline = online.Contains(one.serverId), isPlaying = playing.Contains(one.serverId) });
    }

    public void takeChangedFriend(Payload entry)
    {
        if (Friends.read(entry) is { } changed)
            changeEach(one => one.serverId == changed.serverId ? one.renewedBy(changed) : one);
    }

    public void changeFriendOnlineStatus(string id) =>
        changeEach(one => one.serverId == id ? one with { isOnline = true, isPlaying = false } : one);

    public void forgetBuddy(string id)
    {
        gamebuddys.Remove(id);
        friendsChanged.Raise();
    }

    public void takeReferralGift(Payload answer)
    {
        if (Rewarditem.listIn(answer["referralRewards"]) is not { } items)
            return;
        referralGift = new(
            items, answer["referralHeading"].Text ?? "", answer["referralSubHeading"].Text ?? "", answer["referralMessage"].Text ?? "");
        if (items.Count > 0)
            addPanelToQueue(Popup.referralreward);
    }

    static void mergeFriends(Dictionary<string, Friends> known, Payload list)
    {
        foreach (var friend in list.ListOf(Friends.read) ?? [])
            known[friend.serverId] = known.GetValueOrDefault(friend.serverId, friend).renewedBy(friend);
    }

    public void forgetFriends()
    {
        facebookfriends.Clear();
        gamebuddys.Clear();
        lastVistedTimeForSocial = null;
        referralGift = null;
        totalFriendsOnline = 0;
        friendsChanged.Raise();
    }

    void changeEach(Func<Friends, Friends> change)
    {
        foreach (var people in new[] { facebookfriends, gamebuddys })
            people.Values.ToList().ForEach(one => people[one.serverId] = change(one));
        friendsChanged.Raise();
    }
}

/// <summary>A friend or a game buddy. <c>image</c> is empty unless the player has a picture of their own.</summary>
public sealed record Friends(string serverId, string name, string image, Socialaccount? social, bool isOnline, bool isPlaying)
{
    public string picture => image != "" ? image : social?.dpUrl ?? "";

    public Presence presence => isPlaying ? Presence.Playing : isOnline ? Presence.Lobby : Presence.Away;

    /// <summary>An entry without a name only tells where the player is.</summary>
    public Friends renewedBy(Friends newer) => newer.name == ""
        ? this with { isOnline = newer.isOnline, isPlaying = newer.isPlaying }
        : newer with { social = newer.social ?? social };

    public static Friends? read(Payload entry)
    {
        if (entry["_id"].Text is not { } id)
            return null;
        string image = Faces.textPicture(entry["image"].Text) ?? "";
        return new(
            id, entry["name"].ShownName ?? "", image, Socialaccount.read(entry["FB"], null),
            entry["isOnline"].Flag == true, entry.Has("board"));
    }
}

public sealed record Referralgift(List<Rewarditem> rewards, string headingMessage, string referralSubMessage, string referralMessage);
