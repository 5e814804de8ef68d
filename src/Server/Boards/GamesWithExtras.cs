using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// Tells each client how many games have taken along what its ads had earned, by the device from which they were asked for. So a client that
/// has missed a game knows whether that was its own, or one that the player had begun elsewhere.
/// </summary>
sealed partial class GamesWithExtras
{
    const int MostDevices = 10;

    readonly GameServer _server;
    readonly AccountRows<Dictionary<string, int>> _settled;

    public GamesWithExtras(GameServer server)
    {
        _server = server;
        _settled = new(server, "gamesWithExtras", CountRecords.Default.DictionaryStringInt32);
        server.Boards.Settled += (_, player, _) => Count(player);
        server.Profiles.WritingOwn += (session, profile, _) => Write(session, profile.Section("stats"));
    }

    /// <summary>A game that runs counts as long as it isn't called off.</summary>
    public void Write(Session session, JsonObject record)
    {
        var account = session.Account;
        bool isRunning = _server.Boards.StakeOf(account) is { IsStarted: true } board
            && board.PlayerOf(account) is { HasExtras: true } player && player.DeviceHash == session.DeviceHash;
        record["gamesWithExtras"] = _settled.Of(account).GetValueOrDefault(session.DeviceHash) + (isRunning ? 1 : 0);
    }

    void Count(Player player)
    {
        if (!player.HasExtras)
            return;
        var counts = _settled.Of(player.Account);
        counts[player.DeviceHash] = counts.GetValueOrDefault(player.DeviceHash) + 1;
        if (counts.Count > MostDevices)
            counts.Remove(counts.Keys.First(device => device != player.DeviceHash));
        _settled.Put(player.Account, counts);
    }

    [JsonSerializable(typeof(Dictionary<string, int>))]
    sealed partial class CountRecords : JsonSerializerContext;
}
