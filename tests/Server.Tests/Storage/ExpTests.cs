/*
 * Measures how much of a database with sixty accounts survives small damage. It builds a sound
 * file through ServerWorld, then overwrites 16 bytes at several places of each page in turn, opens
 * the result with a new GameServer and logs every device in again. The outcome is a report with
 * one line for each combination of offset, fill and page.
 */
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

public sealed class ExpTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("zozi-").FullName;
    readonly FakeTimeProvider _time = new(new(2026, 3, 1, 18, 0, 0, TimeSpan.Zero));
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Logs the device in by the same request a client sends and looks up the account by the id in
    /// the answer; null if the answer has no id.
    /// </summary>
    static Account? Of(GameServer server, string device)
    {
        string body = Uri.EscapeDataString($$"""{"deviceId":"{{device}}"}""");
        var answer = server.Answer(new("POST", new("http://127.0.0.1:5080/users/createToken"), body));
        return Wire.Payload.Parse(answer.Body)["id"].Text is { } id ? server.Accounts.Find(id) : null;
    }

    /// <summary>
    /// The default 99 is beyond the sixty players, so no copy is taken or laid beside the damaged
    /// file. With 20, the copy is taken before the 21st player joins.
    /// </summary>
    static readonly int COPYAT = int.Parse(Environment.GetEnvironmentVariable("COPYAT") ?? "99");

    [Fact]
    public void Exp()
    {
        string file = Path.Combine(_folder, "server.db");
        var accounts = new Dictionary<string, (string, long)>();
        using (var world = new ServerWorld(null, _time, 1, file))
        {
            for (int i = 0; i < 60; i++)
            {
                if (i == COPYAT) { world.Restart(); world.Pass(1); while (!File.Exists(file + ".yesterday")) { Thread.Sleep(50); world.Pass(.1); } File.Copy(file + ".yesterday", "/tmp/exp/copy", true); }
                var player = world.Join();
                // Each account gets a different sum, so coins from a wrong row would be noticed.
                world.Server.Commands.Win(player.Account, Reward.Coins(100 + i));
            }
            for (int i = 0; i < 60; i++)
            {
                var account = Of(world.Server, $"scripted-device-{i + 1}")!;
                accounts[$"scripted-device-{i + 1}"] = (account.Id, account.Coins);
            }
        }
        byte[] sound = File.ReadAllBytes(file);
        var report = new List<string> { $"pages {sound.Length / 4096}" };
        foreach (int offset in new[] { 0, 100, 600, 2000, 4000 })
        foreach (byte fill in new byte[] { 0, 0x5A, 0xFF })
        for (int page = 0; page < sound.Length / 4096; page++)
        {
            byte[] broken = [.. sound];
            // Page 2 with offset 100 gives bytes 8292 to 8307. Even the greatest offset ends at
            // 4016, within the page.
            broken.AsSpan(page * 4096 + offset, 16).Fill(fill);
            // Whatever the previous round left, such as a log or a file put aside, would otherwise
            // affect this one.
            foreach (string old in Directory.GetFiles(_folder)) File.Delete(old);
            File.WriteAllBytes(file, broken);
            if (COPYAT < 60) File.Copy("/tmp/exp/copy", file + ".yesterday");
            string result;
            var log = new List<string>();
            try
            {
                using var database = Database.Open(file, log.Add);
                using var server = new GameServer(new() { Time = _time, Log = log.Add }, work => work(), database);
                int gone = 0, poor = 0;
                foreach (var (device, (id, coins)) in accounts)
                {
                    Account? account = null;
                    // Caught for each device, so one failed login counts as one lost account and
                    // the others are still checked.
                    try { account = Of(server, device); } catch (Exception e) { log.Add(e.Message); }
                    // Comparing ids also counts a device that was given a different account as
                    // gone; poor means the right account with other coins.
                    if (account?.Id != id) gone++;
                    else if (account.Coins != coins) poor++;
                }
                result = $"{(gone + poor > 0 ? "LOSS" : "ok")} gone {gone} poor {poor}";
            }
            catch (Exception fault) { result = "THROWS " + fault.GetType().Name + " " + fault.Message.Split('\n')[0] + fault.StackTrace!.Split('\n')[0]; }
            report.Add($"{offset} {fill:x} page {page}: {result} | {string.Join(" | ", log).Replace(_folder, "")}");
        }
        File.WriteAllLines("/tmp/exp/report.txt", report);
    }
}
