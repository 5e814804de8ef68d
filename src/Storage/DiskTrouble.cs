namespace Storage;

/// <summary>What a player should hear of a database file. The details are in the log.</summary>
public enum DiskTrouble
{
    /// <summary>All changes lie in memory only.</summary>
    CannotSave,

    /// <summary>What could not be saved has been, and nothing was lost.</summary>
    Over,

    /// <summary>Everything is saved, but not yet a second time.</summary>
    NoCopy,

    /// <summary>The file was broken, but all that it held has been saved.</summary>
    Mended,

    /// <summary>The file was broken. Some of it is as it was yesterday, or lost.</summary>
    MendedInPart,

    /// <summary>Nothing could be read, and a new file has been begun.</summary>
    Unreadable,
}
