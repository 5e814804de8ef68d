namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The bet of this board, private or not, is no longer in the own coins.</summary>
    public bool coinsDeductedInPrivate;

    /// <summary>The player has asked to leave the board.</summary>
    public bool isFireLeaveBoard;

    void forgetScreen() => coinsDeductedInPrivate = isFireLeaveBoard = false;
}
