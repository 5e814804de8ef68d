/*
 * Runs the client against a Node server in a process of its own, to test signing in and recovery
 * over a real connection. LiveClient starts the server, reads its address from the first line of
 * output and opens the client on a temporary data folder. RunUntil then steps the game loop until
 * a condition holds. The test writes words to the server's standard input to make it end the
 * connection in different ways, and expects every note back in order.
 */
using System.Diagnostics;

namespace Game.Tests;

/// <summary>The real client, over real sockets and in real time, against a server that shares no code with it.</summary>
public sealed class ReferenceServerTests
{
    /// <summary>
    /// Limits each RunUntil separately, not the whole test.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    [AvaloniaFact]
    public void A_guest_signs_in_to_the_reference_server_and_finds_back_after_every_kind_of_parting()
    {
        using var client = new LiveClient();
        List<string> heard = [], sent = [];
        bool heartIsBeating = false;
        // Each message carries the full list of notes, so it replaces what was heard before.
        Connection.listen(Connection, [("notesSent", list => heard = list["notes"].Texts!)]);
        Connection.listen(Connection, [("heartIsBeating", _ => heartIsBeating = true)]);

        Connection.logintoServer();
        client.RunUntil(() => heartIsBeating && State is { userhaveGameRules: true, usercanStartOrAcceptGameChallanges: true });
        Assert.Equal(("u-1001", 25_000, 6), (Connection.getuserId(), State.users.coins, State.bestAmountList.Count));

        string firstToken = Connection.getToken();
        foreach (string parting in (string[])["cut", "goodbye", "revoke"])
        {
            client.Server.StandardInput.WriteLine(parting);
            // The notes must be sent after the client has noticed the parting; otherwise they
            // could still leave on the old line.
            client.RunUntil(() => !Connection.isAuthenticated);
            foreach (string name in (string[])["collectReferralReward", "sendMessage"])
            {
                // The Arabic letters and the emoji make the comparison fail if text is damaged on
                // the way there or back.
                sent.Add($"{name} after {parting}: مرحبا 🎲");
                State.send(name, $$"""{"note":"{{sent[^1]}}"}""");
            }

            // Waits for an empty queue and an uncovered lobby as well, so that the next parting
            // meets a settled client.
            client.RunUntil(() => heard.Count >= sent.Count && !Connection.coversLobby && State.eventqueue.Count == 0);
        }

        Assert.Equal(sent, heard);
        Assert.NotEqual(firstToken, Connection.getToken());
    }

    sealed class LiveClient : IDisposable
    {
        readonly DirectoryInfo _data = Directory.CreateTempSubdirectory("zozi-");
        readonly List<Exception> _faults = [];
        readonly GameLoop _loop = new(new GameThread(), TimeProvider.System);

        public LiveClient()
        {
            InstallOnce();
            Server = Start("node", "server.js");
            // Blocks until the server has printed its address, and yields null if the server ends
            // without doing so.
            string address = Server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The reference server did not start.");
            // Subscribed before the client starts, so faults during the start are also reported by
            // the next RunUntil.
            Log.Faulted += _faults.Add;
            using var scope = new ContextScope(_loop.Thread);
            Device.Open(new(new DataFolder(_data.FullName)));
            Client.start(new GameWindow(), new(() => address));
        }

        public Process Server { get; }

        public void RunUntil(Func<bool> hasHappened)
        {
            // Checks the condition before each step and sleeps 2 ms between steps. A fault logged
            // during a step fails the test at once instead of after the full patience.
            for (var clock = Stopwatch.StartNew(); !hasHappened(); Thread.Sleep(2))
            {
                Assert.True(clock.Elapsed < Patience, "The client and the reference server did not get there in time.");
                _loop.Step();
                Assert.Empty(_faults);
            }
        }

        /// <summary>
        /// The order matters: the loop and window end first, then the server, and the data folder
        /// goes last, when the client no longer runs on it. Closing its input has to make the
        /// server exit, because the wait has no time limit.
        /// </summary>
        public void Dispose()
        {
            Log.Faulted -= _faults.Add;
            _loop.Dispose();
            Client.window.Close();
            Server.StandardInput.Close();
            Server.WaitForExit();
            Server.Dispose();
            _data.Delete(recursive: true);
        }

        static void InstallOnce()
        {
            // npm writes this file into node_modules when it installs, so its presence is taken to
            // mean that the library is there.
            if (File.Exists(Path.Combine(Samples.Folder, "node_modules", ".package-lock.json")))
                return;
            const string install = "ci --prefer-offline --ignore-scripts --no-audit --no-fund --loglevel=error";
            // On Windows npm is a command script, which Process.Start cannot run directly by that
            // name, so cmd runs it.
            using var npm = OperatingSystem.IsWindows() ? Start("cmd", $"/c npm {install}") : Start("npm", install);
            npm.WaitForExit();
            Assert.True(npm.ExitCode == 0, "npm could not install the reference server's library.");
        }

        static Process Start(string program, string arguments) => Process.Start(new ProcessStartInfo(program, arguments)
        {
            WorkingDirectory = Samples.Folder,
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
    }
}
