using Microsoft.Data.Sqlite;
using Microsoft.Win32.SafeHandles;
using static System.Buffers.Binary.BinaryPrimitives;
using static SQLitePCL.raw;

namespace Storage;

/// <summary>
/// The log in which the latest changes to a database lie until they are moved into its file. A sign beside it tells the next start of
/// a program that was killed what must be there.
/// </summary>
sealed class LatestChanges(string database)
{
    /// <summary>
    /// Whoever uses the database waits while they are moved, so there are never too many. A few at a time would make everybody wait
    /// more in all: most changes are to the same pages, and of those only the last is moved.
    /// </summary>
    const int MostPages = 1000;

    /// <summary>In a number of the database's header that SQLite leaves to its users, the first change of each log leaves its mark.</summary>
    const int PlaceOfMark = 68;
    const int SizeOfSign = sizeof(int) + sizeof(long);

    readonly string _sign = $"{database}.open";
    SafeFileHandle? _openSign;
    (int Mark, long Length)? _leftSign;
    int _mark;

    public string Log { get; } = $"{database}-wal";

    /// <summary>
    /// The log was deleted or cut off since the program was killed. If its mark has reached the file, another program has moved it there.
    /// </summary>
    public bool AreMissing => _leftSign is var (mark, length) && LengthOfLog < length && MarkInFile != mark;

    long LengthOfLog => new FileInfo(Log) is { Exists: true, Length: var length } ? length : 0;

    int? MarkInFile
    {
        get
        {
            byte[] mark = new byte[sizeof(int)];
            using var file = File.OpenHandle(database, share: FileShare.ReadWrite | FileShare.Delete);
            return RandomAccess.Read(file, mark, PlaceOfMark) == mark.Length ? ReadInt32BigEndian(mark) : null;
        }
    }

    /// <summary>Comes before all else: whoever uses the database has its sign open.</summary>
    /// <exception cref="SqliteException">Another program uses it. One whose sign can't be read counts as in use, too.</exception>
    public void ReadSign()
    {
        if (!File.Exists(_sign))
            return;
        try
        {
            using var file = FileHold.Outlast(_sign, () => File.OpenHandle(_sign, share: FileShare.None));
            byte[] sign = new byte[SizeOfSign];

            // Earlier versions left it empty, and their log never was.
            _leftSign = RandomAccess.Read(file, sign, 0) == SizeOfSign ? (ReadInt32BigEndian(sign), ReadInt64BigEndian(sign.AsSpan(sizeof(int)))) : (-1, 1);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new SqliteException(fault.Message, SQLITE_BUSY);
        }
    }

    /// <summary>From now on each change has to be noted.</summary>
    public void Begin(SqliteConnection connection)
    {
        _mark = unchecked(connection.Query("PRAGMA application_id", row => row.GetInt32(0))[0] + 1);
        connection.Run($"PRAGMA application_id = {_mark}");
        _openSign ??= File.OpenHandle(_sign, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
        WriteSign(_mark, LengthOfLog);
    }

    public void Note(SqliteConnection connection)
    {
        if (LengthOfLog > MostPages * Pages.Size)
            Move(connection);
        else
            WriteSign(_mark, LengthOfLog);
    }

    /// <summary>Into the file. Where that can't be done now, the log merely grows.</summary>
    public void Move(SqliteConnection connection)
    {
        if (sqlite3_wal_checkpoint_v2(connection.Handle, null, SQLITE_CHECKPOINT_TRUNCATE, out _, out _) == SQLITE_OK)
            Begin(connection);
    }

    /// <summary>Until <see cref="Begin"/> they lie in memory only, so the next start will miss them unless the program ends in order.</summary>
    public void NoteRefusal() => WriteSign(mark: unchecked(_mark + 1), length: long.MaxValue);

    /// <summary>The connection is closed by now.</summary>
    public void NoteEnd()
    {
        _openSign?.Dispose();
        _openSign = null;
        if (!File.Exists(Log))
            File.Delete(_sign);
    }

    /// <summary>For a new file.</summary>
    public void Forget()
    {
        FileHold.Outlast(Log, () => File.Delete(Log));
        _leftSign = null;
        NoteEnd();
    }

    void WriteSign(int mark, long length)
    {
        if (_openSign is null)
            return;
        byte[] sign = new byte[SizeOfSign];
        WriteInt32BigEndian(sign, mark);
        WriteInt64BigEndian(sign.AsSpan(sizeof(int)), length);
        RandomAccess.Write(_openSign, sign, 0);
    }
}
