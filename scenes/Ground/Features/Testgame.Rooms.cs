using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Scenes;

// Inside a club room.
public sealed partial class Testgame
{
    /// <summary>Off at first. It holds for the rooms that open afterwards.</summary>
    public bool ResidentsLiveInRooms
    {
        set => World.Server.Feature<Server.RoomResidents>().KeepStill = !value;
    }

    public Server.ClubRoom ServerRoom => ClubRooms.RoomOf(Account)!;

    /// <summary>With the voice connected and every gift loaded.</summary>
    public Testgame EnterRoom(string name = "Tea and Sixes")
    {
        EnterClub(name);
        if (!AsksForDevices)
            Devicesettings.allowMicrophone();
        PassUntil(() => Vivoxconnectionmanager.instance.isVivoxReady);
        PassUntil(() => GiftManager.instance.gifts.entries is [.., { content: not null }]);
        return this;
    }

    /// <summary>Another person in the player's room and in its voice channel.</summary>
    public VoiceGuest OtherEntersRoom(string name = "Ann")
    {
        string clubId = ServerRoom.Club.Id;
        var guest = EnterVoiceRoom(OtherEntersClub(clubId, name), $"club/{clubId}");
        PassUntil(() => guest.Room.State == VoiceRoomState.Connected);
        return guest;
    }

    public void OtherSits(VoiceGuest guest, int position) =>
        OtherSays(guest.Player, "assignMic", $$"""{"clubId":"{{ServerRoom.Club.Id}}","position":{{position}}}""");

    /// <param name="more">Further keys of the message, each after a comma.</param>
    public void OtherWrites(VoiceGuest guest, string text, string more = "")
    {
        Act(() => guest.Room.SendText($$"""{"message":"{{text}}"{{more}}}"""));
        Pass(.3);
    }

    public void ResidentGives(string giftId, int count = 1)
    {
        var gift = new Server.GivenGift(ServerRoom.Visitors[0], Server.GiftPackages.Find(giftId)!, count, [Account]);
        Act(() => World.Server.Feature<Server.RoomGifts>().Give(ServerRoom, gift));
        Pass(.3);
    }

    public void WriteInRoom(string text)
    {
        Type("Message", text);
        Press(PhysicalKey.Enter);
        Pass(.3);
    }

    /// <summary>As a right click on the newest row of this kind does.</summary>
    public void HoldRow<T>() where T : Control
    {
        ShowWindow();
        var row = Window.GetVisualDescendants().OfType<T>().MaxBy(row => row.TranslatePoint(default, Window)?.Y)!;
        Act(() => row.RaiseEvent(new ContextRequestedEventArgs()));
    }
}
