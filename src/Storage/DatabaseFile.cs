using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>
/// A database's place on the disk. Its content is only ever replaced whole: a successor is written beside it and then takes its place,
/// and a start after a power cut finishes what was begun.
/// </summary>
sealed class DatabaseFile
{
    readonly LatestChanges _latest;

    /// <summary>Complete, and newer than the file itself.</summary>
    readonly string _successor;
    readonly Draft _nextSuccessor;

    /// <summary>An earlier state, for what can't be read any more.</summary>
    readonly string _copy;
    readonly Draft _nextCopy;

    /// <summary>False if there was none, or none that could be seen.</summary>
    bool _isKnown;

    public DatabaseFile(string path)
    {
        // SQLite has its log beside the file itself, not beside a link to it.
        var link = new FileInfo(path);
        Path = link.LinkTarget is not null && link.ResolveLinkTarget(returnFinalTarget: true) is { Exists: true } file ? file.FullName : link.FullName;
        _latest = new(Path);
        _successor = $"{Path}.next";
        _nextSuccessor = new(_successor);
        _copy = $"{Path}.yesterday";
        _nextCopy = new(_copy);
    }

    public string Path { get; }

    /// <summary>Where the broken file is kept once a sound one takes its place.</summary>
    public string? Aside { get; private set; }

    /// <inheritdoc cref="LatestChanges.AreMissing"/>
    public bool LacksChanges { get; private set; }

    /// <summary>There is nothing where something has been.</summary>
    bool IsEmptied => File.Exists(Path) ? new FileInfo(Path).Length == 0 : File.Exists(_copy) || File.Exists(_latest.Log);

    /// <summary>For this program alone. Null if it is broken.</summary>
    public SqliteConnection? OpenIfSound()
    {
        _latest.ReadSign();
        MakeWay();
        IfDiskAllows(_nextSuccessor.Delete);
        IfDiskAllows(_nextCopy.Delete);
        LeaveOutBrokenSuccessor();
        FinishReplacing();
        if (IsEmptied || !CanBeUsed())
            return null;

        var connection = Connections.Open(Path);
        bool isSound = false;
        try
        {
            isSound = connection.HoldIfSound();
        }
        finally
        {
            if (!isSound)
            {
                connection.LeaveFileAsItIs();
                connection.Dispose();
            }
        }

        return isSound ? Use(connection) : null;
    }

    /// <summary>Once its connection is closed.</summary>
    public void NoteEnd() => IfDiskAllows(_latest.NoteEnd);

    /// <summary>After each change.</summary>
    public void NoteChange(SqliteConnection connection) => IfDiskAllows(() => _latest.Note(connection));

    /// <inheritdoc cref="LatestChanges.NoteRefusal"/>
    public void NoteRefusal() => IfDiskAllows(_latest.NoteRefusal);

    /// <inheritdoc cref="LatestChanges.Move"/>
    public void MoveLog(SqliteConnection connection) => IfDiskAllows(() => _latest.Move(connection));

    /// <summary>All that can be read, whatever state the file is in and whoever holds it.</summary>
    public RescuedDatabase Read()
    {
        _isKnown = File.Exists(Path);
        using var pages = File.Exists(_successor) ? new Pages(_successor, log: "") : new Pages(Path, _latest.Log);
        return Rescue.From(pages, _copy);
    }

    /// <summary>The file is broken, so it is kept when another takes its place.</summary>
    public RescuedDatabase ReadBroken()
    {
        if (new FileInfo(Path) is { Exists: true, Length: > 0 })
            Aside = PlaceAside(Path);
        return Read();
    }

    /// <summary>From now on the file holds what this database does, and the connection that is returned goes on there.</summary>
    public SqliteConnection ReplaceWith(SqliteConnection database)
    {
        // Its disk or folder may have been away when the program began.
        if (!_isKnown && File.Exists(Path))
            throw new IOException("a file has come back there that the program has not read, and that it leaves as it is");
        MakeWay();
        using (var draft = _nextSuccessor.Begin(database))
            database.BackupDatabase(draft);
        _nextSuccessor.Complete();
        if (Aside is not null)
        {
            MoveIfFilled(Path, Aside);
            MoveIfFilled(_latest.Log, $"{Aside}-wal");
            Aside = null;
        }

        FinishReplacing();
        var connection = Connections.Open(Path);
        connection.KeepOthersOut();
        return Use(connection);
    }

    public CopyInSteps BeginCopy(SqliteConnection database) => new(database, _nextCopy.Begin(database));

    public void DropCopy() => _nextCopy.Delete();

    /// <summary>Puts the new copy in the last one's place, but only if it is sound. There is none if the disk refused it.</summary>
    public bool KeepCopy()
    {
        if (!_nextCopy.Exists)
            return true;
        using (var copy = _nextCopy.Open())
        {
            if (!copy.HoldIfSound())
                return false;
            // It only waits to be read.
            copy.Run("PRAGMA journal_mode = DELETE");
        }

        _nextCopy.Complete();
        return true;
    }

    /// <summary>For what is useful and not needed.</summary>
    static void IfDiskAllows(Action change)
    {
        try
        {
            change();
        }
        catch (Exception fault) when (fault.IsOfDisk() || fault.IsDamage())
        {
            // The first thing that is needed tells of the trouble.
        }
    }

    static void MoveIfFilled(string path, string target)
    {
        if (new FileInfo(path) is { Exists: true, Length: > 0 })
            FileHold.Replace(target, path);
    }

    /// <exception cref="IOException">A folder lies where SQLite looks for its logs. It would take that for damage to the file.</exception>
    void MakeWay()
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(Path)!);
        if (Array.Find([_latest.Log, $"{Path}-journal"], Directory.Exists) is { } folder)
            throw new IOException($"a folder is in the way: {folder}");
    }

    SqliteConnection Use(SqliteConnection connection)
    {
        _isKnown = true;
        IfDiskAllows(connection.RenumberRows);
        connection.MakeWritesQuick();
        IfDiskAllows(() => _latest.Begin(connection));
        return connection;
    }

    bool CanBeUsed()
    {
        using var pages = new Pages(Path, _latest.Log);
        LacksChanges |= _latest.AreMissing;
        return pages is { IsLogSound: true, HasKnownFormat: true };
    }

    string PlaceAside(string file) =>
        string.Create(CultureInfo.InvariantCulture, $"{Path}.broken-{File.GetLastWriteTimeUtc(file):yyyyMMdd-HHmmss}");

    /// <summary>It was whole when it was made. If it was damaged since, the file that it would replace is the better one.</summary>
    void LeaveOutBrokenSuccessor()
    {
        if (!File.Exists(_successor) || !File.Exists(Path))
            return;
        try
        {
            using var successor = Connections.Open(_successor);
            if (new FileInfo(_successor).Length > 0 && successor.HoldIfSound())
                return;
        }
        catch (Exception fault) when (fault.IsOfDisk())
        {
            // It can't even be opened.
        }

        MoveIfFilled(_successor, PlaceAside(_successor));
        File.Delete(_successor);
        LacksChanges = true;
    }

    /// <summary>The log of the old file would be taken for the new one's.</summary>
    void FinishReplacing()
    {
        if (!File.Exists(_successor))
            return;
        _latest.Forget();
        FileHold.Replace(Path, _successor);
    }
}
