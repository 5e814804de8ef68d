namespace Game;

/// <summary>The player's seat at a VIP board, from the request to the game. The server owns the board; this follows its word.</summary>
public sealed partial class Vipboarduser : Component
{
    const int hostSeat = 0;

    /// <summary>No answer is sent twice. When one is this late, the server is asked where the player stands.</summary>
    const double overdueSeconds = 5;

    public static Vipboarduser? instance { get; private set; }

    /// <summary>The places that leavers have left open. A board lists its players without their seats, and so without these gaps.</summary>
    readonly SortedSet<int> vacated = [];

    /// <summary>The own profile has come during the wait, so the purse is shown without the bet already.</summary>
    bool isBetBooked;

    /// <summary>The request to leave waits for the word that the room is still one: in a game it would cost the bet.</summary>
    bool isLeavingHeldBack;

    bool isLeaving, isInDoubt;
    double unanswered;

    /// <summary>The own board; none until the server has given the player a seat.</summary>
    public MyListItemModelViprooms? instanceofvipboard { get; private set; }

    public string? userJoinedBoardId => instanceofvipboard?._id;

    /// <summary>The own seat.</summary>
    public int? userId { get; private set; }

    /// <summary>A seat has been asked for, and the waiting room is not open yet.</summary>
    public bool isAsking => rooms.hostsOrJoins && instanceofvipboard is null;

    static Viproomsmanager rooms => Viproomsmanager.instance;

    static Viproomsuimanager panel => Viproomsuimanager.instance!;

    bool awaitsServer => gameStartRoutine is not { IsRunning: true } && (isAsking || isLeaving || isInDoubt || hasRunOut);

    public void onPrivateBoardCreated(Payload answer)
    {
        if (instanceofvipboard is not null)
            return;
        var (modeType, playerType, bet) = panel.hostedTerms;
        VipBoardPlayerRow[] host = [VipBoardPlayerRow.of(Boardplayer.own())];
        takeRole(answer.needSeat("locationId"), isHost: true);
        takeBoard(new(answer.NeedText("boardId"), answer.NeedInt("code"), modeType, playerType, Boardstate.waitingRoom, bet, host));
    }

    /// <summary>The room opens with the board's first update.</summary>
    public void onBoardJoined(Payload answer)
    {
        userId = answer.needSeat("locationId");
        rooms.isJoiningVipPrivateBoard = !rooms.isCreatedVipPrivateBoard;
    }

    /// <summary>A refusal that meets a seated player was meant for a second request, and leaves the seat alone.</summary>
    public void onRefused(Payload refusal)
    {
        if (instanceofvipboard is null)
            resetLeaveState();
        Viproomsuimanager.say(Lobby.reasonOf(refusal, "Failed to Join Game"));
    }

    /// <summary>A board that doesn't seat the player is somebody else's, or the own one as it was before.</summary>
    public void onBoardModified(MyListItemModelViprooms board)
    {
        if (rooms.hostsOrJoins && board.seatsOwnPlayer && (userJoinedBoardId ?? board._id) == board._id)
            takeBoard(board);
    }

    /// <summary>Rebuilds the room after a reconnect or a new start of the program.</summary>
    public void resumeGame(Boardstate snapshot)
    {
        var players = Boardplayer.readAll(snapshot.players).FindAll(player => player.isSeated);
        players.Sort((one, other) => placeOf(one.locationId) - placeOf(other.locationId));
        if (players.Find(player => player.isOwn) is not { } own)
            return;
        var listed = rooms.modles.FirstOrDefault(row => row._id == snapshot.boardId);
        long bet = own.raw["betAmount"].Long ?? listed?.betAmount ?? 0;
        if (hasRunOut)
            resetTimer();
        isLeaving = false;
        isInDoubt = false;
        takeRole(own.locationId, isHost: own.locationId == hostSeat);
        panel.showVipRoomsPanel();
        int seats = listed?.playerType ?? snapshot.playerType;
        VipBoardPlayerRow[] rows = [.. players.Select(VipBoardPlayerRow.of)];
        takeBoard(new(snapshot.boardId, snapshot.code, snapshot.modeType, seats, snapshot.status, bet, rows));
        vacated.Clear();
        vacated.UnionWith(Enumerable.Range(0, Rules.Seats.Count).Except(players.Select(player => placeOf(player.locationId))));
        if (isLeavingHeldBack)
            leaveBoard();
        isLeavingHeldBack = false;
    }

    public void onUserLeft(int seat, string? playerId)
    {
        if (instanceofvipboard is not { } board)
            return;
        if (playerId is null ? seat == userId : playerId == connection.getuserId())
        {
            resetLeaveState();
            return;
        }

        playerId ??= playerAt(seat)?._id;
        if (board.playerslist.All(player => player._id != playerId))
            return;
        takeBoard(board with { playerslist = [.. board.playerslist.Where(player => player._id != playerId)] });
        vacated.Add(placeOf(seat));
        Sounds.sounds.playUserLeftSound();
    }

    /// <summary>By the list the player waits there no longer. If the room's own news of that stays out, the server is asked.</summary>
    public void doubtSeat() => isInDoubt = true;

    public void onEjected()
    {
        if (!rooms.hostsOrJoins)
            return;
        resetLeaveState();
        Viproomsuimanager.say("You have been removed from the room!");
    }

    /// <summary>The own board is gone, or the server knows of no seat of the player.</summary>
    public void onDisbanded()
    {
        if (isAsking)
            Viproomsuimanager.say("Failed to Join Game");
        else if (rooms.isJoiningVipPrivateBoard && !isLeaving)
            Viproomsuimanager.say("The room has been disbanded");
        if (userJoinedBoardId is { } boardId && (rooms.isCreatedVipPrivateBoard || !isLeaving))
            rooms.removeBoardFromBoardList(boardId);
        resetLeaveState();
    }

    /// <summary>The room stays until the server confirms it.</summary>
    public void leaveBoard()
    {
        if (instanceofvipboard is not { } board || !mayLeave)
            return;
        isLeaving = true;
        int seat = userId ?? Rules.Seats.Order[board.playerslist.TakeWhile(player => !player.isOwn).Count()];
        state.sendAnew("leaveBoard", Json.write(new Leaveboard(seat), Lobbyrecords.Default.Leaveboard));
    }

    /// <summary>The room stays open. Should the refusal mean that the player has left already, the server will say so next.</summary>
    public void onVipLeaveBoardError()
    {
        state.deleteInstanceIfAlreadyExist("leaveBoard");
        panel.adapter.blockRequests();
        if (isLeaving)
            askWhereTheSeatIs();
    }

    protected override void Created()
    {
        instance = this;
        connection.listen(this, [("profileSent", onProfileSent)]);
        Signals.authenticated.Listen(this, onAuthenticated);
    }

    protected override void Update(float seconds)
    {
        updateCountdown();
        isLeavingHeldBack |= isLeaving && !connection.isAuthenticated;
        if (isLeavingHeldBack)
            state.removeLeaveBoardFromQueue();
        unanswered = awaitsServer && connection.isAuthenticated ? unanswered + seconds : 0;
        if (unanswered >= overdueSeconds)
            askWhereTheSeatIs();
    }

    protected override void Destroyed()
    {
        instance = null;
        rooms.isCreatedVipPrivateBoard = false;
        rooms.isJoiningVipPrivateBoard = false;
    }

    /// <summary>The second player sits opposite the first, so seats 1 and 2 change places.</summary>
    static int placeOf(int seat) => Math.Max(0, Rules.Seats.Order.IndexOf(seat));

    VipBoardPlayerRow? playerAt(int seat) =>
        instanceofvipboard?.playerslist.ElementAtOrDefault(placeOf(seat) - vacated.Count(gap => gap < placeOf(seat)));

    void askWhereTheSeatIs()
    {
        unanswered = 0;
        connection.emit("sendBoardState", Json.empty);
    }

    void onAuthenticated(bool notInGame)
    {
        if (notInGame && instanceofvipboard is not null)
            onDisbanded();
        if (panel.isInUse)
            rooms.requestVipBoards();
    }

    void onProfileSent(Payload profile) => isBetBooked |= instanceofvipboard is not null && Fetchprofile.isOwn(profile);

    void takeRole(int seat, bool isHost)
    {
        userId = seat;
        rooms.isCreatedVipPrivateBoard = isHost;
        rooms.isJoiningVipPrivateBoard = !isHost;
    }

    void takeBoard(MyListItemModelViprooms board)
    {
        int arrivals = board.playerslist.Count - (instanceofvipboard?.playerslist.Count ?? 0);
        vacated.ExceptWith([.. vacated.Take(arrivals)]);
        if (arrivals > 0)
            Sounds.sounds.playEmojiSound();
        if (instanceofvipboard is null)
            panel.openWaitingForRoomJoin();
        instanceofvipboard = board;
        enableGameStartTimer(board);
        setDataOnWaitingPlayerPanel(board);
    }

    /// <summary>Back to the plain list. The bet has gone back into the wallet, which a profile from the wait showed without it.</summary>
    void resetLeaveState()
    {
        if (instanceofvipboard is not null)
            state.requestOwnProfile();
        rooms.isCreatedVipPrivateBoard = false;
        rooms.isJoiningVipPrivateBoard = false;
        state.usercanStartOrAcceptGameChallanges = true;
        state.removeLeaveBoardFromQueue();
        Lobby.lobby.resetRefieBoardJoinMechanics();
        forgetRoom();
    }

    void forgetRoom()
    {
        instanceofvipboard = null;
        userId = null;
        isLeaving = false;
        isLeavingHeldBack = false;
        isInDoubt = false;
        isBetBooked = false;
        vacated.Clear();
        gameStartRoutine?.Stop();
        resetTimer();
        hieChatBubblesAndEmojiButtons();
        panel.closeWaitingForRoomJoin();
    }
}
