using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

/// <summary>What goes wrong with a disk, as opposed to faults of the program.</summary>
static class DiskFault
{
    /// <summary>The disk refuses now, and may be willing later.</summary>
    public static bool IsOfDisk(this Exception fault) =>
        fault is IOException or UnauthorizedAccessException
        || fault.Kind() is SQLITE_FULL or SQLITE_READONLY or SQLITE_IOERR or SQLITE_CANTOPEN or SQLITE_BUSY;

    /// <summary>The file is not what was written, or has a place that can't be read any more.</summary>
    public static bool IsDamage(this Exception fault) =>
        fault.Kind() is SQLITE_CORRUPT or SQLITE_NOTADB
        || fault is SqliteException { SqliteExtendedErrorCode: SQLITE_IOERR_READ or SQLITE_IOERR_SHORT_READ };

    /// <summary>In the words of somebody who can do something about it.</summary>
    public static string Reason(this Exception fault) => fault switch
    {
        SqliteException when fault.Kind() == SQLITE_FULL => "the disk is full",
        IOException { Message: var text } when text.Contains("disk was full") => "the disk is full",
        SqliteException when fault.Kind() == SQLITE_BUSY => "another program holds the file",
        SqliteException or UnauthorizedAccessException => "it can't be written to",
        _ => fault.Message.TrimEnd('.'),
    };

    /// <summary>A copy that fails also tells, in the higher bits, what SQLite was doing.</summary>
    static int? Kind(this Exception fault) => (fault as SqliteException)?.SqliteErrorCode & 0xFF;
}
