namespace Game;

public sealed partial class Multiplayersettings
{
    public readonly Lastgame lastGame = new();

    public Leaving? leaving;

    /// <summary>The player has asked to leave the board.</summary>
    public bool isFireLeaveBoard => leaving is { isUnanswered: false };

    void forgetScreen()
    {
        users.endStake();
        leaving?.Destroy();
    }
}
