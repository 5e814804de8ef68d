/*
 * Each handler makes a Doorway for its request and runs a chain of checks that ends at the first
 * refusal. Only then does it seat the player, answer them and call Announce, which shows the
 * change and begins or ends the countdown. Join and JoinRandom share Admit for this; Create opens
 * a room first and raises no Entered, since its player hosts.
 */
using Rules;
using Wire;

namespace Server;

// The three ways to a seat: hosting, a room's code, and chance.
sealed partial class VipRooms
{
    const string MembersOnly = "VIP rooms are for members";
    const string NoFreeSeat = "No room has a free seat";

    /// <summary>
    /// A request without the flag is passed over in silence: a missing flag is null, and null ==
    /// true is false.
    /// </summary>
    static Action<Session, Payload> IfVip(Action<Session, Payload> handler) => (session, request) =>
    {
        if (request["isVipBoard"].Flag == true)
            handler(session, request);
    };

    static void AnswerCreated(Board room, Player host) => room.Send(host, "privateBoardCreated", Doorway.Created(room, host));

    static void AnswerJoined(Board room, Player guest) => room.Send(guest, "boardJoined", Doorway.SeatOf(guest));

    static Action<Board, Player> WithRoom(Action<Board, Player> answer) => (room, player) =>
    {
        answer(room, player);
        room.Send(player, "vipBoardUpdated", viewer => Update(room, viewer));
    };

    bool IsMember(Doorway door, Session session) => door.Check(session.Account.IsMember(_server.Now), MembersOnly);

    void Create(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "createPrivateBoardError", showsMessage: true);
        int seatCount = request["playerType"].Int ?? 0;
        if (!door.Check(seatCount is 2 or Seats.Count, Doorway.NotOffered) || door.ReadTerms(Tables.VipBets, seatCount) is not { } asked)
            return;
        // Set before the comparison and CanPay, so that both see the very terms the room is opened
        // with.
        var terms = asked with { IsPrivate = true, IsVip = true };
        bool IsAskedFor(Board own) => own.Terms == terms && HostOf(own)?.Account == session.Account;
        if (!door.IsFree(IsAskedFor, WithRoom(AnswerCreated)) || !IsMember(door, session) || !door.CanPay(terms))
            return;
        var room = _hall.Open(terms);
        AnswerCreated(room, room.Seat(session.Account, door.Extras));
        Announce(room);
    }

    void Join(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "joinPrivateBoardError", showsMessage: true);
        var room = door.Named;
        if (!door.IsFree(own => own == room && own.Terms.IsVip, WithRoom(AnswerJoined)) || !IsMember(door, session))
            return;
        if (door.HasRightCode(room, named => named.Terms.IsVip) && door.MayEnter(room))
            Admit(room, session, door);
    }

    /// <summary>
    /// People who wait come first, then the smallest bet, then the room that starts soonest. Chance never leads back to a host
    /// who has removed the player.
    /// </summary>
    void JoinRandom(Session session, Payload request)
    {
        var door = new Doorway(_hall, session, request, "joinRandomVipBoardError", showsMessage: true);
        if (!door.IsFree(own => own.Terms.IsVip, WithRoom(AnswerJoined)) || !IsMember(door, session))
            return;
        Board[] open = [.. _list.Rooms.Where(room => room.IsWaiting && !room.IsFull && !_ejections.Contains((room, session.Account)))];
        // The sort below is stable, so rooms equal in all three keys keep this order: a room for
        // two with one player and a larger one with a single free seat both lack 1.
        _server.Chance.Shuffle(open);
        var chosen = open.Where(room => room.Terms.Bet <= session.Account.Coins)
            .OrderByDescending(room => room.IsAttended)
            .ThenBy(room => room.Terms.Bet)
            .ThenBy(room => room.Terms.SeatCount - room.Players.Count)
            .FirstOrDefault();
        // Rooms that cost too much are still in the array, so only an empty one means that no seat
        // is free.
        if (chosen is null)
            door.Refuse(open.Length == 0 ? NoFreeSeat : Doorway.NotEnoughCoins);
        else
            Admit(chosen, session, door);
    }

    /// <summary>
    /// The answer goes out before Announce, so the guest is sent boardJoined ahead of the first
    /// vipBoardUpdated. Entered comes last, when a full room's countdown is already planned.
    /// </summary>
    void Admit(Board room, Session session, Doorway door)
    {
        var guest = room.Seat(session.Account, door.Extras);
        AnswerJoined(room, guest);
        Announce(room);
        _server.Tell(Entered, listener => listener(room, guest));
    }
}
