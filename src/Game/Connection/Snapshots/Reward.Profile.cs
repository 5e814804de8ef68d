namespace Game;

// The profile snapshot and its two small relatives. Any key may be missing or unusable: all the others are still taken.
public sealed partial class Reward
{
    /// <summary>A board reads its profiles itself.</summary>
    void onProfileSent(Payload profile)
    {
        connection.callOnce("gameloaded");
        if (!Scenemanager.inLobby || !profile.IsObject)
            return;
        if (profile["id"].Text is { Length: > 0 } id && !isOwnId(id))
            settings.genericRanksUserInstance[id] = new Users().fill(profile);
        else
            takeOwnProfile(profile);
        settings.startPanelExecutionAsync();
    }

    static bool isOwnId(string id) => id == connection.getuserId() || connection.getuserId() == Socketconnection.noUserId;

    static void takeOwnProfile(Payload profile)
    {
        settings.noticeBetInWallet(profile["assets"]["coins"].Long);
        settings.users.fill(profile);
        settings.myFlagIndex = settings.users.countryId = profile["countryId"].Int ?? Multiplayersettings.usualFlagIndex;
        takeIdentity(profile);
        takePicture(profile);
        takePossessions(profile);
        takeTimes(profile["timeBasedAssets"], profile["timeBasedRewards"]);
        settings.takeRewardsOfProfile(profile);
        settings.takeCashProgrammeOfProfile(profile);
        settings.takeFriendsOfProfile(profile);
        settings.takeRanksOfProfile(profile);
        takeLevel(profile["stats"]["level"]["number"].Int);
        if (!connection.isLobbyLoaded)
        {
            connection.isLobbyLoaded = true;
            connection.hideconnectionestablish();
        }

        requestOncePerIdentity();
        Main.checkForFirstGameForcefully();
    }

    static void takeIdentity(Payload profile)
    {
        if (profile["id"].Text is { Length: > 0 } id)
            connection.setuserId(id);
        settings.users.serverspecificId = connection.getuserId();
        if (!profile.Has("FB") && !profile.Has("apple"))
            connection.setGuestLoginState("yes");
        takePurchaseStatus(profile);
    }

    internal static void takePurchaseStatus(Payload profile)
    {
        if (profile["hasPurchased"].Flag is not { } hasPurchased)
            return;
        settings.firstInAppPurchaseStatus = hasPurchased;
        Device.Preferences.SetInt("firstinappstatus" + connection.getuserId(), hasPurchased ? 1 : 0);
    }

    static void takePicture(Payload profile)
    {
        settings.userImageURLTxt = profile["image"].OnlyText ?? settings.userImageURLTxt;
        settings.currentUploadProfilePictureCost = profile["imageUpdateCost"].Int ?? settings.currentUploadProfilePictureCost;
        settings.imageUpdatePendingTime = countdown(profile["imageUpdatePendingTime"]) ?? settings.imageUpdatePendingTime;
    }

    static void takePossessions(Payload profile)
    {
        settings.playerPurchasedDices = profile["assets"]["dices"].Texts ?? settings.playerPurchasedDices;
        settings.boardsSkins = profile["assets"]["boardSkins"].Texts ?? settings.boardsSkins;
        if (profile["dice"].OnlyText is { } dice)
            connection.setSelectedice(dice);
        if (profile["boardSkin"].OnlyText is { } skin)
            connection.setSelectedBoardSkin(skin);
    }

    internal static void takeTimes(Payload assets, Payload rewards)
    {
        settings.subscribtionTime = countdown(assets["Membership"]) ?? settings.subscribtionTime;
        settings.totalvidoCreditsTime = countdown(assets["VideoCredit"]) ?? default;
        settings.xpBoosterTimeRemaning = countdown(rewards["xpBooster"]) ?? settings.xpBoosterTimeRemaning;
    }

    static void takeLevel(int? level)
    {
        if (level is null)
            return;
        int lastSeen = connection.getuserCurrentLevel();
        if (level != lastSeen && lastSeen != -1 && level != 0)
            settings.addPanelToQueue("leveluppanel");
        connection.setuserCurrentLevel(level.Value);
    }

    static void requestOncePerIdentity()
    {
        if (!settings.rulesRequested)
            connection.requestRules();
        if (!settings.videadDataRequested)
            ask("sendVideoReward");
        if (!settings.refferalRequestedInProfile)
            ask("sendReferrals");
        settings.rulesRequested = settings.videadDataRequested = settings.refferalRequestedInProfile = true;
    }

    void onMinimalProfileData(Payload wallet)
    {
        if (!Scenemanager.inLobby || !wallet.IsObject)
            return;
        settings.users.fillWallet(wallet);
        settings.users.pawnKilled = wallet["pawnKilled"].Int ?? settings.users.pawnKilled;
        settings.xpBoosterTimeRemaning = countdown(wallet["xpBooster"]) ?? default;
        settings.totalvidoCreditsTime = countdown(wallet["VideoCredit"]) ?? default;
    }

    /// <summary>The answer to an edit. A picture that the client has uploaded by itself comes back silently, and changes nothing.</summary>
    void onProfileUpdated(Payload change)
    {
        if (change.Has("image"))
        {
            if (change["displayMessage"].Flag != true)
                return;
            takePicture(change);
            settings.users.diamonds -= change["currentImageUpdateCost"].Int ?? 0;
        }

        settings.myFlagIndex = change["countryId"].Int ?? settings.myFlagIndex;
        settings.users.fillPerson(change);
        if (newsOf(change) is { Length: > 0 } news)
            Genericbanner.banner.hideNotificationBanner(news);
    }

    static string? newsOf(Payload change) =>
        change.Has("email") ? "Email Updated!"
        : change.Has("name") || change.Has("gender") || change.Has("bio") ? change["message"].OnlyText
        : change.Has("countryId") ? "Flag Updated"
        : change.Has("image") ? change["message"].OnlyText
        : null;

    static Countdown? countdown(Payload seconds) => seconds.Number is { } left ? Countdown.Of(left) : null;
}
