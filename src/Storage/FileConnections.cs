using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

/// <summary>What this program does with every connection to a file.</summary>
static class FileConnections
{
    /// <summary>With a write-ahead log a save does not wait for the disk, and a killed program still loses nothing.</summary>
    public static void MakeWritesQuick(this SqliteConnection connection)
    {
        try
        {
            connection.Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0");
        }
        catch (SqliteException fault) when (fault.IsOfDisk())
        {
            // The rows can still be read; the first write tells of the trouble.
        }
    }

    /// <summary>Two programs on one file would overwrite each other's rows.</summary>
    public static void KeepOthersOut(this SqliteConnection connection) =>
        connection.Run("PRAGMA locking_mode = EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT");

    /// <summary>For this program alone. SQLite knows whether pages and indexes agree, but not what a record should look like.</summary>
    public static bool HoldIfSound(this SqliteConnection connection)
    {
        const string WithRecords =
            "SELECT tables.name FROM sqlite_schema AS tables, pragma_table_info(tables.name) AS columns "
            + $"WHERE tables.type = 'table' AND columns.name = '{RescuedTable.Record}'";
        try
        {
            connection.KeepOthersOut();
            return connection.SealOf() is var seal && (seal == 0 || seal == connection.SumUpSchema())
                && connection.Query("PRAGMA integrity_check(1)", row => row.GetString(0)) is ["ok"]
                && connection.Query(WithRecords, row => row.GetString(0)).TrueForAll(table =>
                    connection.Query($"SELECT 1 FROM {table.Quoted()} WHERE NOT json_valid({RescuedTable.Record}) LIMIT 1", _ => true) is []);
        }
        catch (SqliteException fault) when (fault.IsDamage())
        {
            return false;
        }
    }

    /// <summary>When the connection closes, SQLite would otherwise move the log's pages into the file.</summary>
    public static void LeaveFileAsItIs(this SqliteConnection connection) =>
        _ = sqlite3_db_config(connection.Handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, out _);
}
