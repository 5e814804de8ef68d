namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The bet of this board, private or not, is no longer in the own coins.</summary>
    public bool coinsDeductedInPrivate;

    /// <summary>The player has asked to leave the board.</summary>
    public bool isFireLeaveBoard;

    /// <summary>
    /// Playing again asks for a seat before the lobby asks for the profile. The wallet that comes then may lack the bet already,
    /// and the board must not take it a second time.
    /// </summary>
    public void noticeBetInWallet(long? coinsOnServer) =>
        coinsDeductedInPrivate = Lobby.lobby.isSeated && (coinsDeductedInPrivate || (coinsOnServer ?? users.coins) != users.coins);

    void forgetScreen() => coinsDeductedInPrivate = isFireLeaveBoard = false;
}
