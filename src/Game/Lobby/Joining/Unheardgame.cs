namespace Game;

/// <summary>
/// The last request for a seat, until its board has opened or a profile has told what became of it. Its game may be played without the
/// player, even while the program is closed, so it lies on the disk.
/// </summary>
/// <param name="played">The player's games before it.</param>
/// <param name="won">How many of them were won.</param>
public sealed record Unheardgame(int played, int won)
{
    static string key => "unheardgame" + connection.getuserId();

    public static Unheardgame? current =>
        Device.Preferences.GetText(key).Split(' ') is [var played, var won] && int.TryParse(played, out int games) && int.TryParse(won, out int wins)
            ? new(games, wins)
            : null;

    /// <summary>
    /// Before the first profile nobody knows how many games there were. And what became of an earlier request may still have to be told.
    /// </summary>
    public static void begin()
    {
        if (connection.isLobbyLoaded && current is null)
            Device.Preferences.SetText(key, $"{state.users.gamePlayed} {state.users.gameWon}");
    }

    public static void end() => Device.Preferences.Delete(key);
}
