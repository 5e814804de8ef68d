using System.Text.Json.Nodes;

namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>The board at which the player sits, as the server has it.</summary>
    public Server.Board? SeatedAt => World.Server.Boards.Of(Account);

    /// <summary>The player is a VIP for a month, and the client knows it.</summary>
    public Testgame AsMember()
    {
        World.MakeMember(Account);
        Act(() => World.Server.Profiles.SendOwn(Account));
        PassUntil(() => Wallet.hasMembership);
        Pass(.1);
        return this;
    }

    public Testgame OpenVipRooms()
    {
        AsMember();
        Tap("VIP rooms");
        Pass(.4);
        return this;
    }

    /// <summary>Hosts a room for the smallest bet, from the open list.</summary>
    public Testgame HostVipRoom(string players = "2 Players", string mode = "Classic")
    {
        Tap("Host a room");
        Pass(.35);
        Tap(mode);
        Tap(players);
        Tap("Start");
        Pass(.4);
        return this;
    }

    public Testgame JoinVipRoom(int code)
    {
        Tap("Join by id");
        Pass(.35);
        Type("Enter Board ID", $"{code}");
        Tap("OK");
        Pass(.4);
        return this;
    }

    /// <summary>Another member, who hosts a room for the smallest bet.</summary>
    public (ScriptedPlayer Host, Server.Board Room) OtherHostsVipRoom(int seats = 4, string mode = "classic")
    {
        var terms = new JsonObject { ["modeType"] = mode, ["betAmount"] = Server.Tables.VipBets[0], ["playerType"] = seats };
        var host = OtherAsksForVipSeat("createPrivateBoard", terms);
        return (host, World.Server.Boards.Of(host.Account)!);
    }

    public ScriptedPlayer OtherJoinsVipRoom(Server.Board room) =>
        OtherAsksForVipSeat("joinPrivateBoard", new() { ["code"] = $"{room.Code}" });

    /// <summary>Lets another player speak, and runs until that has arrived.</summary>
    public void OtherSays(ScriptedPlayer player, string eventname, string json = "{}")
    {
        Act(() => player.Emit(eventname, json));
        Pass(.3);
    }

    ScriptedPlayer OtherAsksForVipSeat(string eventname, JsonObject request)
    {
        ScriptedPlayer player = null!;
        Act(() => player = World.Join());
        World.MakeMember(player.Account);
        request["isVipBoard"] = true;
        OtherSays(player, eventname, request.ToJsonString());
        return player;
    }
}
