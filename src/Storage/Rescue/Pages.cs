using Microsoft.Win32.SafeHandles;

namespace Storage;

/// <summary>The pages of a database file, each in its newest version. Counted from 1.</summary>
sealed class Pages : IDisposable
{
    /// <summary>Of every file that this program has ever made.</summary>
    public const int Size = 4096;

    // Two numbers in the header. SQLite refuses to write to a file, or to read it, whose numbers are higher.
    const int WriteVersionAt = 18;
    const int NewestWriteVersion = 2;
    const int SchemaFormatAt = 47;
    const int NewestSchemaFormat = 4;

    readonly SafeFileHandle? _file;
    readonly SafeFileHandle? _logFile;
    readonly WriteAheadLog? _log;

    public Pages(string file, string log)
    {
        _file = Open(file);
        _logFile = Open(log);
        _log = _logFile is null ? null : new(_logFile);
        int inFile = _file is null ? 0 : (int)(RandomAccess.GetLength(_file) / Size);
        // What the file lacks must be in the log, whatever that says.
        Count = _log is null ? inFile : Math.Clamp(_log.PageCount, inFile, inFile + _log.Places.Count);
    }

    public int Count { get; }

    public bool IsLogSound => _log?.IsSound != false;

    /// <summary>If not, a number in the header is damaged: the program writes no others.</summary>
    public bool HasKnownFormat => Read(1) is var header && header[WriteVersionAt] <= NewestWriteVersion && header[SchemaFormatAt] <= NewestSchemaFormat;

    /// <summary>What can't be read or isn't there stays zero.</summary>
    public byte[] Read(int number)
    {
        byte[] page = new byte[Size];
        if (number < 1 || number > Count)
            return page;
        if (_log?.Places.TryGetValue(number, out long place) == true)
            Read(_logFile!, page, place);
        else if (_file is not null)
            Read(_file, page, (number - 1L) * Size);
        return page;
    }

    /// <summary>What lies on a bad place of the disk stays zero.</summary>
    public static void Read(SafeFileHandle file, byte[] bytes, long place)
    {
        Array.Clear(bytes);
        try
        {
            RandomAccess.Read(file, bytes, place);
        }
        catch (IOException)
        {
            // The rest of the file may be readable.
        }
    }

    public void Dispose()
    {
        _file?.Dispose();
        _logFile?.Dispose();
    }

    static SafeFileHandle? Open(string path) =>
        File.Exists(path) ? FileHold.Outlast(path, () => File.OpenHandle(path, share: FileShare.ReadWrite | FileShare.Delete)) : null;
}
