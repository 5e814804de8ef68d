using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>A whole database on its way to a file, which nobody sees before it is complete.</summary>
sealed class Draft(string target)
{
    public bool Exists => File.Exists(Path);

    string Path => $"{target}.draft";

    /// <summary>Fails at once where there is too little room for what <paramref name="source"/> holds.</summary>
    public SqliteConnection Begin(SqliteConnection source)
    {
        long size = source.Query("SELECT page_count * page_size FROM pragma_page_count, pragma_page_size", row => row.GetInt64(0))[0];
        FileHold.Outlast(Path, () => File.OpenHandle(Path, FileMode.Create, FileAccess.Write, preallocationSize: size).Dispose());
        var connection = Open();
        connection.Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF");
        return connection;
    }

    public SqliteConnection Open() => Connections.Open(Path);

    /// <summary>Its connection has to be closed by then.</summary>
    public void Complete()
    {
        using (var written = FileHold.Outlast(Path, () => File.OpenHandle(Path, FileMode.Open, FileAccess.ReadWrite)))
            RandomAccess.FlushToDisk(written);
        FileHold.Replace(target, Path);
    }

    public void Delete() => File.Delete(Path);
}
