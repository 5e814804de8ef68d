using System.Globalization;
using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

public sealed partial class Database
{
    const string InMemory = ":memory:";
    const int SecondsToWaitForLock = 1;

    /// <summary>Without a file it lives in memory. Never fails: a broken file is put aside, one that can't be used is copied.</summary>
    public static Database Open(string? file, Action<string> log, Action<DiskTrouble>? onTrouble = null)
    {
        void Tell(DiskTrouble trouble, string details)
        {
            log(details);
            onTrouble?.Invoke(trouble);
        }

        if (file is null)
            return new(Connect(InMemory), Tell);
        try
        {
            return new(OpenOrReplace(file, Tell), Tell);
        }
        catch (Exception fault) when (fault is SqliteException or IOException or UnauthorizedAccessException)
        {
            Tell(DiskTrouble.CannotSave,
                $"The program can't use {file} ({Reason(fault)}), so changes last only until it ends.");
            return new(CopyInMemory(Path.GetFullPath(file)), Tell);
        }
    }

    /// <summary>Yesterday's rows from a folder in which not even a lock can be written; failing that, none.</summary>
    static SqliteConnection CopyInMemory(string file)
    {
        var memory = Connect(InMemory);
        try
        {
            using var disk = Connect($"{new Uri(file).AbsoluteUri}?immutable=1");
            disk.BackupDatabase(memory);
        }
        catch (SqliteException)
        {
            // There is nothing to be read either, and that has been told.
        }

        return memory;
    }

    static SqliteConnection OpenOrReplace(string file, Action<DiskTrouble, string> tell)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        if (OpenIfSound(file) is { } connection)
            return connection;

        string aside = string.Create(CultureInfo.InvariantCulture, $"{file}.broken-{File.GetLastWriteTimeUtc(file):yyyyMMdd-HHmmss}");
        File.Move(file, aside, overwrite: true);
        tell(DiskTrouble.WasBroken, $"The file {file} is broken: it was put aside as {aside}, and a new one is begun.");
        return OpenIfSound(file) ?? throw new IOException("a new file is broken too");
    }

    static SqliteConnection? OpenIfSound(string file)
    {
        var connection = Connect(file);
        bool isSound = false;
        try
        {
            // Two programs on one file would overwrite each other's rows.
            Run(connection, "PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT");
            using var check = Command(connection, "PRAGMA quick_check(1)", []);
            isSound = check.ExecuteScalar() is "ok";
        }
        catch (SqliteException fault) when (fault.SqliteErrorCode is SQLITE_CORRUPT or SQLITE_NOTADB)
        {
            // Too broken even to be checked.
        }
        finally
        {
            if (!isSound)
                connection.Dispose();
        }

        return isSound ? WithQuickWrites(connection) : null;
    }

    /// <summary>With a write-ahead log a save does not wait for the disk, and a killed program still loses nothing.</summary>
    static SqliteConnection WithQuickWrites(SqliteConnection connection)
    {
        try
        {
            Run(connection, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
        }
        catch (SqliteException fault) when (IsDiskFault(fault))
        {
            // The rows can still be read; the first write tells of the trouble.
        }

        return connection;
    }

    static SqliteConnection Connect(string source)
    {
        var how = new SqliteConnectionStringBuilder { DataSource = source, Pooling = false, DefaultTimeout = SecondsToWaitForLock };
        var connection = new SqliteConnection(how.ConnectionString);
        connection.Open();
        return connection;
    }

    static bool IsDiskFault(SqliteException fault) =>
        fault.SqliteErrorCode is SQLITE_FULL or SQLITE_READONLY or SQLITE_IOERR or SQLITE_CANTOPEN;

    static string Reason(Exception fault) => fault switch
    {
        SqliteException { SqliteErrorCode: SQLITE_FULL } => "the disk is full",
        SqliteException { SqliteErrorCode: SQLITE_BUSY } => "another program holds the file",
        SqliteException or UnauthorizedAccessException => "it can't be written to",
        _ => fault.Message.TrimEnd('.'),
    };

    void MoveToMemory(SqliteException fault)
    {
        _tell(DiskTrouble.CannotSave,
            $"The program can't save to {_connection.DataSource} ({Reason(fault)}), so further changes last only until it ends.");
        RollBack();
        var memory = Connect(InMemory);
        _connection.BackupDatabase(memory);
        _connection.Dispose();
        _connection = memory;
    }
}
