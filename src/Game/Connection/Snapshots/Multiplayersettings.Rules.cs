namespace Game;

// The server's rules for the game itself. What they say of other features lies with those.
public sealed partial class Multiplayersettings
{
    /// <summary>The usual shares hold for as long as the rules name none.</summary>
    public readonly Prizes twoplayersprize = new() { first = 100 }, teamprize = new() { first = 100 };

    public readonly Prizes threeplayersprize = new() { first = 60, second = 40 };
    public readonly Prizes fourplayersprize = new() { first = 50, second = 35, third = 15 };

    public bool rulesRequested, userhaveGameRules;

    /// <summary>The bets of public and of VIP boards, in the server's order.</summary>
    public List<int> bestAmountList = [], betsAmountVip = [];

    public List<string> avatarsURLs = [];

    /// <summary>The version that stored chats must have.</summary>
    public string SqLiteVersion = "";

    /// <summary>Seconds that a spaced event may wait for its acknowledgement.</summary>
    public float ackTimeFromServer = 8;

    void forgetRules()
    {
        rulesRequested = false;
        userhaveGameRules = false;
    }
}
