namespace Game;

public sealed partial class Multiplayersettings
{
    public readonly Lastgame lastGame = new();

    public Leaving? leaving;

    /// <summary>The player has asked to leave the board.</summary>
    public bool isFireLeaveBoard => leaving is { isUnanswered: false };

    /// <summary>
    /// Playing again asks for a seat before the lobby asks for the profile. The wallet that comes then may lack the bet already,
    /// and not every server says so. So may the first wallet of a program that starts while its team gathers.
    /// </summary>
    public void noticeBetInWallet(long? coinsOnServer)
    {
        bool isSeated = Lobby.lobby.isSeated || !(connection.isLobbyLoaded || usercanStartOrAcceptGameChallanges);
        users.stake.presumeBooked(isSeated && (users.stake.isBooked || (coinsOnServer ?? users.coins) != users.coins));
    }

    void forgetScreen()
    {
        users.endStake();
        leaving?.Destroy();
    }
}
