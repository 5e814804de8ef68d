namespace Game;

// The server's word on VIP boards. It counts only while their panel is open: a board has its own handlers of the same names.
public sealed partial class Reward
{
    static Viproomsmanager vipRooms => Viproomsmanager.instance;

    static Vipboarduser vipRoom => Vipboarduser.instance!;

    static IEnumerable<(string name, Action<Payload> handler)> vipAnswers =>
    [
        ("vipBoardsSent", inVipRooms(onVipBoardsSent)),
        ("modifiedVipBoardsSent", inVipRooms(onModifiedVipBoardsSent)),
        ("vipBoardCreated", inVipRooms(onVipBoardCreated)),
        ("vipBoardUpdated", inVipRooms(onVipBoardUpdated)),
        ("vipBoardDeleted", inVipRooms(onVipBoardDeleted)),
        ("vipMemberEjected", ofOwnRoom(onVipMemberEjected)),
        ("userLeft", ofOwnRoom(onVipUserLeft)),
        ("leaveBoardError", ofOwnRoom(_ => vipRoom.onVipLeaveBoardError())),
        ("startGameError", ofOwnRoom(_ => vipRoom.onStartRefused())),
        ("messageSent", ofOwnRoom(onVipMessageSent)),
    ];

    static Action<Payload> inVipRooms(Action<Payload> handler) => answer =>
    {
        if (Viproomsuimanager.instance is { isInUse: true })
            handler(answer);
    };

    /// <summary>News of a room that the player has left are none of the next one.</summary>
    static Action<Payload> ofOwnRoom(Action<Payload> handler) => inVipRooms(answer =>
    {
        if (!Lobby.lobby.isOutdated)
            handler(answer);
    });

    /// <summary>A whole list also makes up for any update of the own board that was lost.</summary>
    static void onVipBoardsSent(Payload answer)
    {
        var boards = MyListItemModelViprooms.readAll(answer);
        vipRooms.takeList(boards);
        if (boards.Find(board => board._id == vipRoom.userJoinedBoardId) is { } own)
            vipRoom.onBoardModified(own);
    }

    static void onModifiedVipBoardsSent(Payload answer)
    {
        var boards = MyListItemModelViprooms.readAll(answer);
        var deleted = answer["deletedBoardIds"].Texts ?? [];
        vipRooms.onModifiedBoardsRecieved(boards, deleted);
        var lost = boards.Where(board => !board.isWaiting || !board.seatsOwnPlayer).Select(board => board._id).Concat(deleted);
        if (lost.Contains(vipRoom.userJoinedBoardId))
            vipRoom.doubtSeat();
    }

    static void onVipBoardCreated(Payload answer) => vipRooms.onModifiedBoardsRecieved(MyListItemModelViprooms.readAll(answer), []);

    static void onVipBoardUpdated(Payload answer)
    {
        var boards = MyListItemModelViprooms.readAll(answer);
        vipRooms.onModifiedBoardsRecieved(boards.FindAll(board => vipRooms.modles.Any(row => row._id == board._id)), []);
        if (!Lobby.lobby.isOutdated)
            boards.ForEach(vipRoom.onBoardModified);
    }

    /// <summary>Only the end of the own board ends the wait; of any other, just the row goes.</summary>
    static void onVipBoardDeleted(Payload answer)
    {
        string boardId = answer.NeedText("boardId");
        if (boardId == vipRoom.userJoinedBoardId)
            vipRoom.onDisbanded();
        else
            vipRooms.removeBoardFromBoardList(boardId);
    }

    static void onVipMemberEjected(Payload answer)
    {
        if (answer["_id"].Text == connection.getuserId())
            vipRoom.onEjected();
    }

    static void onVipUserLeft(Payload answer) => vipRoom.onUserLeft(answer.needSeat("locationId"), answer["_id"].Text);

    static void onVipMessageSent(Payload answer) => vipRoom.onMessage(answer.needSeat("senderLocationId"), answer.NeedText("message"));
}
