namespace Game;

// Joining by a link. Unlike a typed code it is repeated until the server answers.
public sealed partial class Lobby
{
    Routine? linkRequest;

    /// <summary>From the first request until a seat or a refusal.</summary>
    public bool isJoiningByLink => linkRequest is { IsRunning: true };

    /// <summary>For an invitation, given or taken. Open VIP rooms would take the server's answer for theirs.</summary>
    public static void closeOtherWaysIn()
    {
        Gametypehandler.handler?.hideEveryPanel();
        if (Viproomsuimanager.instance is { isOpen: true } vipRooms)
            vipRooms.hideVipRoomsPanel();
    }

    public void createPrivateBoardWhenLinkClick(int code)
    {
        state.privateGameCode = code;
        joinByLink(isTeam: false, () => seatByCode(code));
    }

    public void createTeamBoardWhenLinkClick(int code) => joinByLink(isTeam: true, () => teamOf("", "", 0, $"{code}"));

    /// <summary>Gives up a link that has found no seat yet.</summary>
    public void stopTimerToRefireEvenet()
    {
        if (!isJoiningByLink)
            return;
        leaveSeat();
        abandon();
    }

    void joinByLink(bool isTeam, Func<string> request)
    {
        closeOtherWaysIn();
        asked = (isPrivate: !isTeam, isTeam, state.modeType, state.currentBestAmount);
        hasAsked = true;
        beginRequest(isTeam ? "joinTeam" : "joinPrivateBoard");
        sendRequest(request);
        startTimerToRefireinCaseOfFailure(request);
    }

    void startTimerToRefireinCaseOfFailure(Func<string> request)
    {
        repeating = Run(() => this.every(boardJoinTime, () => sendRequest(request)));
        linkRequest = repeating;
    }

    /// <summary>True if the refusal was a link's. Whoever follows the link says so.</summary>
    bool endsLink()
    {
        if (!isJoiningByLink)
            return false;
        abandon();
        return true;
    }
}
