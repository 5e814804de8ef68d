namespace Game;

/// <summary>Leads from the player's choice, or the server's word, to a board. How far it is lies in the <see cref="attempt"/>.</summary>
public sealed partial class Lobby : Component
{
    public const string endsSearchFirst = "Your last search is being ended";

    public static Lobby lobby { get; private set; } = null!;

    /// <summary>The last way to a board. Once it has ended, a game may still come of it, unless the server names the board before.</summary>
    Joinattempt? latest;

    Routine? finishing;

    /// <summary>The board from which the player has come home, once they are back.</summary>
    public string lastOpenedBoardId { get; set; } = "";

    /// <summary>None: the player is on the way to no board, and sits at none.</summary>
    public Joinattempt? attempt => latest is { IsAlive: true } ? latest : null;

    public Joinstage stage => attempt?.stage ?? Joinstage.none;

    public bool isSeated => attempt is { isSeated: true };

    /// <summary>A request for this board has gone out. Otherwise the player has come to it by the server's word alone.</summary>
    public bool hasAsked => attempt is { sent: not null };

    /// <summary>From the first request until a seat or a refusal.</summary>
    public bool isJoiningByLink => attempt is { request.isLink: true, awaitsAnswer: true };

    public bool mayGiveUp => attempt is { hasLostPatience: true } && !isBoardOpening;

    public bool mayRemoveTeam => attempt is { mayRemoveTeam: true } && !isBoardOpening;

    /// <summary>The server has not heard yet that the last seat was given up. No other is asked for before: its game may have begun.</summary>
    public bool isEndingSearch => state.leaveRequest is { isAcknowledged: false } && connection.isOlderThan(left) == true;

    /// <summary>It was given up, its game may run, and this server doesn't tell what it answers.</summary>
    bool awaitsWordOnLastSeat =>
        state.leaveRequest is { isAnswered: false } && connection.isOlderThan(left) is null && !connection.tellsWhatItHasHandled;

    Sending left => state.leaveRequest?.sending ?? default;

    bool isBoardOpening => state.board.gameStarted || attempt is { isOpening: true };

    internal static void create() => lobby = GameLoop.AddForRun(new Lobby());

    /// <summary>For an invitation, given or taken. Open VIP rooms would take the server's answer for theirs.</summary>
    public static void closeOtherWaysIn()
    {
        Gametypehandler.handler?.hideEveryPanel();
        if (Viproomsuimanager.instance is { isOpen: true } vipRooms)
            vipRooms.hideVipRoomsPanel();
    }

    public void joinrandomBoard(Gameterms terms) => start(terms, Joinrequest.publicBoard(terms));

    public void createTeamBoard(Gameterms terms) => start(terms, Joinrequest.team(terms));

    public void createPrivateTeamBoard(Gameterms terms) => start(terms, Joinrequest.team(terms));

    public void createPrivateBoard(Gameterms terms, string inviteeId = "") => start(terms, Joinrequest.privateBoard(terms, inviteeId));

    /// <param name="isTyped">The panel of the code shows the wait. After an invitation a cover does.</param>
    public void joinPrivateBoard(int code, bool isVip = false, bool isTyped = false)
    {
        var waitsAs = isVip || isTyped ? Joinstage.none : Joinstage.creating;
        begin(Gameterms.usual with { isPrivate = true }, Joinrequest.seatByCode(code, isVip) with { waitsAs = waitsAs });
    }

    public void jointeamWithCode(string code) => begin(Gameterms.usual with { isTeam = true }, Joinrequest.seatInTeam(code));

    public void createPrivateBoardWhenLinkClick(int code)
    {
        closeOtherWaysIn();
        begin(Gameterms.usual with { isPrivate = true }, Joinrequest.seatByCode(code).asLink());
    }

    public void createTeamBoardWhenLinkClick(int code)
    {
        closeOtherWaysIn();
        begin(Gameterms.usual with { isTeam = true }, Joinrequest.seatInTeam($"{code}").asLink());
    }

    /// <summary>Gives up a link that has found no seat yet.</summary>
    public void stopTimerToRefireEvenet()
    {
        if (isJoiningByLink)
            abandon();
    }

    /// <summary>The way back from a wait that leads nowhere. Should the game start after all, the player is still led into it.</summary>
    public void giveUp()
    {
        if (!mayGiveUp)
            return;
        if (stage == Joinstage.teamComplete)
        {
            removeTeam();
            return;
        }

        if (isSeated)
            leaveSeat();
        abandon();
    }

    public void removeTeam()
    {
        if (!isBoardOpening && stage is Joinstage.teamCode or Joinstage.teamComplete)
            attempt!.removeTeam();
    }

    /// <summary>Ends every repeat and wait, and with them every joining panel.</summary>
    public void resetRefieBoardJoinMechanics()
    {
        attempt?.Destroy();
    }

    protected override void Created()
    {
        listningtoEvents();
        Signals.authenticated.Listen(this, onAuthenticated);
        Signals.ownProfile.Listen(this, _ => onOwnProfile());
        Signals.serverMessageClosed.Listen(this, onErrorPanelClosed);
    }

    protected override void Destroyed() => attempt?.Destroy();

    void start(Gameterms terms, Joinrequest request)
    {
        if (stage == Joinstage.none)
            begin(terms, request);
    }

    void begin(Gameterms terms, Joinrequest request)
    {
        // The same code once more is the same request: the seat that it may have won already is kept.
        if (attempt is { awaitsAnswer: true, request: { code: not "" } open } && (open.eventName, open.code) == (request.eventName, request.code))
        {
            attempt.ask();
            return;
        }

        giveSeatBack();
        resetRefieBoardJoinMechanics();

        // A late word on the last seat would pass for one on this. On a new line none comes.
        if (awaitsWordOnLastSeat)
            connection.reconnect();
        latest = GameLoop.AddForRun(new Joinattempt(terms, request));
    }

    /// <summary>Never through the queue: sent after a reconnect, it could cost the bet of a game that has started meanwhile.</summary>
    void leaveSeat()
    {
        var leaving = new EventEmiter("leaveBoard", Leaveboard.request(state.board.locationId, isSearch: connection.tellsWhatItHasHandled));
        if (!connection.emit(leaving.eventName, leaving.data, _ => leaving.isAcknowledged = true))
            return;
        leaving.sending = connection.lastSending;
        state.leaveRequest = leaving;
    }

    /// <summary>The server may give the seat that was asked for, or has given it already.</summary>
    void giveSeatBack()
    {
        if (attempt is { awaitsAnswer: true, sent: not null })
            leaveSeat();
    }

    /// <summary>Back to where the player was before Start.</summary>
    public void abandon()
    {
        giveSeatBack();
        bool mayLackBet = isSeated || state.users.stake.isBooked;
        state.partiallyClearData();
        state.usercanStartOrAcceptGameChallanges = true;

        // The purse on the screen may lack a bet that the server gives back now.
        if (mayLackBet)
            state.requestOwnProfile();
    }
}
