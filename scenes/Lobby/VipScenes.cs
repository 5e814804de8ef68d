/*
 * Draws the VIP rooms: the list, its popups, and a room from waiting to loading. Each scene goes
 * home and opens the rooms first, and Open adds a tap on one key. The room scenes differ mainly in
 * who hosts and how long time runs on.
 */
namespace Scenes;

static class VipScenes
{
    [Scene("vip-list")]
    static void List(Testgame game) => game.GoHome().OpenVipRooms().TapEach("Refresh");

    [Scene("vip-about")]
    static void About(Testgame game) => Open(game, "How it works");

    [Scene("vip-join-by-id")]
    static void JoinById(Testgame game) => Open(game, "Join by id");

    [Scene("vip-found")]
    static void Found(Testgame game)
    {
        Open(game, "Find a room");
        // The code is taken from the client's own list once the page is open, so the search finds
        // a real room. It needs at least two rooms, as it reads the second.
        game.Type("Enter Board ID", $"{Viproomsmanager.instance.modles[1].code}");
        game.TapEach("OK");
    }

    [Scene("vip-host")]
    static void Host(Testgame game) => Open(game, "Host a room");

    [Scene("vip-host-poor")]
    static void TooPoor(Testgame game)
    {
        Host(game);
        game.Tap("Raise the bet");
        game.TapEach("Raise the bet");
    }

    [Scene("vip-waiting-host")]
    static void HostWaits(Testgame game)
    {
        game.GoHome().OpenVipRooms().HostVipRoom("4 Players", "Blitz").Pass(10.2);
        // Sent straight over the wire as the server would, so no second player has to write it.
        game.World.Wire.Send("messageSent", """{"message":"Hello!","senderLocationId":2}""");
        game.Pass(.5);
    }

    [Scene("vip-waiting-phrases")]
    static void Phrases(Testgame game)
    {
        // Somebody else hosts here, and the player joins by that room's code as a guest.
        var (_, room) = game.GoHome().OpenVipRooms().OtherHostsVipRoom(mode: "quick");
        game.JoinVipRoom(room.Code).TapEach("Say something");
    }

    [Scene("vip-countdown")]
    static void CountingDown(Testgame game) => game.GoHome().OpenVipRooms().HostVipRoom().Pass(8);

    [Scene("vip-leave")]
    static void Leave(Testgame game) => game.GoHome().OpenVipRooms().HostVipRoom().TapEach("Back");

    [Scene("vip-loading")]
    static void Loading(Testgame game)
    {
        // Dropped before hosting, so the client never hears of the start; after 16 seconds it is
        // still loading, where the countdown scene stops at 8.
        game.World.Wire.Drop("gameStarted");
        game.GoHome().OpenVipRooms().HostVipRoom().Pass(16);
    }

    static void Open(Testgame game, string key) => game.GoHome().OpenVipRooms().TapEach(key);
}
