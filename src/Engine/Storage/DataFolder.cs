using System.Text;
using Storage;

namespace Engine;

/// <summary>The player's private folder. Nothing here throws: a disk that can't be written is said once, and the game goes on.</summary>
public sealed class DataFolder
{
    public const string CannotSave = "The disk is full or read-only: you can play, but nothing is saved.";

    const long LargestLog = 1_000_000;
    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    readonly string? _complaint;

    /// <param name="complaint">What is said of a disk that can't be written. Null where the caller says it.</param>
    public DataFolder(string root, string? complaint = CannotSave)
    {
        _complaint = complaint;
        Root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));
        Try(() => _ = OperatingSystem.IsWindows() ? Directory.CreateDirectory(Root) : Directory.CreateDirectory(Root, OwnerOnly));
    }

    public string Root { get; }

    /// <summary>Where a name such as "Badges/gold" lies. A name that leads out of the folder is a fault of the caller.</summary>
    public string PathOf(string name)
    {
        string path = Path.GetFullPath(Path.Combine(Root, name));
        return path.StartsWith(Root + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? path
            : throw new ArgumentException($"\"{name}\" is not inside the data folder.");
    }

    public bool Has(string name) => File.Exists(PathOf(name));

    /// <summary>Null for a file that is missing or can't be opened.</summary>
    public byte[]? Read(string name)
    {
        try
        {
            string path = PathOf(name);
            return File.Exists(path) ? FileHold.Outlast(path, () => File.ReadAllBytes(path)) : null;
        }
        catch (Exception fault) when (IsOfTheDisk(fault))
        {
            return null;
        }
    }

    /// <summary>Writes beside the file and then swaps, so that a crash leaves the old or the new file, never half of one.</summary>
    public bool Write(string name, byte[] bytes) => Try(() =>
    {
        string path = PathOf(name);
        string draft = $"{path}.{Environment.CurrentManagedThreadId}.new";
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        try
        {
            using (var file = File.Create(draft))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }

            FileHold.Replace(path, draft);
        }
        finally
        {
            File.Delete(draft);
        }
    });

    /// <summary>A full "name.log" becomes "name.older.log" and begins anew, so a log never takes much more than two megabytes.</summary>
    public bool AppendToLog(string name, string line) => Try(() =>
    {
        string path = PathOf(name);
        if (new FileInfo(path) is { Exists: true, Length: > LargestLog })
            FileHold.Replace(OlderLog(path), path);
        FileHold.Outlast(path, () => File.AppendAllText(path, line + "\n"));
    });

    /// <summary>Takes a word out of all that was logged.</summary>
    public bool RemoveFromLog(string name, string word)
    {
        bool isGone = true;
        foreach (string log in (ReadOnlySpan<string>)[name, OlderLog(name)])
        {
            if (Read(log) is { } bytes)
                isGone &= Write(log, Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(bytes).Replace(word, "", StringComparison.Ordinal)));
        }

        return isGone;
    }

    /// <summary>Nobody else may look into it, however it was copied here. Not every disk can keep others out.</summary>
    public void KeepPrivate() => Try(isNeeded: false, change: () =>
    {
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(Root, OwnerOnly);
    });

    /// <summary>Removes a file, or a folder with all in it.</summary>
    public bool Delete(string name) => Try(() =>
    {
        if (Directory.Exists(PathOf(name)))
            Directory.Delete(PathOf(name), recursive: true);
        else if (File.Exists(PathOf(name)))
            FileHold.Outlast(PathOf(name), () => File.Delete(PathOf(name)));
    });

    /// <summary>Removes all but the files that were written last from a folder that exists.</summary>
    public bool KeepNewest(string folder, int count) => Try(() =>
    {
        foreach (var file in new DirectoryInfo(PathOf(folder)).GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(count))
            FileHold.Outlast(file.FullName, file.Delete);
    });

    static string OlderLog(string log) => Path.ChangeExtension(log, "older.log");

    static bool IsOfTheDisk(Exception fault) => fault is IOException or UnauthorizedAccessException;

    bool Try(Action change, bool isNeeded = true)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception fault) when (IsOfTheDisk(fault))
        {
            if (isNeeded && _complaint is not null)
                Log.Trouble(_complaint);
            return false;
        }
    }
}
