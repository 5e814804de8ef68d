/*
 * Gives VIP room tests their players and requests on top of BoardTests. Room builds on the rest:
 * it opens a room through Host, seats guests through Join and clears what they heard, so tests
 * begin with an occupied room and empty logs.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>Scripted members, and VIP rooms for them.</summary>
public abstract class VipTests : BoardTests
{
    protected const int VipBet = 5_000;

    protected IReadOnlyList<Board> Rooms => [.. World.Server.Boards.All.Where(board => board.Terms.IsVip)];

    protected static void Host(ScriptedPlayer host, int seats = 4, int bet = VipBet) => host.Emit(
        "createPrivateBoard",
        new JsonObject { ["modeType"] = "quick", ["betAmount"] = bet, ["isVipBoard"] = true, ["playerType"] = seats });

    protected static void Join(ScriptedPlayer guest, Board room) =>
        guest.Emit("joinPrivateBoard", new JsonObject { ["code"] = $"{room.Code}", ["isVipBoard"] = true });

    protected static void Eject(ScriptedPlayer host, ScriptedPlayer guest) =>
        host.Emit("ejectVipBoardMember", new JsonObject { ["boardMemberId"] = guest.Id });

    protected static string[] IdsIn(Payload board) => [.. board["players"].Items.Select(player => player.NeedText("_id"))];

    protected override ScriptedPlayer Person()
    {
        var person = base.Person();
        // Membership is granted here, so a test of a player without it must take it away again.
        World.MakeMember(person.Account);
        return person;
    }

    /// <summary>People who wait in one room, the host first, and have heard nothing yet.</summary>
    protected ScriptedPlayer[] Room(int count, int seats = 4)
    {
        // The count must lie between one and seats. Filling the last seat also sets off the
        // countdown before the test begins.
        var people = People(count);
        Host(people[0], seats);
        foreach (var guest in people[1..])
            Join(guest, BoardOf(people[0]));
        Array.ForEach(people, person => person.Forget());
        return people;
    }
}
