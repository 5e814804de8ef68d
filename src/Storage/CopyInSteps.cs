using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

/// <summary>Copies a database into a file while it is in use. What changes between two steps is taken over by SQLite.</summary>
sealed class CopyInSteps : IDisposable
{
    /// <summary>About a millisecond's work.</summary>
    const int PagesAtOnce = 250;

    readonly SqliteConnection _target;
    readonly SQLitePCL.sqlite3_backup _backup;

    public CopyInSteps(SqliteConnection source, SqliteConnection target)
    {
        _target = target;
        _backup = sqlite3_backup_init(target.Handle, "main", source.Handle, "main");
    }

    /// <summary>False once everything has been copied.</summary>
    public bool Continue()
    {
        int result = sqlite3_backup_step(_backup, PagesAtOnce);
        if (result is not (SQLITE_OK or SQLITE_DONE))
            SqliteException.ThrowExceptionForRC(result, _target.Handle);
        return result == SQLITE_OK;
    }

    public void Dispose()
    {
        _backup.Dispose();
        _target.Dispose();
    }
}
