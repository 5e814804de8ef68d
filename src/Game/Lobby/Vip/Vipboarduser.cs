namespace Game;

/// <summary>The player's seat at a VIP board, from the request to the game. The server owns the board; this follows its word.</summary>
public sealed partial class Vipboarduser : Component
{
    const int hostSeat = 0;

    /// <summary>No answer is sent twice. When one is this late, the server is asked where the player stands.</summary>
    const double overdueSeconds = 5;

    public static Vipboarduser? instance { get; private set; }

    /// <summary>The own board; none until the server has given the player a seat.</summary>
    public MyListItemModelViprooms? instanceofvipboard => stay?.board;

    public string? userJoinedBoardId => instanceofvipboard?._id;

    /// <summary>The own seat.</summary>
    public int? userId => stay?.seat;

    /// <summary>A seat has been asked for, and the waiting room is not open yet.</summary>
    public bool isAsking => stay is { board: null };

    static Vipstay? stay => Lobby.lobby.vipStay;

    static Viproomsmanager rooms => Viproomsmanager.instance;

    static Viproomsuimanager panel => Viproomsuimanager.instance!;

    public void onPrivateBoardCreated(Payload answer, Gameterms terms)
    {
        VipBoardPlayerRow[] host = [VipBoardPlayerRow.of(Boardplayer.own())];
        stay!.seat = answer.needSeat("locationId");
        takeBoard(new(
            answer.NeedText("boardId"), answer.NeedInt("code"), terms.modeType, terms.players, Boardstate.waitingRoom, terms.betAmount, host));
    }

    /// <summary>A board that doesn't seat the player is somebody else's, or the own one as it was before.</summary>
    public void onBoardModified(MyListItemModelViprooms board)
    {
        if (stay is not null && board.seatsOwnPlayer && (userJoinedBoardId ?? board._id) == board._id)
            takeBoard(board);
    }

    /// <summary>Rebuilds the room after a reconnect or a new start of the program.</summary>
    public void resumeGame(Boardstate snapshot)
    {
        var players = Boardplayer.readAll(snapshot.players).FindAll(player => player.isSeated);
        players.Sort((one, other) => Vipstay.placeOf(one.locationId) - Vipstay.placeOf(other.locationId));
        if (players.Find(player => player.isOwn) is not { } own)
            return;
        var listed = rooms.modles.FirstOrDefault(row => row._id == snapshot.boardId);
        long bet = own.raw["betAmount"].Long ?? listed?.betAmount ?? 0;
        int seats = listed?.playerType ?? snapshot.playerType;
        var before = stay;
        var resumed = new Vipstay(isHost: own.locationId == hostSeat)
        {
            seat = own.locationId,
            board = before?.board,
            countdown = before is { hasRunOut: false } ? before.countdown : null,
        };
        Lobby.lobby.sitInVipRoom(resumed);
        panel.showVipRoomsPanel();
        VipBoardPlayerRow[] rows = [.. players.Select(VipBoardPlayerRow.of)];
        takeBoard(new(snapshot.boardId, snapshot.code, snapshot.modeType, seats, snapshot.status, bet, rows));
        resumed.noteSeats(players.Select(player => player.locationId));
        if (before is { leaving: Vipleaving.heldBack })
            leaveBoard();
    }

    public void onUserLeft(int seat, string? playerId)
    {
        if (stay is not { board: { } board } room)
            return;
        if (playerId is null ? seat == userId : playerId == connection.getuserId())
        {
            state.leaveRequest?.isAnswered = true;
            Lobby.lobby.abandon();
            return;
        }

        playerId ??= room.playerAt(seat)?._id;
        if (board.playerslist.All(player => player._id != playerId))
            return;
        takeBoard(board with { playerslist = [.. board.playerslist.Where(player => player._id != playerId)] });
        room.vacate(seat);
        Sounds.sounds.playUserLeftSound();
    }

    public void doubtSeat() => stay?.isInDoubt = true;

    public void onEjected()
    {
        if (stay is null)
            return;
        Lobby.lobby.abandon();
        Viproomsuimanager.say("You have been removed from the room!");
    }

    /// <summary>The own board is gone, or the server knows of no seat of the player.</summary>
    public void onDisbanded()
    {
        if (stay is not { } room)
            return;
        bool isLeaving = room.leaving != Vipleaving.no;
        if (room.board is null)
            Viproomsuimanager.say("Failed to Join Game");
        else if (!room.isHost && !isLeaving)
            Viproomsuimanager.say("The room has been disbanded");
        if (room.board is { } board && (room.isHost || !isLeaving))
            rooms.removeBoardFromBoardList(board._id);
        Lobby.lobby.abandon();
    }

    /// <summary>The room stays until the server confirms it.</summary>
    public void leaveBoard()
    {
        if (stay is not { board: { } board } room || !mayLeave)
            return;
        room.leaving = Vipleaving.asked;
        int seat = room.seat ?? Rules.Seats.Order[board.playerslist.TakeWhile(player => !player.isOwn).Count()];
        state.leaveRequest = state.sendAnew("leaveBoard", Leaveboard.request(seat));
    }

    /// <summary>The room stays open. Should the refusal mean that the player has left already, the server will say so next.</summary>
    public void onVipLeaveBoardError()
    {
        state.deleteInstanceIfAlreadyExist("leaveBoard");
        panel.adapter.blockRequests();
        if (stay is { leaving: not Vipleaving.no } room)
            askWhereTheSeatIs(room);
    }

    protected override void Created()
    {
        instance = this;
        Signals.authenticated.Listen(this, onAuthenticated);
    }

    protected override void Update(float seconds)
    {
        updateCountdown();
        if (stay is not { } room)
            return;
        view.chatMessages.IsEnabled = !ownPhrases.isUsedUp;
        if (room.leaving == Vipleaving.asked && !connection.isAuthenticated)
            room.leaving = Vipleaving.heldBack;
        if (room.leaving == Vipleaving.heldBack)
            state.removeLeaveBoardFromQueue();
        bool owesAnswer = room.leaving != Vipleaving.no || room.isInDoubt || room.hasRunOut;
        room.unanswered = owesAnswer && !hasStarted && connection.isAuthenticated ? room.unanswered + seconds : 0;
        if (room.unanswered >= overdueSeconds)
            askWhereTheSeatIs(room);
    }

    protected override void Destroyed() => instance = null;

    static void askWhereTheSeatIs(Vipstay room)
    {
        room.unanswered = 0;
        Whereabouts.ask();
    }

    void onAuthenticated(bool notInGame)
    {
        if (notInGame && instanceofvipboard is not null)
            onDisbanded();
        if (panel.isInUse)
            rooms.requestVipBoards();
    }

    void takeBoard(MyListItemModelViprooms board)
    {
        Lobby.lobby.sitInVipRoom(stay!);
        if (stay!.take(board) > 0)
            Sounds.sounds.playEmojiSound();
        setDataOnWaitingPlayerPanel(board);
    }
}
