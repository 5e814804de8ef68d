/*
 * Keeps a RoomLife for each room that opens while KeepStill is off, and disposes it when the room
 * closes, so that its timer stops. Gifts are passed on to the life of their room, and the two
 * commands act on the lives that exist at that moment.
 */
namespace Server;

/// <summary>Gives each open room its <see cref="RoomLife"/>, and ends that with the room.</summary>
public sealed class RoomResidents
{
    const int MostHurry = 100;

    readonly Dictionary<ClubRoom, RoomLife> _lives = [];

    public RoomResidents(GameServer server)
    {
        var chance = server.Settings.NewChance();
        var rooms = server.Feature<ClubRooms>();
        rooms.Opened += room =>
        {
            if (!KeepStill)
                _lives[room] = new(server, room, chance);
        };
        rooms.Closed += room =>
        {
            if (_lives.Remove(room, out var life))
                life.Dispose();
        };
        // A room that opened under KeepStill has no life here, so its gifts get no thanks.
        server.Feature<RoomGifts>().Given += (room, given) => _lives.GetValueOrDefault(room)?.OnGift(given);
        server.Commands.Add("choir", "residents take every free seat of the open club rooms, and all hum",
            words => words is ["choir"] ? $"{StartChoirs()} residents hum." : null);
        server.Commands.Add("hurry N", "residents of the open club rooms write and give N times as fast",
            words => words is ["hurry", var number] && int.TryParse(number, out int times) ? Hurry(times) : null);
    }

    /// <summary>In rooms that open from now on, residents only stand about.</summary>
    public bool KeepStill { get; set; }

    /// <summary>Returns how many hum.</summary>
    public int StartChoirs() => _lives.Values.Sum(life => life.StartChoir());

    string Hurry(int times)
    {
        // "hurry 500" gives 100 and "hurry 0" gives 1. Rooms that open later start unhurried.
        foreach (var life in _lives.Values)
            life.Hurry = Math.Clamp(times, 1, MostHurry);
        return $"{_lives.Count} rooms hurry.";
    }
}
