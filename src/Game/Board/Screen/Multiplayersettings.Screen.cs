namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The bet of this board, private or not, is no longer in the own coins.</summary>
    public bool coinsDeductedInPrivate;

    public readonly Lastgame lastGame = new();

    /// <summary>The player has asked to leave the board.</summary>
    public bool isFireLeaveBoard;

    /// <summary>
    /// Playing again asks for a seat before the lobby asks for the profile. The wallet that comes then may lack the bet already,
    /// and the board must not take it a second time. So does the first wallet of a program that starts while its team gathers.
    /// </summary>
    public void noticeBetInWallet(long? coinsOnServer)
    {
        bool isSeated = Lobby.lobby.isSeated || !(connection.isLobbyLoaded || usercanStartOrAcceptGameChallanges);
        coinsDeductedInPrivate = isSeated && (coinsDeductedInPrivate || (coinsOnServer ?? users.coins) != users.coins);
    }

    void forgetScreen()
    {
        coinsDeductedInPrivate = false;
        isFireLeaveBoard = false;
    }
}
