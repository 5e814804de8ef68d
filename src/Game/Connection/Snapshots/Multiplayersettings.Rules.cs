namespace Game;

// The server's rules for the game itself. What they say of other features lies with those.
public sealed partial class Multiplayersettings
{
    /// <summary>The winner's share of the pot, in percent. The usual one holds for as long as the rules name none.</summary>
    public int twoplayersprize = 100, threeplayersprize = 60, fourplayersprize = 50, teamprize = 100;

    /// <summary>Beyond the time that this line took for the profile.</summary>
    const double longestWaitForRules = 1.5;

    public bool rulesRequested, userhaveGameRules;

    /// <summary>Runs from the first request on.</summary>
    Countdown rulesDue;

    /// <summary>The bets of public and of VIP boards, in the server's order.</summary>
    public List<int> bestAmountList = [], betsAmountVip = [];

    public List<string> avatarsURLs = [];

    /// <summary>The version that stored chats must have.</summary>
    public string SqLiteVersion = "";

    /// <summary>Seconds that a spaced event may wait for its acknowledgement.</summary>
    public float ackTimeFromServer = 8;

    /// <summary>The first prize by the server's shares. Of a team it is what both partners win together.</summary>
    public long prizeOf(long bet, int players, bool isTeam)
    {
        int share = isTeam ? teamprize : players switch
        {
            2 => twoplayersprize,
            3 => threeplayersprize,
            _ => fourplayersprize,
        };
        return bet * players * share / 100;
    }

    public void requestRulesOnce()
    {
        if (rulesRequested)
            return;
        rulesRequested = true;
        rulesDue = Countdown.Of(connection.secondsSinceLobbyRequest + longestWaitForRules);
        connection.requestRules();
    }

    void forgetRules()
    {
        rulesRequested = false;
        userhaveGameRules = false;
        serverKnowsRepeats = null;
    }
}
