using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// An SQLite file. Values are always bound: <c>?1</c>, <c>?2</c> … in the order given.
/// When the disk refuses a write, everything moves into memory and the program goes on there until the disk is willing again.
/// </summary>
public sealed partial class Database : IDisposable
{
    readonly Action<DiskTrouble, string> _tell;

    /// <summary>The writes of the open transaction, to be done again if the disk fails in the middle of it.</summary>
    readonly List<(string Sql, object?[] Values)> _uncommitted = [];
    readonly Stack<Action> _onRollback = [];
    readonly List<Action> _afterCommit = [];
    SqliteConnection _connection;
    bool _isInTransaction;

    Database(SqliteConnection connection, DatabaseFile? file, Action<DiskTrouble, string> tell)
    {
        _connection = connection;
        _file = file;
        _tell = tell;
    }

    /// <summary>How each piece of news is told. A program that lives on after a fault catches it here, so that the others are told too.</summary>
    public Action<Action> Telling { get; set; } = news => news();

    public void Execute(string sql, params object?[] values)
    {
        InSpiteOfDisk(() => _connection.Run(sql, values));
        if (_isInTransaction)
            _uncommitted.Add((sql, values));
        else
            NoteChange();
    }

    public List<T> Query<T>(string sql, Func<SqliteDataReader, T> read, params object?[] values) =>
        InSpiteOfDisk(() => _connection.Query(sql, read, values));

    /// <summary>The first column of the first row; 0 where there is none.</summary>
    public long Number(string sql, params object?[] values) =>
        Query(sql, row => row.IsDBNull(0) ? 0 : row.GetInt64(0), values).FirstOrDefault();

    /// <summary>Runs those of a feature's schema steps that this file has not had yet. Steps are only ever added at the end.</summary>
    public void Upgrade(string feature, params string[] steps) => Transaction(() =>
    {
        Execute("CREATE TABLE IF NOT EXISTS versions (feature TEXT PRIMARY KEY, steps INTEGER NOT NULL)");
        int noted = (int)Number("SELECT steps FROM versions WHERE feature = ?1", feature);
        bool isChanged = _mayLackTables || noted < steps.Length || _connection.SealOf() == 0 || !_connection.HasSchemaCopy();
        int done = _mayLackTables ? RestoreTables(steps, noted) : noted;
        foreach (string step in steps.Skip(done))
            MakeUnlessThere(step);
        if (noted < steps.Length)
            Execute("INSERT OR REPLACE INTO versions VALUES (?1, ?2)", feature, steps.Length);

        if (isChanged)
            NoteSchema();
    });

    /// <summary>For news that must not be told of a write that is then undone. Outside a transaction it runs at once.</summary>
    public void AfterCommit(Action action)
    {
        if (_isInTransaction)
            _afterCommit.Add(action);
        else
            Telling(action);
    }

    /// <summary>Takes back a change in memory if the open transaction fails.</summary>
    public void OnRollback(Action undo)
    {
        if (_isInTransaction)
            _onRollback.Push(undo);
    }

    /// <summary>Nothing that has been deleted can be read any more, neither in the file's free pages nor in its log.</summary>
    public void WipeDeleted()
    {
        Execute("VACUUM");
        if (IsSaved)
            _file?.MoveLog(_connection);
    }

    /// <summary>All the writes or none of them. One inside another is part of the outer one.</summary>
    public void Transaction(Action writes)
    {
        if (_isInTransaction)
        {
            writes();
            return;
        }

        _isInTransaction = true;
        try
        {
            Execute("BEGIN");
            writes();
            Execute("COMMIT");
        }
        catch
        {
            while (_onRollback.TryPop(out var undo))
                undo();
            _afterCommit.Clear();
            throw;
        }
        finally
        {
            _isInTransaction = false;
            _uncommitted.Clear();
            _onRollback.Clear();
            _connection.RollBack();
        }

        NoteChange();
        Action[] news = [.. _afterCommit];
        _afterCommit.Clear();
        Array.ForEach(news, Telling);
    }

    /// <summary>A step of the open transaction. If it fails, its own writes are undone and all others stay. Elsewhere it merely runs.</summary>
    public void Part(Action writes)
    {
        if (!_isInTransaction)
        {
            writes();
            return;
        }

        int undoneElsewhere = _onRollback.Count;
        int toldElsewhere = _afterCommit.Count;
        Execute("SAVEPOINT part");
        try
        {
            writes();
        }
        catch
        {
            while (_onRollback.Count > undoneElsewhere)
                _onRollback.Pop()();
            _afterCommit.RemoveRange(toldElsewhere, _afterCommit.Count - toldElsewhere);
            Execute("ROLLBACK TO part");
            throw;
        }
        finally
        {
            Execute("RELEASE part");
        }
    }
}
