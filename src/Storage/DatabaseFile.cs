using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// A database's place on the disk. Its content is only ever replaced whole: a successor is written beside it and then takes its place,
/// and a start after a power cut finishes what was begun.
/// </summary>
sealed class DatabaseFile(string path)
{
    public string Path { get; } = System.IO.Path.GetFullPath(path);

    /// <summary>Complete, and newer than the file itself.</summary>
    string Successor => $"{Path}.next";

    string Draft => $"{Path}.draft";

    string WriteAheadLog => $"{Path}-wal";

    /// <summary>For this program alone. Null if it is broken.</summary>
    public SqliteConnection? OpenIfSound()
    {
        var connection = Connections.Open(Path);
        bool isSound = false;
        try
        {
            KeepOthersOut(connection);
            isSound = connection.Query("PRAGMA quick_check(1)", row => row.GetString(0)) is ["ok"];
        }
        catch (SqliteException fault) when (fault.IsDamage())
        {
            // Too broken even to be checked.
        }
        finally
        {
            if (!isSound)
                connection.Dispose();
        }

        if (isSound)
            MakeWritesQuick(connection);
        return isSound ? connection : null;
    }

    /// <summary>From now on the file holds what this database does, and the connection that is returned goes on there.</summary>
    public SqliteConnection ReplaceWith(SqliteConnection database)
    {
        WriteDraft(database);
        File.Move(Draft, Successor, overwrite: true);
        FinishReplacing();
        var connection = Connections.Open(Path);
        KeepOthersOut(connection);
        MakeWritesQuick(connection);
        return connection;
    }

    /// <summary>The log of the old file would be taken for the new one's.</summary>
    public void FinishReplacing()
    {
        File.Delete(Draft);
        if (!File.Exists(Successor))
            return;
        File.Delete(WriteAheadLog);
        File.Move(Successor, Path, overwrite: true);
    }

    /// <returns>Where it lies now.</returns>
    public string PutAside()
    {
        string aside = string.Create(CultureInfo.InvariantCulture, $"{Path}.broken-{File.GetLastWriteTimeUtc(Path):yyyyMMdd-HHmmss}");
        File.Move(Path, aside, overwrite: true);
        return aside;
    }

    /// <summary>Two programs on one file would overwrite each other's rows.</summary>
    static void KeepOthersOut(SqliteConnection connection) =>
        connection.Run("PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT");

    /// <summary>With a write-ahead log a save does not wait for the disk, and a killed program still loses nothing.</summary>
    static void MakeWritesQuick(SqliteConnection connection)
    {
        try
        {
            connection.Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
        }
        catch (SqliteException fault) when (fault.IsOfDisk())
        {
            // The rows can still be read; the first write tells of the trouble.
        }
    }

    void WriteDraft(SqliteConnection database)
    {
        long size = database.Query("SELECT page_count * page_size FROM pragma_page_count, pragma_page_size", row => row.GetInt64(0))[0];
        // Fails at once where there is too little room.
        File.OpenHandle(Draft, FileMode.Create, FileAccess.Write, preallocationSize: size).Dispose();
        using (var draft = Connections.Open(Draft))
        {
            draft.Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF");
            database.BackupDatabase(draft);
        }

        using var written = File.OpenHandle(Draft, FileMode.Open, FileAccess.ReadWrite);
        RandomAccess.FlushToDisk(written);
    }
}
