using System.Diagnostics;

namespace Storage;

/// <summary>On Windows a virus scanner, a backup or an indexer keeps everybody else from a file for a moment.</summary>
static class FileHold
{
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(2.5);
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(20);

    /// <summary>"In use", in the numbers of Windows, Linux and macOS. On the last two only programs made with .NET keep others out.</summary>
    static readonly int[] InUse = [32, 33, 11, 35];

    public static T Outlast<T>(Func<T> use)
    {
        long start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                return use();
            }
            catch (IOException fault) when (InUse.Contains(fault.HResult & 0xFFFF) && Stopwatch.GetElapsedTime(start) < Longest)
            {
                Thread.Sleep(Pause);
            }
        }
    }

    public static void Outlast(Action use) => Outlast(() =>
    {
        use();
        return true;
    });

    /// <summary>By one that was written beside it.</summary>
    public static void Replace(string path, string successor) => Outlast(() =>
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
