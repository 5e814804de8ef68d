namespace Server;

/// <summary>Where a resident is. By the clock each has a round of lobby, game and absence, out of step with the others.</summary>
public sealed class ResidentHours(GameServer server)
{
    const string StillSwitch = "residentsKeepStill";
    const int SecondsOfRound = 1200;
    const int PlaysFrom = 720;
    const int AwayFrom = 960;
    const int SecondsBetweenResidents = 197;

    static readonly TimeSpan StaysWhenCalled = TimeSpan.FromMinutes(5);

    readonly Dictionary<Account, DateTimeOffset> _calledUntil = [];

    /// <summary>Residents stay in the lobby, and start nothing of their own accord.</summary>
    public bool KeepStill
    {
        get => server.Switches[StillSwitch] is not null;
        set => server.Switches[StillSwitch] = value ? "yes" : null;
    }

    public bool IsHere(Account resident) => SecondOfRound(resident) < AwayFrom;

    public bool IsPlaying(Account resident) => SecondOfRound(resident) is >= PlaysFrom and < AwayFrom;

    /// <summary>Somebody wants something of the resident, who comes to the lobby for a while.</summary>
    public void Call(Account resident) => _calledUntil[resident] = server.Now + StaysWhenCalled;

    long SecondOfRound(Account resident) => _calledUntil.GetValueOrDefault(resident) > server.Now || KeepStill
        ? 0
        : (server.Now.ToUnixTimeSeconds() + (Convert.ToInt64(resident.Id[^4..], 16) * SecondsBetweenResidents)) % SecondsOfRound;
}
