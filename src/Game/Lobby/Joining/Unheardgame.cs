namespace Game;

/// <summary>
/// The last game for which the player has asked, until they see its result, leave it, or are told how it ended. It may be played without
/// them, even while the program is closed, so it lies on the disk.
/// </summary>
/// <param name="played">The player's games before it.</param>
/// <param name="won">How many of them were won.</param>
/// <param name="isOpened">The player has been at its board.</param>
public sealed record Unheardgame(int played, int won, bool isOpened)
{
    const string opened = "opened";

    static string key => "unheardgame" + connection.getuserId();

    public static Unheardgame? current =>
        Device.Preferences.GetText(key).Split(' ') is [var played, var won, .. var more] && int.TryParse(played, out int games) && int.TryParse(won, out int wins)
            ? new(games, wins, more is [opened])
            : null;

    /// <summary>
    /// Before the first profile nobody knows how many games there were. And what became of an earlier request may still have to be told.
    /// </summary>
    public static void begin()
    {
        if (connection.isLobbyLoaded && current is null)
            new Unheardgame(state.users.gamePlayed, state.users.gameWon, isOpened: false).keep();
    }

    /// <summary>Whoever plays on from another computer has asked for nothing here.</summary>
    public static void open()
    {
        begin();
        if (current is { } game)
            (game with { isOpened = true }).keep();
    }

    public static void end() => Device.Preferences.Delete(key);

    void keep() => Device.Preferences.SetText(key, $"{played} {won}{(isOpened ? " " + opened : "")}");
}
