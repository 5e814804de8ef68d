using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// Clients keep their player's talks. Whoever comes from another machine than the last time may have read, written and deleted there what
/// this one doesn't know. So the version of the stored talks also counts these changes, behind an "@": then the client compares them with ours.
/// </summary>
sealed partial class StoredTalks
{
    /// <summary>Another value makes every client throw its stored talks away.</summary>
    const string Version = "1";

    readonly AccountRows<Machine> _machines;

    public StoredTalks(GameServer server)
    {
        _machines = new(server, "machine", MachineRecords.Default.Machine);
        server.Main.SignedIn += NoteMachine;
        server.Rules.Writing += (session, rules) => rules["sqliteVersion"] = VersionFor(session.Account);
    }

    void NoteMachine(Session session)
    {
        var last = _machines.Of(session.Account);
        if (last.DeviceHash != session.DeviceHash)
            _machines.Put(session.Account, new() { DeviceHash = session.DeviceHash, Changes = last.DeviceHash == "" ? 0 : last.Changes + 1 });
    }

    string VersionFor(Account account) => _machines.Of(account).Changes is > 0 and var changes ? $"{Version}@{changes}" : Version;

    /// <summary>From which the player came last.</summary>
    sealed class Machine
    {
        public string DeviceHash { get; set; } = "";

        public int Changes { get; set; }
    }

    [JsonSerializable(typeof(Machine))]
    sealed partial class MachineRecords : JsonSerializerContext;
}
