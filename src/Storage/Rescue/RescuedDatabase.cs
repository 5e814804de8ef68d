using Microsoft.Data.Sqlite;

namespace Storage;

/// <summary>What could be saved of a broken file.</summary>
/// <param name="Connection">In memory.</param>
/// <param name="Rows">How many there are now.</param>
/// <param name="FromCopy">How many of them are as they were in an earlier copy of the file.</param>
/// <param name="Lost">How many others there must have been.</param>
/// <param name="IsComplete">False if there may have been even more.</param>
sealed record RescuedDatabase(SqliteConnection Connection, long Rows, long FromCopy, int Lost, bool IsComplete)
{
    public DiskTrouble Trouble => Rows == 0 ? DiskTrouble.Unreadable
        : IsComplete && FromCopy + Lost == 0 ? DiskTrouble.Mended
        : DiskTrouble.MendedInPart;

    public string Summary => Trouble switch
    {
        DiskTrouble.Unreadable => "Nothing in it can be read, so a new one is begun.",
        DiskTrouble.Mended => $"All of it was saved: {Rows:N0} rows.",
        _ => $"{Rows:N0} rows were saved{OfCopy}.{OfLosses}",
    };

    string OfCopy => FromCopy > 0 ? $", {FromCopy:N0} of them from the last copy" : "";

    string OfLosses => Lost > 0 ? $" Lost, as far as is known: {Lost:N0}." : IsComplete ? "" : " Others may be lost.";
}
