namespace Game;

/// <summary>
/// The last game for which the player has asked, until they see its result, leave it, or are told how it ended. It may be played without
/// them, even while the program is closed, so it lies on the disk.
/// </summary>
/// <param name="played">The player's games before it.</param>
/// <param name="won">How many of them were won.</param>
public sealed record Unheardgame(int played, int won)
{
    const string opened = "opened", brings = "extras";

    static string key => "unheardgame" + connection.getuserId();

    /// <summary>The player has been at its board, which took along what ads had earned.</summary>
    public bool isOpened { get; init; }

    /// <summary>The request named what ads had earned until then.</summary>
    public bool bringsExtras { get; init; }

    public static Unheardgame? current =>
        Device.Preferences.GetText(key).Split(' ') is [var played, var won, .. var more] && int.TryParse(played, out int games) && int.TryParse(won, out int wins)
            ? new(games, wins) { isOpened = more.Contains(opened), bringsExtras = more.Contains(brings) }
            : null;

    /// <summary>
    /// Before the first profile nobody knows how many games there were. And what became of an earlier request may still have to be told.
    /// </summary>
    public static void begin()
    {
        if (!connection.isLobbyLoaded)
            return;
        var game = current ?? new(state.users.gamePlayed, state.users.gameWon);
        (game with { bringsExtras = game.bringsExtras || !state.extrasOfNextGame.isEmpty }).keep();
    }

    /// <summary>Whoever plays on from another computer has asked for nothing here.</summary>
    public static void open()
    {
        begin();
        if (current is { } game)
            (game with { isOpened = true, bringsExtras = false }).keep();
    }

    public static void end() => Device.Preferences.Delete(key);

    void keep() => Device.Preferences.SetText(key, $"{played} {won}{(isOpened ? $" {opened}" : "")}{(bringsExtras ? $" {brings}" : "")}");
}
