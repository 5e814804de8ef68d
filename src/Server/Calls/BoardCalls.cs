namespace Server;

/// <summary>Gives each running board one voice room, for those who play there: a video call for two, a conference for more.</summary>
public sealed class BoardCalls
{
    /// <summary>For so long somebody who has lost the line finds the conference of a board that has closed.</summary>
    const double SecondsKept = 60;

    readonly GameServer _server;
    readonly Dictionary<Board, BoardRoom> _rooms = [];
    readonly Allowance _invitations;

    internal BoardCalls(GameServer server)
    {
        _server = server;
        _invitations = new(server.Time, times: 6, seconds: 20);
        server.Voice.Offer("callapp", RoomFor<VideoCall>);
        server.Voice.Offer("conferenceapp", RoomFor<Conference>);
        On("requestCall", Request);
        On("acceptCall", (call, player) => call.Accept(player));
        On("rejectCall", (call, player) => call.End(player, "callRejected", new() { ["receiverLocationId"] = player.Seat }));
        On("cancelCall", (call, player) => call.End(player, "callCancelled", new() { ["callerLocationId"] = player.Seat }));
        On("sendCallError", (call, player) => call.End(player, "callErrorSent", []));
        On("callErrorSent", (call, player) => call.End(player, "callErrorSent", []));
        server.Boards.Started += board => RoomOf(board);
        server.Boards.Settled += (board, player, _) => _rooms.GetValueOrDefault(board)?.EndGameOf(player);
        server.Boards.Left += (board, player) => _rooms.GetValueOrDefault(board)?.Dismiss(player);
        server.Boards.Closed += OnClosed;
    }

    void On(string name, Action<VideoCall, Player> handler) => _server.Boards.On(name, (board, player, _) =>
    {
        if (board.IsStarted && !player.IsSettled && RoomOf(board) is VideoCall call)
            handler(call, player);
    });

    void Request(VideoCall call, Player caller)
    {
        if (call.MayInvite(caller) && _invitations.TryUse(caller.Account.Id))
            call.Invite(caller);
        else
            call.Refuse(caller);
    }

    RelayRoom? RoomFor<TRoom>(Account account, string boardId) where TRoom : BoardRoom
    {
        // Who has finished belongs to no board any more, but still talks to those of this one.
        var board = _server.Boards.Of(account) ?? _rooms.Keys.FirstOrDefault(known => known.Id == boardId);
        if (board is not { IsStarted: true } || board.Id != boardId || board.PlayerOf(account) is not { } player)
            return null;
        return RoomOf(board) is TRoom room && room.IsOpenTo(player) ? room.Relay : null;
    }

    /// <summary>A board that was loaded after a restart gets its room when somebody asks for it.</summary>
    BoardRoom RoomOf(Board board)
    {
        if (!_rooms.ContainsKey(board))
            _rooms[board] = board.Players.Count == 2 ? new VideoCall(_server, board) : new Conference(_server, board);
        return _rooms[board];
    }

    void OnClosed(Board board)
    {
        if (_rooms.GetValueOrDefault(board) is Conference)
            CloseOnceEmpty(board);
        else
            Close(board);
    }

    /// <summary>The players talk on at the result until they go home.</summary>
    void CloseOnceEmpty(Board board) => _server.After(SecondsKept, () =>
    {
        if (_rooms[board].Relay.People.Any())
            CloseOnceEmpty(board);
        else
            Close(board);
    });

    void Close(Board board)
    {
        if (_rooms.Remove(board, out var room))
            room.Close();
    }
}
