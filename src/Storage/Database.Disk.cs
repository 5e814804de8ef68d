using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Storage;

public sealed partial class Database
{
    /// <summary>Null without one, and if it is not this program's to write.</summary>
    readonly DatabaseFile? _file;
    bool _mayLackTables;
    string? _refusal;

    /// <summary>The disk has refused a write, so somebody has to call <see cref="Save"/> until it succeeds.</summary>
    public event Action? Refused;

    /// <summary>False while the disk refuses to save: then what has changed lies in memory only, until <see cref="Save"/> succeeds.</summary>
    public bool IsSaved { get; private set; } = true;

    /// <summary>
    /// The JSON of a column "record" was lost to damage. It is as it was in the last copy of the file, or empty if that had none.
    /// </summary>
    public static bool IsRescued(string record) => record.StartsWith(' ');

    /// <summary>
    /// Without a file it lives in memory. Never fails: of a broken file all that can be read is saved into a new one, and one that
    /// can't be used is copied.
    /// </summary>
    public static Database Open(string? file, Action<string> log, Action<DiskTrouble>? onTrouble = null)
    {
        void Tell(DiskTrouble trouble, string details)
        {
            log(details);
            onTrouble?.Invoke(trouble);
        }

        if (file is null)
            return new(Connections.OpenInMemory(), null, Tell);
        var place = new DatabaseFile(file);
        try
        {
            var sound = place.OpenIfSound();
            var database = new Database(sound ?? Connections.OpenInMemory(), place, Tell);
            if (sound is null)
                database.Mend();
            if (place.LacksChanges)
                Tell(DiskTrouble.MendedInPart, $"The latest changes to {place.Path} are missing: the program had not ended in order, and they were never saved, or the log that held them is gone or cut off.");
            return database;
        }
        catch (Exception fault) when (fault.IsOfDisk())
        {
            var borrowed = Borrow(place, isOthers: fault is SqliteException { SqliteErrorCode: SQLITE_BUSY }, Tell);
            string hope = borrowed._file is null ? "" : ", unless that works before";
            Tell(DiskTrouble.CannotSave, $"The program can't use {place.Path} ({fault.Reason()}), so changes last only until it ends{hope}.");
            return borrowed;
        }
    }

    /// <summary>
    /// Gets into the file what the disk has refused, and goes on there. False while the disk still refuses.
    /// The owner tries every now and then; the last try is made at the end.
    /// </summary>
    public bool Save()
    {
        if (IsSaved || _file is null || _isInTransaction)
            return IsSaved;
        _refusal = WriteWhole(_file)?.Reason();
        if (_refusal is not null)
            return false;
        _tell(DiskTrouble.Over, $"The program saves to {_file.Path} again. Nothing was lost.");
        return true;
    }

    /// <summary>The file is damaged. All that can be read is saved into a new one.</summary>
    public void Mend()
    {
        if (_file is null || !IsSaved)
            return;
        string state = File.Exists(_file.Path) ? "broken" : "missing";
        var rescued = _file.ReadBroken();
        _connection.LeaveFileAsItIs();
        GoOnWith(rescued.Connection, isSaved: false);
        _mayLackTables = true;
        string aside = _file.Aside is null ? "" : $" The old file is kept as {_file.Aside}.";
        _tell(rescued.Trouble, $"The file {_file.Path} is {state}. {rescued.Summary}{aside}");
        if (WriteWhole(_file) is { } fault)
            TellOfRefusal(fault);
    }

    public void Dispose()
    {
        NoteChange();
        if (!Save() && _file is not null)
            _tell(DiskTrouble.CannotSave, $"The program ends and still can't save to {_file.Path} ({_refusal}): what has changed since it last could is lost.");
        DropCopy();
        _connection.Dispose();
        _file?.NoteEnd();
    }

    /// <summary>What a file holds that can't be used. It may be written later unless another program has it, or it can't even be read.</summary>
    static Database Borrow(DatabaseFile file, bool isOthers, Action<DiskTrouble, string> tell)
    {
        try
        {
            return new(file.Read().Connection, isOthers ? null : file, tell) { IsSaved = false };
        }
        catch (Exception fault) when (fault.IsOfDisk())
        {
            return new(Connections.OpenInMemory(), null, tell) { IsSaved = false };
        }
    }

    /// <summary>What is there already refuses to be made again: a number in the file may be wrong that tells how old its tables are.</summary>
    void MakeUnlessThere(string step)
    {
        try
        {
            Execute(step);
        }
        catch (SqliteException fault) when (
            fault.SqliteErrorCode == SQLITE_CONSTRAINT || fault.Message.Contains("already exists") || fault.Message.Contains("duplicate column"))
        {
            // So this step has been done.
        }
    }

    /// <summary>Makes what the damage has taken: a table, or the knowledge that it was made. What is there refuses to be made again.</summary>
    /// <returns>How many of the steps have been done.</returns>
    int RestoreTables(string[] steps, int done)
    {
        int known = done == 0 ? steps.Length : done;
        foreach (string step in steps.Take(known).Where(step => step.StartsWith("CREATE ") || step.StartsWith("ALTER ")))
        {
            try
            {
                Execute(step);
            }
            catch (SqliteException)
            {
                // It is there.
            }
        }

        return known;
    }

    /// <summary>For the next rescue.</summary>
    void NoteSchema()
    {
        foreach (string step in SchemaCopy.Steps)
            Execute(step);
        Execute($"PRAGMA user_version = {_connection.SumUpSchema()}");
    }

    /// <summary>If the disk fails, the work is done again on what the program goes on with.</summary>
    T InSpiteOfDisk<T>(Func<T> work)
    {
        try
        {
            return work();
        }
        catch (SqliteException fault) when (_file is not null && IsSaved && (fault.IsDamage() || fault.IsOfDisk()))
        {
            if (fault.IsDamage())
                Mend();
            else
                MoveToMemory(fault);
            foreach (var (sql, values) in _uncommitted)
                _connection.Run(sql, values);
            return work();
        }
    }

    void MoveToMemory(Exception fault)
    {
        _connection.RollBack();
        var memory = Connections.OpenInMemory();
        _connection.BackupDatabase(memory);
        GoOnWith(memory, isSaved: false);
        TellOfRefusal(fault);
    }

    /// <returns>Why the disk refuses; null if everything is in the file now.</returns>
    Exception? WriteWhole(DatabaseFile file)
    {
        try
        {
            GoOnWith(file.ReplaceWith(_connection), isSaved: true);
            return null;
        }
        catch (Exception fault) when (fault.IsOfDisk() || fault.IsDamage())
        {
            return fault;
        }
    }

    void GoOnWith(SqliteConnection connection, bool isSaved)
    {
        DropCopy();
        _connection.Dispose();
        _connection = connection;
        IsSaved = isSaved;
    }

    void NoteChange()
    {
        if (!IsSaved || _file is null)
            return;
        if (File.Exists(_file.Path))
            _file.NoteChange(_connection);
        else
            MoveToMemory(new FileNotFoundException("somebody has deleted it"));
    }

    void TellOfRefusal(Exception fault)
    {
        _file!.NoteRefusal();
        _tell(DiskTrouble.CannotSave,
            $"The program can't save to {_file.Path} ({fault.Reason()}). It goes on in memory and keeps trying: "
            + "what changes from now on is lost if it ends before that works.");
        Refused?.Invoke();
    }
}
