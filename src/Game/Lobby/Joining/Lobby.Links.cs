namespace Game;

// Joining by a link. Unlike a typed code it is repeated until the server answers.
public sealed partial class Lobby
{
    Routine? linkRequest;

    /// <summary>From the first request until a seat or a refusal.</summary>
    public bool isJoiningByLink => linkRequest is { IsRunning: true };

    /// <summary>For an invitation. Open VIP rooms would take the server's answer for theirs.</summary>
    public static void closeOtherWaysIn()
    {
        Gametypehandler.handler?.hideEveryPanel();
        if (Viproomsuimanager.instance is { isOpen: true } vipRooms)
            vipRooms.hideVipRoomsPanel();
    }

    public void joinByLink(Gamelink link)
    {
        bool isTeam = link.kind == Linkkind.team;
        closeOtherWaysIn();
        asked = (isPrivate: !isTeam, isTeam, state.modeType, state.currentBestAmount);
        hasAsked = true;
        requestName = isTeam ? "joinTeam" : "joinPrivateBoard";
        if (!isTeam)
            state.privateGameCode = link.code;
        string request = isTeam
            ? teamOf("", "", 0, link.target)
            : Json.write(new PrivateGame("", 0, link.target, ""), Records.Default.PrivateGame);
        state.sendAnew(requestName, request);
        repeating?.Stop();
        repeating = Run(() => this.every(boardJoinTime, () => state.sendAnew(requestName, request)));
        linkRequest = repeating;
    }

    public void giveUpLink()
    {
        if (!isJoiningByLink)
            return;
        leaveSeat();
        abandon();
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
