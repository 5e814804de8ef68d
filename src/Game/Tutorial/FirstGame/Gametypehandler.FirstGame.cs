namespace Game;

public sealed partial class Gametypehandler
{
    const int firstGamePlayers = 2;

    /// <summary>Asks for a public board of two, past the set-up panel.</summary>
    public void startFirstGame(string modeType, int bet)
    {
        choice = (firstGamePlayers, modeType, isTeam: false, isPrivate: false);
        handOverChoice();
        (settings.currentBestAmount, settings.totalplayersinGame) = (bet, firstGamePlayers);
        track("two_players", "total_game_types");
        lobby.joinrandomBoard();
        track("two_players");
        trackMode();
        track("Total_Games_Started");
    }
}
