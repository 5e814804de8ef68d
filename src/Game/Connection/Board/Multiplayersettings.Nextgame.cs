namespace Game;

/// <summary>What follows a game, for those who don't just go home: made as the board is left, and used up in the lobby.</summary>
/// <param name="last">The game that is over, with the number of those who sat there.</param>
/// <param name="isReplay">It starts again at once. Otherwise the panel opens in which it can be set up.</param>
public sealed record Nextgame(Gameterms last, bool isReplay);

public sealed partial class Multiplayersettings
{
    public Nextgame? nextGame;
}
