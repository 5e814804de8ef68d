namespace Storage;

/// <summary>What a player should hear of a database file. The details are in the log.</summary>
public enum DiskTrouble
{
    CannotSave,

    /// <summary>What could not be saved has been, and nothing was lost.</summary>
    Over,
    WasBroken,
}
