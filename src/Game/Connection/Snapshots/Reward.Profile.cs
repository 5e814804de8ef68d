/*
 * Spreads the server's profile, wallet and edit answers over the shared state, the purse and the
 * stored preferences. In the lobby, a full profile goes either into another player's entry or to
 * takeOwnProfile, which drops overtaken ones, fills the state topic by topic and then raises
 * ownProfile. The first one accepted for an identity also opens the home screen. Many fields keep
 * their old value when a key is missing while some are reset, so each fallback matters.
 */
namespace Game;

// The profile snapshot and its two small relatives. Any key may be missing or unusable: all the others are still taken.
public sealed partial class Reward
{
    /// <summary>A board reads its profiles itself.</summary>
    void onProfileSent(Payload profile)
    {
        // Counted before the scene check, so a profile that arrives at a board counts too.
        connection.callOnce("gameloaded");
        if (!Scenemanager.inLobby || !profile.IsObject)
            return;
        if (profile["id"].Text is { Length: > 0 } id && !isOwnId(id))
            state.genericRanksUserInstance[id] = new Users().fill(profile);
        else
            takeOwnProfile(profile);
        state.startPanelExecutionAsync();
    }

    /// <summary>
    /// While no id is stored, every profile passes as the player's own; otherwise the first one,
    /// which brings the id, would be filed under another player.
    /// </summary>
    static bool isOwnId(string id) => id == connection.getuserId() || connection.getuserId() == Socketconnection.noUserId;

    internal static void takeOwnProfile(Payload profile)
    {
        // More than a question: a yes also withdraws the open requests that this profile may
        // answer.
        if (!state.isNewProfile())
            return;
        state.noticeBetInWallet(profile["assets"]["coins"].Long);
        state.users.fillRecord(profile);
        purse.takeFromServer(profile["assets"]);
        // fillRecord keeps the old flag if the key is missing; for the own player that becomes
        // flag 3.
        state.users.countryId = profile["countryId"].Int ?? Multiplayersettings.usualFlagIndex;
        state.myFlagIndex = state.users.countryId;
        takeIdentity(profile);
        takePicture(profile);
        takePossessions(profile);
        takeTimes(profile["timeBasedAssets"], profile["timeBasedRewards"]);
        takeLevel(profile["stats"]["level"]["number"].Int);
        state.requestRulesOnce();
        Signals.ownProfile.Raise(profile);
        // The flag ends the repeated loadLobby requests and keeps later profiles from switching
        // screens again, until a remade connection clears it.
        if (!connection.isLobbyLoaded)
        {
            connection.isLobbyLoaded = true;
            connection.hideconnectionestablish();
        }

        Main.checkForFirstGameForcefully();
    }

    static void takeIdentity(Payload profile)
    {
        // Stored first, because the purchase key and serverspecificId read it back through
        // getuserId.
        if (profile["id"].Text is { Length: > 0 } id)
            connection.setuserId(id);
        state.users.serverspecificId = connection.getuserId();
        connection.takeLoginKind(profile);
        // Without an FB object the known account is dropped; inside one, missing parts keep their
        // known values.
        state.socialAccount = Socialaccount.read(profile["FB"], state.socialAccount);
        takePurchaseStatus(profile);
    }

    internal static void takePurchaseStatus(Payload profile)
    {
        if (profile["hasPurchased"].Flag is not { } hasPurchased)
            return;
        state.firstInAppPurchaseStatus = hasPurchased;
        Device.Preferences.SetInt("firstinappstatus" + connection.getuserId(), hasPurchased ? 1 : 0);
    }

    static void takePicture(Payload profile)
    {
        state.userImageURLTxt = profile["image"].OnlyText ?? state.userImageURLTxt;
        state.currentUploadProfilePictureCost = Math.Max(0, profile["imageUpdateCost"].Int ?? state.currentUploadProfilePictureCost);
        state.imageUpdatePendingTime = countdown(profile["imageUpdatePendingTime"]) ?? state.imageUpdatePendingTime;
        state.ownPicture.takesUploadIds = profile["takesUploadIds"].Flag ?? state.ownPicture.takesUploadIds;
    }

    static void takePossessions(Payload profile)
    {
        state.playerPurchasedDices = profile["assets"]["dices"].Texts ?? state.playerPurchasedDices;
        state.boardsSkins = profile["assets"]["boardSkins"].Texts ?? state.boardsSkins;
        if (profile["dice"].OnlyText is { } dice)
            connection.setSelectedice(dice);
        if (profile["boardSkin"].OnlyText is { } skin)
            connection.setSelectedBoardSkin(skin);
    }

    internal static void takeTimes(Payload assets, Payload rewards)
    {
        state.subscribtionTime = countdown(assets["Membership"]) ?? state.subscribtionTime;
        // A missing VideoCredit ends its countdown, while the other two run on.
        state.totalvidoCreditsTime = countdown(assets["VideoCredit"]) ?? default;
        state.xpBoosterTimeRemaning = countdown(rewards["xpBooster"]) ?? state.xpBoosterTimeRemaning;
    }

    static void takeLevel(int? level)
    {
        if (level is null)
            return;
        int lastSeen = connection.getuserCurrentLevel();
        // With 5 last seen, a 7 celebrates what lies above 5. The first level ever heard (-1
        // stored) and level 0 are only stored.
        if (level != lastSeen && lastSeen != -1 && level != 0)
            state.celebrateLevels(above: lastSeen, level.Value);
        connection.setuserCurrentLevel(level.Value);
    }

    void onMinimalProfileData(Payload wallet)
    {
        if (!Scenemanager.inLobby || !wallet.IsObject)
            return;
        purse.takeFromServer(wallet);
        state.users.pawnKilled = wallet["pawnKilled"].Int ?? state.users.pawnKilled;
        // Here a missing xpBooster ends the booster, unlike in takeTimes.
        state.xpBoosterTimeRemaning = countdown(wallet["xpBooster"]) ?? default;
        state.totalvidoCreditsTime = countdown(wallet["VideoCredit"]) ?? default;
    }

    /// <summary>The answer to an edit. A picture that the client has uploaded by itself comes back silently, and changes nothing.</summary>
    public static void takeProfileChange(Payload change)
    {
        if (change.Has("image"))
        {
            // Leaves before anything is taken, so a name or flag in the same answer is skipped
            // too.
            if (change["displayMessage"].Flag != true || !state.ownPicture.takes(change))
                return;
            string before = state.userImageURLTxt;
            takePicture(change);
            state.userImageURLTxt = Faces.changed(before, state.userImageURLTxt);
            // Paid only once the picture is accepted; an answer without a price costs 0.
            purse.pay(Rewarditem.diamonds, change["currentImageUpdateCost"].Int ?? 0);
        }

        state.myFlagIndex = change["countryId"].Int ?? state.myFlagIndex;
        state.users.countryId = state.myFlagIndex;
        state.users.fillPerson(change);
        Signals.profileChanged.Raise(change);
        if (newsOf(change) is { Length: > 0 } news)
            Genericbanner.banner.hideNotificationBanner(news);
    }

    /// <summary>
    /// The first match wins: a name sent together with a flag shows the server's message, or no
    /// banner if that is missing, never "Flag Updated".
    /// </summary>
    static string? newsOf(Payload change) =>
        change.Has("email") ? "Email Updated!"
        : change.Has("name") || change.Has("gender") || change.Has("bio") ? change["message"].OnlyText
        : change.Has("countryId") ? "Flag Updated"
        : change.Has("image") ? change["message"].OnlyText
        : null;

    /// <summary>
    /// Null means that no number was sent, which leaves each caller to choose between keeping the
    /// old time and clearing it.
    /// </summary>
    static Countdown? countdown(Payload seconds) => seconds.Number is { } left ? Countdown.Of(left) : null;
}
