namespace Game;

/// <summary>
/// A game for which the player has asked, until the own profile counts none whose end they don't know. It may be played without them, even
/// while the program is closed, so it lies on the disk.
/// </summary>
/// <param name="played">The games whose end they know.</param>
/// <param name="won">How many of them were won.</param>
public sealed record Unheardgame(int played, int won)
{
    const string opened = "opened";

    static string key => "unheardgame" + connection.getuserId();

    /// <summary>The board at which the player has been for it. Null: they have only asked.</summary>
    public string? boardId { get; init; }

    public static Unheardgame? current =>
        Device.Preferences.GetText(key).Split(' ') is [var played, var won, .. var more] && int.TryParse(played, out int games) && int.TryParse(won, out int wins)
            ? new(games, wins) { boardId = more.FirstOrDefault(word => word.StartsWith(opened, StringComparison.Ordinal))?[opened.Length..] }
            : null;

    /// <summary>The own profile counts it already, and with it goes what was won.</summary>
    public static bool isCounted => current is { } game && state.users.gamePlayed > game.played;

    /// <summary>The player is at its board, or on the way there. Programs of yesterday have not noted which that is.</summary>
    public bool isAtHand => boardId is null or "" || boardId == state.board.boardId;

    public static void begin() => note(game => game);

    public static void open() => note(game => game with { boardId = state.board.boardId });

    /// <summary>
    /// The player knows how one game ended, or has left it. Whether that was all, the next profile tells: a request that was repeated on a
    /// slow line may have led to two.
    /// </summary>
    public static void hear(bool isWon)
    {
        state.extras = state.extras.end();
        if (current is { } game)
            new Unheardgame(game.played + 1, game.won + (isWon ? 1 : 0)).keep();
    }

    public static void end() => Device.Preferences.Delete(key);

    /// <summary>
    /// Before the first profile nobody knows how many games there were. And what became of an earlier request may still have to be told.
    /// </summary>
    static void note(Func<Unheardgame, Unheardgame> change)
    {
        var game = current ?? (connection.isLobbyLoaded ? new(state.users.gamePlayed, state.users.gameWon) : null);
        if (game is not null)
            change(game).keep();
    }

    void keep() =>
        Device.Preferences.SetText(key, $"{played} {won}{(boardId is null ? "" : $" {opened}{boardId}")}");
}
