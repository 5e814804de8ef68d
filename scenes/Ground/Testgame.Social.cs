using Server;

namespace Scenes;

// The people whom the player knows.
public sealed partial class Testgame
{
    /// <summary>Off at first: residents who ask, come and go would disturb a test that counts events.</summary>
    public bool ResidentsSeekCompany
    {
        set => World.Server.Feature<ResidentHours>().KeepStill = !value;
    }

    /// <summary>They are the player's game buddies on the server from now on. The client learns of it with its next list.</summary>
    public Testgame Befriend(params IEnumerable<Account> others)
    {
        foreach (var other in others)
            World.Server.Feature<Buddies>().Join(Account, other);
        return this;
    }

    public Testgame BefriendResidents(int count) => Befriend(World.Server.Residents.All.Take(count));
}
