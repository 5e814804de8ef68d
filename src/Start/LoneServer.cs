/*
 * Runs the shared server with no game around it and returns the exit code of the process. It first
 * claims the server's folder, which a game running the house gives up on request, then starts the
 * host and announces its key and address so that games on this machine can join. It then waits
 * until an end signal arrives or the console is done. Disk trouble reported along the way decides
 * whether the end counts as a success.
 */
using System.Net;
using Engine;
using Server;
using Storage;

namespace Start;

/// <summary>The server without a window, so that players on several machines can meet.</summary>
static class LoneServer
{
    public static async Task<int> RunAsync(Arguments arguments)
    {
        Housekeeping.ShareOneHeap();
        var folder = HouseServer.FolderIn(arguments.Data, $"Files can't be written to {arguments.Data}: the disk is full or read-only.");
        await using var ownership = await HouseServer.ClaimAsync(folder, TellWait);
        if (ownership is null)
            return Fail("The server of this machine is running already, inside a game or alone: end that one first.");

        // Set after the claim has succeeded, so a run that is turned away opens no log in a folder
        // another server holds.
        Log.Output = new LogFile(folder, TimeProvider.System, Console.Error);
        var ended = new TaskCompletionSource();
        bool isSaved = true;
        using var signals = new EndSignals(() => ended.TrySetResult());
        try
        {
            var settings = new ServerSettings { DataFolder = folder.Root, Log = Log.Line, OnDiskTrouble = Note }
                .WithEnvironment(Environment.GetEnvironmentVariable);
            // The inner block closes the host before isSaved is read, so trouble reported during
            // the last save still reaches the exit code.
            await using (var host = await LocalHost.StartAsync(settings, arguments.ServeAt.Address, arguments.ServeAt.Port))
            {
                await HouseServer.AnnounceAsync(folder, host);
                // With this mark in place, a game that takes over later knows to tell its player
                // that friends have lost the server.
                if (host.AddressForOthers.Host != IPAddress.Loopback.ToString())
                    HouseServer.NoteOpen(folder);
                _ = new SpareMemory(TimeProvider.System, () => Environment.WorkingSet, Housekeeping.CollectBeside).WatchAsync();
                Console.WriteLine(host.AddressForOthers);
                await Task.WhenAny(ended.Task, Task.Run(() => host.RunConsoleAsync(Console.In, Console.Out, isAsked: !Console.IsInputRedirected)));
            }

            // The last try to save was made at the end.
            return isSaved ? 0 : 1;
        }
        catch (ServerStartException fault)
        {
            return Fail(fault.Message);
        }

        // After CannotSave the flag stays false through other kinds of trouble, until Over sets it
        // back to true.
        void Note(DiskTrouble trouble) => isSaved = trouble == DiskTrouble.Over || (isSaved && trouble != DiskTrouble.CannotSave);
    }

    static void TellWait() =>
        Console.Error.WriteLine("Waiting for the server that runs here already. A game hands it over in a moment; a server alone has to be ended.");

    static int Fail(string sentence)
    {
        Console.Error.WriteLine(sentence);
        return 1;
    }
}
