using System.Security.Cryptography;

namespace Game;

// Who the player is, kept from one start to the next.
public sealed partial class Socketconnection
{
    public const string noToken = "no token";
    public const string noUserId = "id not found";

    const string deviceIdKey = "deviceId";
    const int deviceIdDigits = 32;
    const double secondsBetweenReads = 1;

    static Preferences stored => Device.Preferences;

    /// <summary>It opens the guest account, so it is as secret as the token. Empty while the stored one can't be read.</summary>
    public string deviceId
    {
        get
        {
            if (!stored.IsSecretOutOfReach(deviceIdKey) && stored.GetSecret(deviceIdKey) == "")
                makeDeviceId();
            return stored.GetSecret(deviceIdKey);
        }
    }

    public string getToken() => stored.GetSecret(Preferences.Token, noToken);

    public void setToken(string token) => stored.SetSecret(Preferences.Token, token);

    public string getuserId() => stored.GetText("id", noUserId);

    public void setuserId(string id) => stored.SetText("id", id);

    public string getuserName() => stored.GetText("username");

    public void setuserName(string name) => stored.SetText("username", name);

    public string getGuestLoginState() => stored.GetText("guestlogin", "no");

    public void setGuestLoginState(string state) => stored.SetText("guestlogin", state);

    public string getgetSelectedice() => stored.GetText("dice");

    public void setSelectedice(string id) => stored.SetText("dice", id);

    public void setSelectedBoardSkin(string id) => stored.SetText("boardskin", id);

    /// <summary>The last level that the player has seen; -1: none yet.</summary>
    public int getuserCurrentLevel() => stored.GetInt("level", -1);

    public void setuserCurrentLevel(int level) => stored.SetInt("level", level);

    /// <summary>Counts an event. Without a parameter of its own, the event's name stands for it.</summary>
    public void CallFireBase(string eventName, string? paramName = null, int val = 0) =>
        Analytics.analytics.logEvent(eventName, paramName ?? eventName, val);

    /// <summary>Counts an event only the first time in a run.</summary>
    public void callOnce(string eventName)
    {
        if (tracker.isFirstTime(eventName))
            CallFireBase(eventName);
    }

    static void makeDeviceId() => stored.SetSecret(deviceIdKey, RandomNumberGenerator.GetHexString(deviceIdDigits, lowercase: true));

    /// <summary>A new device id would open a new account, and the old one would be lost. Only the player may decide on that.</summary>
    async Task waitForStoredIdentity()
    {
        if (!stored.IsSecretOutOfReach(deviceIdKey))
            return;
        var question = new PanelAnimManager<Question>(this, Level.Alert, buildUnreadableQuestion);
        question.open();
        Routine.AtEnd(question.close);
        while (stored.IsSecretOutOfReach(deviceIdKey))
            await Seconds(secondsBetweenReads);
        question.close();
    }

    Question buildUnreadableQuestion()
    {
        var question = new Question { Picture = Art.Picture("key"), Content = new Waiting { Margin = new(0, 14, 0, 0) } };
        question.say("The files that open your account can't be read. The game keeps trying, and changes none of them.");
        question.sayYes("Quit", Desktop.current.quit);
        question.sayNo("New account", () =>
        {
            stored.Delete(Preferences.Token);
            makeDeviceId();
        });
        return question;
    }

    /// <summary>What waits in the queue was the old identity's wish: it goes out only if the new token names the same player.</summary>
    void clearDataOnRemakeConnection(bool isAnotherPlayer)
    {
        lobbyRequest?.Stop();
        resetRulesMechansim();
        isLobbyLoaded = false;
        state.forgetIdentity();
        if (!isAnotherPlayer)
            return;
        state.eventqueue.Clear();
        setuserCurrentLevel(-1);
    }
}
