using System.Collections.Concurrent;
using System.Diagnostics;

namespace Storage;

/// <summary>On Windows a virus scanner, a backup or an indexer keeps everybody else from a file for a moment.</summary>
static class FileHold
{
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(2.5);
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(20);

    /// <summary>"In use", in the numbers of Windows, Linux and macOS. On the last two only programs made with .NET keep others out.</summary>
    static readonly int[] InUse = [32, 33, 11, 35];

    /// <summary>They were held for longer. Until they are free nobody waits for them again.</summary>
    static readonly ConcurrentDictionary<string, bool> GivenUp = [];

    public static T Outlast<T>(string path, Func<T> use)
    {
        long start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                var result = use();
                GivenUp.TryRemove(path, out _);
                return result;
            }
            catch (IOException fault) when (InUse.Contains(fault.HResult & 0xFFFF) && !GivenUp.ContainsKey(path))
            {
                if (Stopwatch.GetElapsedTime(start) > Longest)
                {
                    GivenUp[path] = true;
                    throw;
                }

                Thread.Sleep(Pause);
            }
        }
    }

    public static void Outlast(string path, Action use) => Outlast(path, () =>
    {
        use();
        return true;
    });

    /// <summary>
    /// For SQLite, which on Windows would only read such a file from then on. If it stays held, SQLite finds out by itself.
    /// Elsewhere nobody keeps it out, and to close a file there would give up the locks that it has on it.
    /// </summary>
    public static void AwaitEnd(string path)
    {
        if (!OperatingSystem.IsWindows() || !File.Exists(path))
            return;
        try
        {
            Outlast(path, () => File.OpenHandle(path, access: FileAccess.ReadWrite, share: FileShare.ReadWrite | FileShare.Delete).Dispose());
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // SQLite tells it better.
        }
    }

    /// <summary>By one that was written beside it.</summary>
    public static void Replace(string path, string successor) => Outlast(path, () =>
    {
        try
        {
            File.Move(successor, path, overwrite: true);
        }
        catch (UnauthorizedAccessException fault) when (OperatingSystem.IsWindows() && File.Exists(path))
        {
            // Windows says no more than that of a file that is open.
            throw new IOException(fault.Message, InUse[0]);
        }
    });
}
