/*
 * Starts a game without the set-up panel: startFirstGame fills in the choice itself, asks the
 * lobby for a random board with the same mode and player count, and reports events around it.
 */
namespace Game;

public sealed partial class Gametypehandler
{
    const int firstGamePlayers = 2;

    /// <summary>Asks for a public board of two, past the set-up panel.</summary>
    public void startFirstGame(string modeType, int bet)
    {
        choice = (firstGamePlayers, modeType, isTeam: false, isPrivate: false);
        connection.CallFireBase("two_players");
        connection.CallFireBase("total_game_types");
        lobby.joinrandomBoard(new(modeType, bet, firstGamePlayers));
        connection.CallFireBase("two_players");
        trackMode();
        connection.CallFireBase("Total_Games_Started");
    }
}
