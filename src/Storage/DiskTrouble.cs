namespace Storage;

/// <summary>What a player should hear of a database file. The details are in the log.</summary>
public enum DiskTrouble
{
    CannotSave,
    WasBroken,
}
