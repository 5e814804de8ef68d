namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>By which the player last gave a seat up.</summary>
    public EventEmiter? leaveRequest;

    /// <summary>The server wrote what is being heard before it had handled the player's last request for a seat.</summary>
    public bool hearsOfEarlierSeat => connection.isOlderThan(Lobby.lobby.lastWish) == true;

    /// <summary>
    /// Playing again asks for a seat before the lobby asks for the profile. The wallet that comes then may lack the bet already,
    /// and not every server says so. So may the first wallet of a program that starts while its team gathers.
    /// </summary>
    public void noticeBetInWallet(long? coinsOnServer)
    {
        bool isSeated = Lobby.lobby.isSeated || !(connection.isLobbyLoaded || usercanStartOrAcceptGameChallanges);
        users.stake.presumeBooked(isSeated && (users.stake.isBooked || (coinsOnServer ?? users.coins) != users.coins));
    }
}
