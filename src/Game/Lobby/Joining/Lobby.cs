namespace Game;

/// <summary>How far the player is on the way to a board. Every joining panel follows from this alone, so none can be left behind.</summary>
public enum Joinstage
{
    none,

    /// <summary>A public board is asked for, fills, or is about to open.</summary>
    versus,

    /// <summary>A team or a private board is asked for, and the set-up panel waits behind a cover.</summary>
    creating,
    teamCode,

    /// <summary>The own team is complete and waits for its opponents, or has them.</summary>
    teamComplete,
    removingTeam,

    /// <summary>A private board, or a game that runs already, is about to open.</summary>
    entering,
}

/// <summary>Leads from the player's choice to a seat: asks until the server answers, and opens the board once.</summary>
public sealed partial class Lobby : Component
{
    const double boardJoinTime = 5;
    const double longestFriendsWait = 2;
    const double longestInvitationWait = 8;

    /// <summary>After this long without progress a waiting panel offers its way back.</summary>
    const double patienceSeconds = 12;

    public static Lobby lobby { get; private set; } = null!;

    Routine? repeating, joiningByCode, sending;
    string requestName = "";
    Countdown patience;

    /// <summary>A request has gone out, and no board has opened since. Its game may have run while the line was down.</summary>
    bool mayHaveMissedGame;

    /// <summary>A request is out. Without one, an answer that names a seat or a code is a late copy.</summary>
    public bool hasAsked { get; private set; }

    /// <summary>What was last asked for. It outlives the resets, since an answer may come after the player has given up.</summary>
    (bool isPrivate, bool isTeam, string modeType, int betAmount) asked = (false, false, Gametype.classic, Multiplayersettings.usualBet);

    public Joinstage stage
    {
        get;
        private set
        {
            if (field != value)
                patience = Countdown.Of(patienceSeconds);
            field = value;
        }
    }

    /// <summary>The server has given the player a seat, or a place in a team.</summary>
    public bool isSeated { get; private set; }

    public bool mayGiveUp => stage != Joinstage.none && !patience.IsRunning && !isBoardOpening;

    bool isRequestWaiting => sending is { IsRunning: true } || state.isQueued(requestName);

    bool isTeamUp => asked is { isTeam: true, isPrivate: false };

    bool isBoardOpening => state.gameStarted || state.sceneLoadingStarted || opening is { IsRunning: true };

    internal static void create() => lobby = GameLoop.AddForRun(new Lobby());

    public void joinrandomBoard()
    {
        int playerType = state.maxPlayer;
        string request() =>
            Json.write(new Joinpublicboard(playerType, 0, asked.modeType, asked.betAmount, []), Lobbyrecords.Default.Joinpublicboard);
        ask("joinPublicBoard", request, Joinstage.versus, playerType);
    }

    public void createTeamBoard() =>
        ask("createTeam", () => teamOf("public", asked.modeType, asked.betAmount), Joinstage.creating, Rules.Seats.Count, "public");

    public void createPrivateTeamBoard() =>
        ask("createPrivateTeamBoard", () => teamOf("", asked.modeType, asked.betAmount), Joinstage.creating, Rules.Seats.Count);

    /// <param name="inviteeId">The player who is challenged to this board, if any.</param>
    public void createPrivateBoard(string inviteeId = "")
    {
        state.totalplayersinGame = 1;
        string request() => Json.write(new PrivateGame(asked.modeType, asked.betAmount, "", inviteeId), Lobbyrecords.Default.PrivateGame);
        ask("createPrivateBoard", request, Joinstage.creating, playerType: 0, inviteeId: inviteeId);
    }

    /// <param name="isTyped">The panel of the code shows the wait. After an invitation a cover does.</param>
    public void joinPrivateBoard(int code, bool isVip = false, bool isTyped = false)
    {
        asked = (isPrivate: true, isTeam: false, state.modeType, state.currentBestAmount);
        state.privateGameCode = code;
        hasAsked = true;
        bool isCovered = !isVip && !isTyped;
        if (isCovered)
            stage = Joinstage.creating;
        beginRequest("joinPrivateBoard");
        joiningByCode = Run(async () =>
        {
            await fethFriendsAsync();
            sendRequest(() => seatByCode(code, isVip));
            if (isCovered)
                await awaitSeatByInvitation();
        });
    }

    public void jointeamWithCode(string code)
    {
        asked = (isPrivate: false, isTeam: true, state.modeType, state.currentBestAmount);
        hasAsked = true;
        beginRequest("joinTeam");
        sendRequest(() => teamOf("", "", 0, code));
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

        // An unanswered request may have won a seat too.
        if (isSeated || repeating is { IsRunning: true })
            leaveSeat();
        abandon();
    }

    /// <summary>Ends every repeat and wait, and with them every joining panel.</summary>
    public void resetRefieBoardJoinMechanics()
    {
        if (Scenemanager.inLobby && isBoardOpening)
            After(0, askWhereTheBoardIs);
        stopRepeating();
        joiningByCode?.Stop();
        watching?.Stop();
        opening?.Stop();
        stage = Joinstage.none;
        teamMembers = [];
        opponentTeamMembers = [];
        residentStepsIn = null;
        isPartnersSeatKept = false;
        hasAsked = false;
        isSeated = false;
        privateteamBoardCreated = false;
    }

    protected override void Created()
    {
        listningtoEvents();
        Signals.authenticated.Listen(this, onAuthenticated);
        Signals.ownProfile.Listen(this, profile => state.holdExtrasAgainst(profile));
        Signals.serverMessageClosed.Listen(this, onErrorPanelClosed);
    }

    static string teamOf(string accessType, string modeType, int betAmount, string code = "") =>
        Json.write(new(accessType, modeType, betAmount, code), Lobbyrecords.Default.Team);

    static string seatByCode(int code, bool isVip = false) =>
        Json.write(new PrivateGame("", 0, $"{code}", "", isVipBoard: isVip), Lobbyrecords.Default.PrivateGame);

    /// <summary>Never through the queue: sent after a reconnect, it could cost the bet of a game that has started meanwhile.</summary>
    static void leaveSeat() => connection.emit("leaveBoard", Json.write(new Leaveboard(state.locationId), Lobbyrecords.Default.Leaveboard));

    static void reportBoardNotJoined()
    {
        if (tracker.issueAtGameStart)
            return;
        tracker.issueAtGameStart = true;
        state.InformServerAboutProblem("boardNotJoined");
    }

    void ask(string eventname, Func<string> request, Joinstage waiting, int playerType, string accessType = "", string inviteeId = "")
    {
        if (stage != Joinstage.none)
            return;
        beginRequest(eventname);
        asked = (state.isPrivate, state.isTeam, state.modeType, state.currentBestAmount);
        stage = waiting;
        hasAsked = true;
        state.iStartedGame = true;
        repeating = Run(async () =>
        {
            if (eventname == "createPrivateBoard" && state.socialAccount is not null)
                await fethFriendsAsync();
            sendRequest(request);
            await repeat(gamejoinRequest);
        });

        string gamejoinRequest() => Json.write(
            new Gamejoinrequest(playerType, 0, asked.modeType, asked.betAmount, accessType, inviteeId, []),
            Lobbyrecords.Default.Gamejoinrequest);
    }

    /// <summary>What is left of an earlier request would ask for a second game.</summary>
    void beginRequest(string eventname)
    {
        stopRepeating();
        joiningByCode?.Stop();
        requestName = eventname;
    }

    /// <summary>It is written only when it can go out, since it names what ads have earned, and that must be certain by then.</summary>
    void sendRequest(Func<string> request)
    {
        sending?.Stop();
        sending = Run(async () =>
        {
            await Until(() => connection.isAuthenticated && !state.extrasAreInDoubt);
            mayHaveMissedGame = true;
            state.sendAnew(requestName, request());
        });
    }

    /// <summary>The answer may have been lost after the seat was given, so the server is asked once where the player is.</summary>
    async Task awaitSeatByInvitation()
    {
        await Seconds(longestInvitationWait);
        if (isSeated)
            return;
        stopRepeating();
        stage = Joinstage.none;
        askWhereTheBoardIs();
        Genericbanner.banner.hideNotificationBanner("No answer came. Please try again.");
    }

    /// <summary>The waiting room of a private board lists the player's friends. If they don't come, it opens without them.</summary>
    async Task fethFriendsAsync()
    {
        if (state.friendsAreKnown)
            return;
        state.requestFriends();
        await Until(() => !state.fetchingFriends, longestFriendsWait);
    }

    Task repeat(Func<string> request) => this.every(boardJoinTime, () =>
    {
        if (Scenemanager.inLobby)
            sendRequest(request);
        reportBoardNotJoined();
    });

    /// <summary>A copy that still waits goes too: sent later, it would ask for a second game.</summary>
    void stopRepeating()
    {
        repeating?.Stop();
        sending?.Stop();
        state.deleteInstanceIfAlreadyExist(requestName);
    }

    /// <summary>
    /// In the lobby it ends the joining, unless the server holds a seat and its bet: a message frees neither.
    /// A board goes on, and needs what is known of it.
    /// </summary>
    void onErrorPanelClosed()
    {
        if (Scenemanager.inLobby && !isSeated && Vipboarduser.instance?.instanceofvipboard is null)
            state.partiallyClearData();
    }

    /// <summary>Back to where the player was before Start. What they brought along, a free undo or six, stays theirs.</summary>
    void abandon()
    {
        bool mayLackBet = isSeated || state.users.stake.isBooked;
        resetRefieBoardJoinMechanics();
        state.teamCode = 0;
        state.boardPlayers = [];
        state.usercanStartOrAcceptGameChallanges = true;
        state.iStartedGame = false;
        state.backFromGamePlay = false;
        state.isPrivate = false;
        state.isTeam = false;
        if (!mayLackBet || !Scenemanager.inLobby)
            return;

        // The purse on the screen may lack a bet that the server gives back now.
        state.users.endStake();
        state.requestOwnProfile();
    }

    /// <summary>A blocked player gets no refusal, only the server's error panel.</summary>
    void handleErrorCaseinGameStart(Payload error)
    {
        if (repeating is { IsRunning: true } && error["isPanelVisible"].Flag == true)
            abandon();
    }
}

public sealed record Leaveboard(int locationId);
