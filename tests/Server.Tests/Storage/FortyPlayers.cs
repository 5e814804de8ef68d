using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

/// <summary>The files of a server on which forty people have played, twenty of them since the last copy was made.</summary>
public sealed class FortyPlayers
{
    const int Count = 40;

    public FortyPlayers()
    {
        var folder = Directory.CreateTempSubdirectory("zozi-");
        string file = Path.Combine(folder.FullName, GameServer.DatabaseFile);
        using (var world = new ServerWorld(null, Time, seed: 1, file))
        {
            Play(world, Enumerable.Range(0, Count / 2));
            world.Restart();
            world.Pass(1);
            world.Restart();
            world.Server.Database.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
            Play(world, Enumerable.Range(Count / 2, Count / 2));
            Names = NamesOn(world.Server);
            WhenKilled = (TestFiles.Read(file), TestFiles.Read($"{file}-wal"));
        }

        Database = File.ReadAllBytes(file);
        Copy = File.ReadAllBytes($"{file}.yesterday");
        folder.Delete(recursive: true);
    }

    public FakeTimeProvider Time { get; } = new(new(2026, 3, 1, 18, 0, 0, TimeSpan.Zero));

    public byte[] Database { get; }

    public byte[] Copy { get; }

    /// <summary>The file, and the log with what has not been moved into it yet.</summary>
    public (byte[] Database, byte[] Log) WhenKilled { get; }

    /// <summary>What each finds who comes back: name and coins.</summary>
    public string[] Names { get; }

    public static string[] NamesOn(GameServer server) => [.. Enumerable.Range(0, Count).Select(number =>
    {
        string body = Uri.EscapeDataString($$"""{"deviceId":"{{DeviceOf(number)}}"}""");
        var answer = Payload.Parse(server.Answer(new("POST", new("http://127.0.0.1:5080/users/createToken"), body)).Body);
        return $"{answer["username"].Text} {server.Accounts.Find(answer["id"].Text!)?.Coins}";
    })];

    static string DeviceOf(int number) => $"scripted-device-of-player-{number}";

    static void Play(ServerWorld world, IEnumerable<int> players)
    {
        foreach (var (number, player) in players.Select(number => (number, world.Join(DeviceOf(number)))).ToList())
            world.Server.Commands.Win(player.Account, Reward.Coins(number));
    }
}
