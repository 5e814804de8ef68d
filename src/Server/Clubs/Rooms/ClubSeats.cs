using Wire;

namespace Server;

/// <summary>A room's channel is open to those who are in the room, and passes on the voices of those who sit.</summary>
public sealed class ClubSeats
{
    readonly ClubRooms _rooms;

    public ClubSeats(GameServer server)
    {
        _rooms = server.Feature<ClubRooms>();
        _rooms.Left += OnLeft;
        _rooms.Closed += room => room.Voice.Close();
        server.Voice.Offer("club", (account, id) => _rooms.RoomOf(account) is { } room && room.Club.Id == id ? room.Voice : null);
        OnSeatRequest(server, "assignMic", (room, visitor, request) => room.Sit(visitor, request["position"].Int ?? -1));
        OnSeatRequest(server, "leaveMic", (room, visitor, _) => room.Rise(visitor));
        OnSeatRequest(server, "clubMicList", (_, _, _) => false);
        server.Club.On("muteUnmuteMic", NoteMute);
    }

    static void OnLeft(ClubRoom room, Account visitor)
    {
        room.Rise(visitor);
        room.Voice.ThrowOut(visitor.Id);

        // What the others have silenced stays so for their visit.
        room.Mutes.RemoveWhere(mute => mute.Listener == visitor);
    }

    /// <summary>The whole room is told of a change. Where nothing changes, or that takes a while, the sender gets the list alone.</summary>
    void OnSeatRequest(GameServer server, string name, Func<ClubRoom, Account, Payload, bool> change) =>
        server.Club.On(name, (session, request) =>
        {
            if (_rooms.RoomNamed(session, request["clubId"]) is not { } room)
                session.Send("blocked");
            else if (!change(room, session.Account, request) || room.ShowsSeatsLater)
                session.Send("clubMicListSent", ClubForms.Seats(room, session));
        });

    /// <summary>Only noted for the cards. Nobody can silence another for anybody else.</summary>
    void NoteMute(Session session, Payload request)
    {
        var room = _rooms.RoomNamed(session, request["clubId"]);
        if (room?.Visitors.FirstOrDefault(visitor => visitor.Id == request["userId"].Text) is not { } speaker)
            return;

        if (request["state"].Flag == true)
            room.Mutes.Add((session.Account, speaker));
        else
            room.Mutes.Remove((session.Account, speaker));
    }
}
