namespace Game;

// What the sign-in and the profile say of friends, game buddies and referrals.
public sealed partial class Multiplayersettings
{
    /// <summary>By user id.</summary>
    public readonly Dictionary<string, Friends> facebookfriends = [], gamebuddys = [];

    /// <summary>The own account at the social network, if the player has signed in with one.</summary>
    public Socialaccount? socialAccount;

    public int totalFriendsOnline;
    public bool refferalRequestedInProfile;

    /// <summary>The gift for joining through a friend's link.</summary>
    public Referralgift? referralGift;

    /// <summary>The lists have been asked for and have not come yet.</summary>
    public bool fetchingFriends { get; private set; }

    public bool friendsAreKnown { get; private set; }

    public void requestFriends()
    {
        fetchingFriends = true;
        send("sendProfile", Fetchprofile.own(withFriends: true));
    }

    /// <summary>A snapshot only adds people. Of those who are known already it tells just where they are.</summary>
    public void takeFriendsOfProfile(Payload profile)
    {
        // The profile of a player without friends may have no such key.
        fetchingFriends = false;
        friendsAreKnown |= profile.Has("friends");
        socialAccount = Socialaccount.read(profile["FB"], socialAccount);
        mergeFriends(facebookfriends, profile["friends"]["FB"]);
        mergeFriends(gamebuddys, profile["friends"]["gameBuddies"]);
        if (socialAccount is not null)
            totalFriendsOnline = profile["totalfriends"].Int ?? totalFriendsOnline;
    }

    public void requestReferralsOnce()
    {
        if (!refferalRequestedInProfile)
            send("sendReferrals", lasts: Lasts.signIn);
        refferalRequestedInProfile = true;
    }

    public void takeReferralGift(Payload answer)
    {
        if (answer["referralRewards"].ListOf(Rewarditem.read) is not { } items)
            return;
        referralGift = new(
            items, answer["referralHeading"].Text ?? "", answer["referralSubHeading"].Text ?? "", answer["referralMessage"].Text ?? "");
        if (items.Count > 0)
            addPanelToQueue(Popup.referralreward);
    }

    static void mergeFriends(Dictionary<string, Friends> known, Payload list)
    {
        foreach (var friend in list.ListOf(Friends.read) ?? [])
        {
            var held = known.GetValueOrDefault(friend.serverId, friend);
            known[friend.serverId] = held with { isOnline = friend.isOnline, isPlaying = friend.isPlaying };
        }
    }

    public void forgetFriends()
    {
        facebookfriends.Clear();
        gamebuddys.Clear();
        refferalRequestedInProfile = friendsAreKnown = fetchingFriends = false;
        (socialAccount, referralGift, totalFriendsOnline) = (null, null, 0);
    }
}

/// <summary>A friend or a game buddy. <c>image</c> is empty unless the player has a picture of their own.</summary>
public sealed record Friends(
    string serverId, string name, int countryId, string image, Socialaccount? social, bool isOnline, bool isPlaying)
{
    public string picture => image != "" ? image : social?.dpUrl ?? "";

    public static Friends? read(Payload entry)
    {
        if (entry["_id"].Text is not { } id)
            return null;
        string image = Faces.textPicture(entry["image"].Text) ?? "";
        return new(
            id, entry["name"].Text ?? "", entry["countryId"].Int ?? -1, image, Socialaccount.read(entry["FB"], null),
            entry["isOnline"].Flag == true, entry.Has("board"));
    }
}

public sealed record Socialaccount(string id, string name, string dpUrl)
{
    public static Socialaccount? read(Payload account, Socialaccount? known) => account.IsObject
        ? new(account["id"].Text ?? known?.id ?? "", account["name"].Text ?? known?.name ?? "", account["dpUrl"].Text ?? known?.dpUrl ?? "")
        : null;
}

public sealed record Referralgift(List<Rewarditem> rewards, string headingMessage, string referralSubMessage, string referralMessage);
