namespace Game;

public sealed partial class Multiplayersettings
{
    /// <summary>The board scene has been asked for. It is asked for once in a game.</summary>
    public bool sceneLoadingStarted;

    /// <summary>By which the player last gave a seat up.</summary>
    public EventEmiter? leaveRequest;

    /// <summary>The server wrote what is being heard before it had handled the player's last request for a seat.</summary>
    public bool hearsOfEarlierSeat => connection.isOlderThan(Lobby.lobby.lastWish) == true;

    /// <summary>Of the board that is joined or played. Who learns more of them takes them over as a whole.</summary>
    public Gameterms terms => new(modeType, currentBestAmount, maxPlayer, isPrivate, isTeam, isVip);

    public void takeTerms(Gameterms terms)
    {
        modeType = terms.modeType;
        currentBestAmount = terms.betAmount;
        maxPlayer = terms.players;
        isPrivate = terms.isPrivate;
        isTeam = terms.isTeam;
        isVip = terms.isVip;
    }

    /// <summary>
    /// Playing again asks for a seat before the lobby asks for the profile. The wallet that comes then may lack the bet already,
    /// and not every server says so. So may the first wallet of a program that starts while its team gathers.
    /// </summary>
    public void noticeBetInWallet(long? coinsOnServer)
    {
        bool isSeated = Lobby.lobby.isSeated || !(connection.isLobbyLoaded || usercanStartOrAcceptGameChallanges);
        users.stake.presumeBooked(isSeated && (users.stake.isBooked || (coinsOnServer ?? users.coins) != users.coins));
    }

    void forgetJoining()
    {
        Lobby.lobby.resetRefieBoardJoinMechanics();
        boardPlayers = [];
        rejoinedBoard = null;
        sceneLoadingStarted = false;
    }
}
