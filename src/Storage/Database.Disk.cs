using Microsoft.Data.Sqlite;

namespace Storage;

public sealed partial class Database
{
    readonly DatabaseFile? _file;

    /// <summary>False while the disk refuses to save: then what has changed lies in memory only, until <see cref="Save"/> succeeds.</summary>
    public bool IsSaved { get; private set; } = true;

    /// <summary>The disk has refused a write, so somebody has to call <see cref="Save"/> until it succeeds.</summary>
    public event Action? Refused;

    /// <summary>Without a file it lives in memory. Never fails: a broken file is put aside, one that can't be used is copied.</summary>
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
            return new(OpenOrReplace(place, Tell), place, Tell);
        }
        catch (Exception fault) when (fault is SqliteException || fault.IsOfDisk())
        {
            Tell(DiskTrouble.CannotSave,
                $"The program can't use {place.Path} ({fault.Reason()}), so changes last only until it ends.");
            return new(CopyInMemory(place.Path), null, Tell) { IsSaved = false };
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
        try
        {
            var disk = _file.ReplaceWith(_connection);
            _connection.Dispose();
            _connection = disk;
        }
        catch (Exception fault) when (fault is SqliteException || fault.IsOfDisk())
        {
            return false;
        }

        IsSaved = true;
        _tell(DiskTrouble.Over, $"The program saves to {_file.Path} again. Nothing was lost.");
        return true;
    }

    public void Dispose()
    {
        if (!Save() && _file is not null)
            _tell(DiskTrouble.CannotSave, $"The program ends and still can't save to {_file.Path}: what has changed since it last could is lost.");
        _connection.Dispose();
    }

    /// <summary>Yesterday's rows from a folder in which not even a lock can be written; failing that, none.</summary>
    static SqliteConnection CopyInMemory(string file)
    {
        var memory = Connections.OpenInMemory();
        try
        {
            using var disk = Connections.Open($"{new Uri(file).AbsoluteUri}?immutable=1");
            disk.BackupDatabase(memory);
        }
        catch (SqliteException)
        {
            // There is nothing to be read either, and that has been told.
        }

        return memory;
    }

    static SqliteConnection OpenOrReplace(DatabaseFile file, Action<DiskTrouble, string> tell)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file.Path)!);
        file.FinishReplacing();
        if (file.OpenIfSound() is { } connection)
            return connection;

        string aside = file.PutAside();
        tell(DiskTrouble.WasBroken, $"The file {file.Path} is broken: it was put aside as {aside}, and a new one is begun.");
        return file.OpenIfSound() ?? throw new IOException("a new file is broken too");
    }

    void MoveToMemory(SqliteException fault)
    {
        _connection.RollBack();
        var memory = Connections.OpenInMemory();
        _connection.BackupDatabase(memory);
        _connection.Dispose();
        _connection = memory;
        IsSaved = false;
        _tell(DiskTrouble.CannotSave,
            $"The program can't save to {_file!.Path} ({fault.Reason()}). It goes on in memory and keeps trying: "
            + "what changes from now on is lost if it ends before that works.");
        Refused?.Invoke();
    }
}
