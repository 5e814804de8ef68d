namespace Game;

/// <summary>
/// Keys of the preferences that a player's name completes, so that each player of this computer has their own. They follow the player to a
/// new name, and go with the account.
/// </summary>
public static class Ownkeys
{
    public const string coinsWindow = "timeremaningtowatchcoinsshop";
    public const string coinsCount = "coinsadsremaningshop";
    public const string gemsWindow = "timeremaningtowatchdiamondssshop";
    public const string gemsCount = "diamondsadsremaningshop";
    public const string boardPromotionSeen = "themepromotioningame";
    public const string pictureRulesSeen = "rulesforimagedisplayed";

    static readonly string[] starts = [coinsWindow, coinsCount, gemsWindow, gemsCount, boardPromotionSeen, pictureRulesSeen];

    public static string firstSession => firstSessionOf(connection.getuserName());

    public static string of(string start) => start + connection.getuserName();

    public static void forget() => move(connection.getuserName(), newName: "");

    /// <summary>Without a new name they are gone.</summary>
    public static void move(string name, string newName)
    {
        if (name is "" || name == newName)
            return;
        foreach (var (key, newKey) in starts.Select(start => (start + name, start + newName)).Append((firstSessionOf(name), firstSessionOf(newName))))
        {
            if (newName != "" && Device.Preferences.Has(key))
                Device.Preferences.SetText(newKey, Device.Preferences.GetText(key));
            Device.Preferences.Delete(key);
        }
    }

    static string firstSessionOf(string name) => name + "firstsession";
}
